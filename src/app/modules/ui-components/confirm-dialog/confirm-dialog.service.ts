import {
  ApplicationRef,
  type ComponentRef,
  EnvironmentInjector,
  Injectable,
  createComponent,
  inject,
} from '@angular/core';
import type { Observable } from 'rxjs';

import {
  ConfirmDialogComponent,
  type DialogAction,
  type DialogContent,
} from './confirm-dialog.component';

export interface Confirmation {
  title: string;
  content: string;
  /** Default "Yes". */
  confirm?: string;
  /** Default "Cancel". */
  cancel?: string;
  style?: DialogAction['style'];
  /** Sent once, when the user confirms. */
  run: () => Observable<unknown> | void;
}

/** Asks before something happens that can't be taken back, or tells something to be read. */
@Injectable({ providedIn: 'root' })
export class ConfirmDialogService {
  private readonly application = inject(ApplicationRef);
  private readonly environmentInjector = inject(EnvironmentInjector);
  private readonly shown = new Set<ComponentRef<ConfirmDialogComponent>>();

  confirm({ title, content, confirm = 'Yes', cancel = 'Cancel', style, run }: Confirmation): void {
    this.open({
      title,
      content,
      actions: [{ label: cancel }, { label: confirm, style: style ?? 'success', run }],
    });
  }

  open(content: DialogContent): void {
    const dialog = createComponent(ConfirmDialogComponent, {
      environmentInjector: this.environmentInjector,
    });
    dialog.setInput('dialog', content);
    dialog.instance.closed.subscribe(() => this.remove(dialog));
    this.application.attachView(dialog.hostView);
    document.body.append(dialog.location.nativeElement);
    this.shown.add(dialog);
  }

  /** Takes every open dialog off the page, without an answer. */
  removeAll(): void {
    this.shown.forEach((dialog) => this.remove(dialog));
  }

  private remove(dialog: ComponentRef<ConfirmDialogComponent>): void {
    if (this.shown.delete(dialog)) dialog.destroy();
  }
}
