/*
 * Keeps a template's view in step with the roles that `isAuthenticated` emits, from init until the
 * directive is destroyed. The key is read at each emission, not watched in between.
 */
import {
  DestroyRef,
  Directive,
  inject,
  input,
  type OnInit,
  TemplateRef,
  ViewContainerRef,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';

import type { RoleKey } from '../../../entity';
import { UserService } from '../../../utils';

/** Builds an element only for users whose role list holds the key: `*appShowAuthed="'REPORTS'"`. */
@Directive({ selector: '[appShowAuthed]' })
export class ShowAuthedDirective implements OnInit {
  private readonly user = inject(UserService);
  private readonly content = inject(TemplateRef);
  private readonly place = inject(ViewContainerRef);
  private readonly destroyRef = inject(DestroyRef);

  readonly appShowAuthed = input.required<RoleKey>();

  /**
   * A required input has no value in the constructor yet, and a source that emits on subscription
   * would read it at once.
   */
  ngOnInit(): void {
    this.user.isAuthenticated.pipe(takeUntilDestroyed(this.destroyRef)).subscribe((roles) => {
      // Without this, a second list that also holds the key would add another copy.
      this.place.clear();
      if (roles?.includes(this.appShowAuthed())) this.place.createEmbeddedView(this.content);
    });
  }
}
