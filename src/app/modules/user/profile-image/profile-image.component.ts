import {
  ChangeDetectionStrategy,
  Component,
  type ElementRef,
  inject,
  output,
  viewChild,
} from '@angular/core';

import type { ProfileImage } from '../../../entity';
import { ConfirmDialogService } from '../../ui-components';

const TYPES = ['image/png', 'image/jpeg', 'image/jpg'];
const LARGEST_BYTES = 512_000;

/** Lets the user choose a picture. Sending it is the host's work. */
@Component({
  selector: 'vk-profile-image',
  template: `
    <button type="button" class="btn btn-sm btn-light w-100" (click)="triggerClick()">
      <i class="fa fa-file-image-o" aria-hidden="true"></i> Change Image
    </button>
    <input
      #chooser
      id="profileimage"
      type="file"
      accept=".png,.jpg,.jpeg"
      hidden
      (change)="onFileChange()"
    />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ProfileImageComponent {
  private readonly dialogs = inject(ConfirmDialogService);
  private readonly chooser = viewChild.required<ElementRef<HTMLInputElement>>('chooser');

  readonly onUpload = output<ProfileImage>();

  protected triggerClick(): void {
    this.chooser().nativeElement.click();
  }

  protected onFileChange(): void {
    const file = this.chooser().nativeElement.files?.[0];
    if (!file) return;
    if (!TYPES.includes(file.type)) {
      this.refuse('Please upload you can only select .PNG, .JPG or .JPEG files');
    } else if (file.size > LARGEST_BYTES) {
      this.refuse('Please upload a image which is less than 500 KB in size');
    } else {
      const reader = new FileReader();
      reader.onload = () =>
        this.onUpload.emit({
          userid: null,
          uploadFileName: file.name,
          b64ImageData: reader.result as string,
        });
      reader.readAsDataURL(file);
    }
  }

  private refuse(content: string): void {
    this.dialogs.open({ title: 'Alert', content });
  }
}
