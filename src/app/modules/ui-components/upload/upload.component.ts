import {
  ChangeDetectionStrategy,
  Component,
  type ElementRef,
  input,
  output,
  viewChild,
} from '@angular/core';

/** Lets the user choose a file and hands it over; the host reads it, such as with `dataUrlOf()`. */
@Component({
  selector: 'vk-upload',
  template: `
    <input #upload type="file" hidden [accept]="accept()" (change)="handOver()" />
    <button type="button" (click)="onClick()">Click here to upload a file</button>
  `,
  styleUrl: './upload.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class UploadComponent {
  /** File types, as in "accept" of a file input. */
  readonly accept = input('');
  readonly onUpload = output<File>();

  private readonly upload = viewChild.required<ElementRef<HTMLInputElement>>('upload');

  onClick(): void {
    this.upload().nativeElement.click();
  }

  protected handOver(): void {
    const input = this.upload().nativeElement;
    const file = input.files?.[0];
    if (file) this.onUpload.emit(file);
    // Else the same file, chosen again, would change nothing.
    input.value = '';
  }
}
