import {
  ApplicationRef,
  type ComponentRef,
  EnvironmentInjector,
  Injectable,
  createComponent,
  inject,
} from '@angular/core';
import { EMPTY, type Observable, Subject, concat, defer, tap } from 'rxjs';

import { NotificationUtilService, SignedInSession } from '../../../utils';
import {
  ConfirmDialogComponent,
  type DialogAction,
  type DialogContent,
} from './confirm-dialog.component';

export interface Confirmation {
  /** Default "Are you sure ?". */
  title?: string;
  content: string;
  /** Default "Yes". */
  confirm?: string;
  /** Default "Cancel". */
  cancel?: string;
  style?: DialogAction['style'];
  /** Sent once, when the user confirms. */
  run: () => Observable<unknown> | void;
}

export interface Removal extends Omit<Confirmation, 'style' | 'run'> {
  /** Sent once, when the user confirms. */
  remove: () => Observable<unknown>;
  /** Shows the list without the record. */
  reload: () => Observable<unknown>;
  /** The news at the end, such as "Driver removed". */
  removed: string;
}

/** Asks before something happens that can't be taken back, or tells something to be read. */
@Injectable({ providedIn: 'root' })
export class ConfirmDialogService {
  private readonly application = inject(ApplicationRef);
  private readonly environmentInjector = inject(EnvironmentInjector);
  private readonly toasts = inject(NotificationUtilService);
  private readonly shown = new Set<ComponentRef<ConfirmDialogComponent>>();

  constructor() {
    inject(SignedInSession).ended.subscribe(() => this.removeAll());
  }

  confirm({
    title = 'Are you sure ?',
    content,
    confirm = 'Yes',
    cancel = 'Cancel',
    style = 'success',
    run,
  }: Confirmation): void {
    this.open({
      title,
      content,
      actions: [{ label: cancel }, { label: confirm, style, run }],
    });
  }

  /**
   * Removes a record of a list that reads itself anew after commands. The dialog stays until the
   * list is there without it.
   */
  confirmRemoval({ remove, reload, removed, ...texts }: Removal): void {
    let isRemoved = false;
    const tell = () => isRemoved && this.toasts.uiInfo({ summary: 'Alert', detail: removed });
    this.confirm({
      ...texts,
      style: 'danger',
      run: () =>
        concat(remove().pipe(tap(() => (isRemoved = true))), defer(reload)).pipe(
          tap({ complete: tell }),
        ),
    });
  }

  /** What it returns ends with the dialog, also when another view takes that away. */
  open(content: DialogContent): Observable<never> {
    // A fast second press on "Remove" comes before the first dialog covers the button.
    const isOpen = [...this.shown].some(({ instance }) => {
      const { title, content: text } = instance.dialog();
      return title === content.title && text === content.content;
    });
    if (isOpen) return EMPTY;
    const dialog = createComponent(ConfirmDialogComponent, {
      environmentInjector: this.environmentInjector,
    });
    dialog.setInput('dialog', content);
    dialog.instance.closed.subscribe(() => this.remove(dialog));
    this.application.attachView(dialog.hostView);
    document.body.append(dialog.location.nativeElement);
    this.shown.add(dialog);
    const gone = new Subject<never>();
    dialog.onDestroy(() => gone.complete());
    return gone;
  }

  /** Takes every open dialog off the page, without an answer. */
  removeAll(): void {
    this.shown.forEach((dialog) => this.remove(dialog));
  }

  private remove(dialog: ComponentRef<ConfirmDialogComponent>): void {
    if (this.shown.delete(dialog)) dialog.destroy();
  }
}
