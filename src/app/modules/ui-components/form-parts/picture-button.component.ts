import { ChangeDetectionStrategy, Component, input } from '@angular/core';

/**
 * A button that shows only a picture, in the row of a list. Its name says which row it is for:
 *
 *     <button vkPicture="edit" [attr.aria-label]="'Edit ' + fence.name" (click)="edit(fence)"></button>
 */
@Component({
  selector: 'button[vkPicture]',
  template: `<img
    alt=""
    [src]="'assets/images/icons/' + vkPicture() + '.png'"
    [width]="width()"
    [height]="width()"
  />`,
  host: { class: 'btn btn-sm', type: 'button' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PictureButtonComponent {
  readonly vkPicture = input.required<'edit' | 'garbage'>();
  readonly width = input(25);
}
