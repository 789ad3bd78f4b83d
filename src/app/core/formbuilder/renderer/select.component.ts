/*
 * Draws a select whose choices come from the backend, by the list that the input's definition
 * names. The list is fetched once, when the component starts, and added to the options that are
 * there already.
 */
import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  inject,
  type OnInit,
  signal,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ReactiveFormsModule } from '@angular/forms';

import type { MasterDataItem } from '../../../entity';
import { FormBuilderBackendService } from '../files/form-builder-backend.service';
import { FormInput } from './form-input';

@Component({
  selector: 'vk-select',
  imports: [ReactiveFormsModule],
  templateUrl: './select.component.html',
  styleUrl: './select.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SelectComponent extends FormInput implements OnInit {
  private readonly backend = inject(FormBuilderBackendService);
  private readonly destroyRef = inject(DestroyRef);

  /**
   * The empty value equals the empty text with which a control starts, so an untouched select has
   * a matching option.
   */
  protected readonly options = signal<MasterDataItem[]>([{ label: 'None', value: '' }]);
  protected readonly isLoading = signal(true);

  ngOnInit(): void {
    this.backend
      .fetchMasterData(this.elem().masterData ?? '')
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe((entries) => {
        // An entry without a value gets the empty text, the same as "None"; null would stay null,
        // since a default only replaces undefined.
        const choices = entries.map(({ label, value = '' }) => ({ label, value }));
        this.options.update((options) => [...options, ...choices]);
        this.isLoading.set(false);
      });
  }
}
