import { ChangeDetectionStrategy, Component } from '@angular/core';

/** The map column. */
@Component({
  selector: 'vk-application-map',
  template: '',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ApplicationMapComponent {}
