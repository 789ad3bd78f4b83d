import { ChangeDetectionStrategy, Component } from '@angular/core';

/** The top bar. */
@Component({
  selector: 'vk-toolbar',
  template: '',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ToolbarComponent {}
