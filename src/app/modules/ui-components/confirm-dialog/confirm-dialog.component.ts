import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  ErrorHandler,
  inject,
  input,
  output,
  signal,
} from '@angular/core';
import { type Observable, finalize } from 'rxjs';

import { LayerDirective } from '../directives/layer.directive';
import { BusyButtonComponent } from '../form-parts/busy-button.component';

export interface DialogAction {
  label: string;
  /** Default: the quiet button. */
  style?: 'primary' | 'success' | 'warning' | 'danger';
  /**
   * What the button does. A request keeps the dialog open and busy until it has ended, with
   * whatever outcome; it is sent once.
   */
  run?: () => Observable<unknown> | void;
  /** Makes it a link, which opens in a window of its own. */
  address?: string;
  /** The dialog stays after `run`, which then is no request. */
  staysOpen?: boolean;
}

export interface DialogContent {
  title: string;
  /** Plain text; line breaks are kept. */
  content: string;
  /** From left to right; Escape does what the first one does. Without any there is one: "Ok". */
  actions?: DialogAction[];
}

@Component({
  selector: 'vk-confirm-dialog',
  imports: [BusyButtonComponent, LayerDirective],
  templateUrl: './confirm-dialog.component.html',
  styleUrl: './confirm-dialog.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ConfirmDialogComponent {
  private readonly errorHandler = inject(ErrorHandler);
  private readonly destroyRef = inject(DestroyRef);

  readonly dialog = input.required<DialogContent>();
  readonly closed = output<void>();

  /** The action whose request is running. */
  protected readonly running = signal<DialogAction | null>(null);

  protected actions(): DialogAction[] {
    return this.dialog().actions ?? [{ label: 'Ok', style: 'primary' }];
  }

  protected choose(action: DialogAction): void {
    if (this.running()) return;
    const request = action.run?.();
    if (request) {
      this.running.set(action);
      request.pipe(finalize(() => this.close())).subscribe({
        error: (error) => this.errorHandler.handleError(error),
      });
    } else if (!action.staysOpen) {
      this.close();
    }
  }

  protected dismiss(): void {
    this.choose(this.actions()[0]);
  }

  private close(): void {
    // What the button did may have led to another view, which takes all dialogs away.
    if (!this.destroyRef.destroyed) this.closed.emit();
  }
}
