import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import type { AbstractControl, FormGroup } from '@angular/forms';
import { merge, switchMap } from 'rxjs';

import type { VkInput } from '../form';
import { InputGeneratorComponent } from './input-generator.component';

let formCount = 0;

@Component({
  selector: 'vk-form-template-manager',
  imports: [InputGeneratorComponent],
  templateUrl: './form-template-manager.component.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FormTemplateManagerComponent {
  readonly formTemplate = input.required<VkInput[]>();
  readonly parentGroup = input.required<FormGroup>();

  /** Keeps the ids of two forms on one page apart. */
  protected readonly idPrefix = `vk-form-${formCount++}-`;

  // A host may mark the inputs as touched or refuse a value itself: the hints follow.
  private readonly lastChange = toSignal(
    toObservable(this.parentGroup).pipe(
      switchMap((group) => merge(...Object.values(group.controls).map(({ events }) => events))),
    ),
  );

  protected needsHint(control: AbstractControl): boolean {
    this.lastChange();
    return control.invalid && control.touched;
  }

  protected getWidth(width?: number): string {
    return `col-md-${width || 12} col-sm-12`;
  }
}
