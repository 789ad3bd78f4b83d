/*
 * Opens the browser's file chooser from a button, checks the type and size of the chosen file and
 * emits it as a data URL. A file that fails a check brings up a dialog instead, and nothing is
 * emitted. Destroying the component aborts a reading under way, through the unsubscription from
 * `dataUrlOf()`.
 */
import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  type ElementRef,
  inject,
  output,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { EMPTY, catchError } from 'rxjs';

import type { ProfileImage } from '../../../entity';
import { ConfirmDialogService, dataUrlOf } from '../../ui-components';

/**
 * Compared with the type that the browser reports. A file whose type it doesn't know has an empty
 * one and is refused, even if its name fits `accept`.
 */
const TYPES = ['image/png', 'image/jpeg', 'image/jpg'];
/**
 * 500 × 1,024 bytes. A file of exactly this size still passes.
 */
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
  private readonly destroyRef = inject(DestroyRef);
  private readonly dialogs = inject(ConfirmDialogService);
  private readonly chooser = viewChild.required<ElementRef<HTMLInputElement>>('chooser');

  readonly onUpload = output<ProfileImage>();

  protected triggerClick(): void {
    this.chooser().nativeElement.click();
  }

  protected onFileChange(): void {
    const input = this.chooser().nativeElement;
    // Taken before the input is emptied, since that clears `files` too. The `File` itself stays
    // readable.
    const file = input.files?.[0];
    // Else the same file, made smaller, would change nothing.
    input.value = '';
    if (!file) return;
    if (!TYPES.includes(file.type)) {
      this.refuse('Please upload you can only select .PNG, .JPG or .JPEG files');
    } else if (file.size > LARGEST_BYTES) {
      this.refuse('Please upload a image which is less than 500 KB in size');
    } else {
      // A file that can't be read changes nothing.
      dataUrlOf(file)
        .pipe(
          catchError(() => EMPTY),
          takeUntilDestroyed(this.destroyRef),
        )
        .subscribe((b64ImageData) =>
          this.onUpload.emit({ userid: null, uploadFileName: file.name, b64ImageData }),
        );
    }
  }

  private refuse(content: string): void {
    this.dialogs.open({ title: 'Alert', content });
  }
}
