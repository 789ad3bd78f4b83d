/*
 * Fetches a form definition when the component starts, has a `FormGroup` built from it and keeps
 * both in signals for the template. The host gets the group through `onReady` once it is built and
 * through `onSubmit` at each submission. It can also put a group of its own in place through
 * `form`.
 */
import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  inject,
  Input,
  input,
  type OnInit,
  output,
  signal,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { type FormGroup, ReactiveFormsModule } from '@angular/forms';
import { map, switchMap } from 'rxjs';

import { BusyButtonComponent } from '../../../modules/ui-components';
import { FormBuilderBackendService } from '../files/form-builder-backend.service';
import type { Form } from '../form';
import { FormBuilderService } from '../form-builder.service';
import { FormTemplateManagerComponent } from './form-template-manager.component';

/** Draws the form of a form file. It submits invalid forms too: the host decides. */
@Component({
  selector: 'vk-form',
  imports: [BusyButtonComponent, ReactiveFormsModule, FormTemplateManagerComponent],
  templateUrl: './form.component.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FormComponent implements OnInit {
  private readonly backend = inject(FormBuilderBackendService);
  private readonly formBuilder = inject(FormBuilderService);
  /**
   * Passed on explicitly, because `ngOnInit` runs outside the injection context in which
   * `takeUntilDestroyed` could find it by itself.
   */
  private readonly destroyRef = inject(DestroyRef);

  /** The name of the form file. Read once. */
  readonly key = input.required<string>();
  readonly isSubmitting = input(false);
  readonly onSubmit = output<FormGroup>();
  readonly onReady = output<FormGroup>();
  readonly formChange = output<FormGroup>();

  /** Set once the form can be shown. */
  protected readonly config = signal<Form | undefined>(undefined);
  protected readonly formGroup = signal<FormGroup | undefined>(undefined);

  /**
   * Together with `formChange` this allows a two-way binding, `[(form)]`. The setter emits on each
   * assignment.
   */
  @Input()
  get form(): FormGroup | undefined {
    return this.formGroup();
  }
  set form(group: FormGroup) {
    this.formGroup.set(group);
    this.formChange.emit(group);
  }

  /**
   * The earliest place to read `key`: a required input has no value yet in the constructor.
   */
  ngOnInit(): void {
    this.backend
      .fetchFormConfig(this.key())
      .pipe(
        switchMap((config) =>
          this.formBuilder.getReactiveForm(config).pipe(map((group) => ({ config, group }))),
        ),
        takeUntilDestroyed(this.destroyRef),
      )
      .subscribe(({ config, group }) => {
        // Sets the signal directly, so `formChange` stays silent here. Both signals are set before
        // `onReady`, so a listener that reads `form` already finds the new group.
        this.formGroup.set(group);
        this.config.set(config);
        this.onReady.emit(group);
      });
  }

  protected submitForm(group: FormGroup): void {
    // This is the live group, not a copy: what the host marks or sets on it shows in the form.
    this.onSubmit.emit(group);
  }
}
