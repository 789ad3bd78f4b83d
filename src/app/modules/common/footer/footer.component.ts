import { ChangeDetectionStrategy, Component } from '@angular/core';

/** The footer. */
@Component({
  selector: 'vk-footer',
  template: '',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FooterComponent {}
