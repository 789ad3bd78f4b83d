import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  ElementRef,
  Injector,
  afterNextRender,
  afterRenderEffect,
  computed,
  inject,
  viewChild,
  viewChildren,
} from '@angular/core';
import { takeUntilDestroyed, toObservable } from '@angular/core/rxjs-interop';
import { NavigationSkipped, Router } from '@angular/router';
import { filter, first, switchMap } from 'rxjs';

import { maps } from '../../../../platform/maps';
import { NotificationUtilService, mediaQuery, watchChanges } from '../../../utils';
import { StateDataResolverService } from '../../../utils/view-state';
import { type FoundPlace, PlaceSearchDirective, mapsLoading } from '../../tracker';
import { FieldComponent, LoadStateComponent, NoRecordComponent } from '../../ui-components';
import { EditedRoute } from './edited-route';
import { RouteDraft } from './route-draft';
import { RouteOnMap } from './route-on-map';
import { createPlacesFromGooglePlaces } from './stops';
import { TripTracerComponent } from './trip-tracer.component';

/** A bus route: its stops, the road through them, and the fences around both. */
@Component({
  selector: 'vk-create-route',
  imports: [
    FieldComponent,
    LoadStateComponent,
    NoRecordComponent,
    PlaceSearchDirective,
    TripTracerComponent,
  ],
  templateUrl: './create-route.component.html',
  styleUrl: './create-route.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CreateRouteComponent {
  private readonly toasts = inject(NotificationUtilService);
  private readonly injector = inject(Injector);
  private readonly router = inject(Router);

  protected readonly draft = new RouteDraft();
  protected readonly onMap = new RouteOnMap(this.draft);
  protected readonly route = new EditedRoute(
    inject(StateDataResolverService).getCurrentId('routeId'),
    this.draft,
    this.onMap,
  );

  protected readonly isCoarse = mediaQuery('(pointer: coarse)');
  protected readonly isLoading = computed(
    () => this.route.stored.state() === 'loading' || this.route.isSaving(),
  );
  /** The map is built first, where it will be seen; the empty form around it says nothing yet. */
  protected readonly isUnread = computed(
    () => !this.route.isNew && this.route.stored.state() === 'idle',
  );
  /** Saving an empty form would overwrite the route. */
  protected readonly isMissing = computed(
    () => !this.route.isNew && ['empty', 'failed'].includes(this.route.stored.state()),
  );

  private readonly area = viewChild.required<ElementRef<HTMLElement>>('area');
  private readonly inputs = viewChildren<unknown, ElementRef<HTMLElement>>(PlaceSearchDirective, {
    read: ElementRef,
  });
  protected readonly loading = mapsLoading(() => this.loadFenceData());

  constructor() {
    watchChanges(() => this.route.isChanged());
    inject(DestroyRef).onDestroy(() => this.onMap.corridor.clearRoad());
    // Saving may hide the map for less than a frame, which it would not notice by itself.
    afterRenderEffect(() => {
      this.isLoading();
      const map = this.onMap.map();
      if (map) maps().event.trigger(map, 'resize');
    });
    // "Add" stays in sight and leads here. Once all of this route is stored, it begins the next one.
    const isSaving = toObservable(this.route.isSaving);
    this.router.events
      .pipe(
        filter((event) => event instanceof NavigationSkipped && this.route.isNew),
        switchMap(() => isSaving.pipe(first((is) => !is))),
        takeUntilDestroyed(),
      )
      .subscribe(() => {
        if (this.route.id() === null || this.route.isChanged()) return;
        this.router.navigateByUrl(this.router.url, { onSameUrlNavigation: 'reload' });
      });
  }

  protected choosePlace(number: number, found: FoundPlace): void {
    // What is being stored stays as it is. The stop is still to be chosen.
    if (this.route.isSaving()) return;
    this.onMap.choose(number, createPlacesFromGooglePlaces(found));
  }

  protected addTextBox(): void {
    this.draft.addBox();
    this.focusBox(this.draft.boxes().length - 1);
  }

  protected removeTextBox(number: number): void {
    const index = this.draft.boxes().findIndex((box) => box.number === number);
    const { stop } = this.draft.boxes()[index];
    this.draft.removeBox(number);
    this.focusBox(index - 1);
    // The road doesn't lead over an empty box.
    if (stop) this.onMap.removeStop(number);
    else if (this.draft.step() === 'place') this.draft.step.set('stops');
  }

  /** Shows what will be saved. */
  protected createGeo(): void {
    if (!this.hasUnchosen()) this.onMap.drawFences();
  }

  protected saved(): void {
    const { routeName, boxes } = this.draft;
    const [start] = boxes();
    if (!routeName() || !start.text) {
      this.toasts.uiWarn({ summary: 'Please select The route Name and Place' });
      return;
    }
    if (this.hasUnchosen()) return;
    this.route.save((isCreated) => {
      const detail = isCreated ? 'Route Created' : 'Route Updated';
      this.toasts.uiSuccess({ summary: 'Success', detail });
      if (isCreated) this.draft.step.set('stops');
    });
  }

  private hasUnchosen(): boolean {
    const index = this.draft.unchosen();
    if (index < 0) return false;
    this.toasts.uiWarn({ summary: `Please choose stop ${index + 1} from the list of places` });
    this.focusBox(index);
    return true;
  }

  private loadFenceData(): void {
    this.onMap.open(this.area().nativeElement);
    const id = this.route.id();
    if (id !== null) this.route.stored.ask(id);
  }

  private focusBox(index: number): void {
    afterNextRender(() => this.inputs()[index]?.nativeElement.focus(), { injector: this.injector });
  }
}
