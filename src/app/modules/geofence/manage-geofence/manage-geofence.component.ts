/*
 * Lets a user draw one fence on a map and save it, as a new fence or over a stored one; the
 * address of the page decides which. Shapes flow both ways: a stored record is parsed into the
 * form, whose polygon changes become the map's overlay, while shapes that the map reports go back
 * into the form without an event. Validity hangs on the number of drawn shapes, so that signal has
 * to be set before the polygon control. Both kinds of save build their record with the same helper
 * and run through one submission.
 */
import {
  ChangeDetectionStrategy,
  Component,
  ErrorHandler,
  inject,
  linkedSignal,
  signal,
} from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ReactiveFormsModule } from '@angular/forms';
import { Router } from '@angular/router';
import { map } from 'rxjs';

import type { DrawnShape } from '../../../../platform/maps';
import type {
  GeofenceOverlay,
  GeofenceRecord,
  GeofenceShape,
  Id,
  MapCenter,
  MapLocation,
} from '../../../entity';
import { NotificationUtilService, watchChanges } from '../../../utils';
import { StateDataResolverService } from '../../../utils/view-state';
import { GeofenceManagerService } from '../../backend/services';
import { ToolbarUtil, UrlModifierPipe } from '../../common';
import { GoogleMapComponent } from '../../tracker';
import {
  BusyButtonComponent,
  FieldComponent,
  NoRecordComponent,
  storedRecord,
  submission,
} from '../../ui-components';
import { type GeofenceForm, GeofenceFormService } from '../geofence-form.service';
import { GeofenceParserService } from '../geofence-parser.service';
import { FenceNews } from '../fence-and-route-news';

/** Where a stored fence that can't be drawn leaves the map. */
const HOME: MapCenter = { latitude: 20.5937, longitude: 78.9629, zoom: 5 };

/** Draws one fence on a map: a new one, or one that is stored. */
@Component({
  selector: 'vk-manage-geofence',
  imports: [
    BusyButtonComponent,
    FieldComponent,
    GoogleMapComponent,
    NoRecordComponent,
    ReactiveFormsModule,
  ],
  templateUrl: './manage-geofence.component.html',
  styleUrl: './manage-geofence.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ManageGeofenceComponent {
  private readonly client = inject(GeofenceManagerService);
  private readonly parser = inject(GeofenceParserService);
  private readonly toasts = inject(NotificationUtilService);
  private readonly news = inject(FenceNews);
  private readonly errorHandler = inject(ErrorHandler);
  private readonly router = inject(Router);
  private readonly views = inject(StateDataResolverService);
  private readonly submission = submission();

  /**
   * Read once, when the component is built; a later change of the address doesn't turn adding into
   * editing.
   */
  protected readonly isNew = this.router.url.includes('/add-fence');
  private readonly geofenceid = this.views.getCurrentId('geofenceid');

  /**
   * The form has to be emitted synchronously, or toSignal throws. The call at the end reads the
   * signal at once, so this field holds one form for the component's whole life.
   */
  protected readonly geoFenceForm = toSignal(
    inject(GeofenceFormService).getManageGeoLocationForm(),
    { requireSync: true },
  )();
  protected readonly stored = storedRecord({
    form: this.geoFenceForm,
    read: (id: Id) => this.client.fetchOne(id),
    // The record holds its polygon as JSON text and the form as a shape; the other fields pass
    // through as they are.
    values: ({ polygon, ...details }) => ({
      ...details,
      polygon: { shape: this.loadFenceData(polygon as string) },
    }),
  });
  /** Where the map opens. Until that is known there is none. */
  protected readonly mapCenter = linkedSignal<MapCenter | undefined>(
    () => this.stored.value() && HOME,
  );
  /** The stored shape; not what the user makes of it. */
  protected readonly googleOverlay = toSignal(
    this.geoFenceForm.controls.polygon.valueChanges.pipe(
      map(({ shape }) => (shape ? this.geoJsonToMap(shape) : undefined)),
    ),
  );
  protected readonly defaultLocations = toSignal(this.client.getDefaultLocations());
  /**
   * What the map reports as drawn at present. Exactly one shape makes a fence.
   */
  protected readonly drawn = signal<DrawnShape[]>([]);
  /** On narrow windows the map lies over the form. */
  protected readonly isMapShown = signal(true);
  protected readonly isSubmitting = this.submission.isSubmitting;

  constructor() {
    const { geofenceType, polygon } = this.geoFenceForm.controls;
    geofenceType.setValue('alert');
    // Ignores the control's own value and counts the drawn shapes, so two are as invalid as none.
    // A change of the signal alone doesn't run it again; the control has to be updated too.
    polygon.setValidators(() => (this.drawn().length === 1 ? null : { required: true }));
    // Setting a validator doesn't run it. This first update does, and leaves the form invalid
    // until a shape is drawn.
    this.geoFenceUpdated([]);
    watchChanges(() => this.isNew && this.drawn().length > 0);
    this.addButtons(inject(ToolbarUtil));
    // A new fence has no record that could tell where the map opens, so the device is asked;
    // otherwise the stored fence is fetched.
    if (this.isNew) this.findPosition();
    else this.stored.ask(this.geofenceid);
  }

  /**
   * Replaces any centre, also the device's. A position that the device reports afterwards finds a
   * centre and leaves it alone.
   */
  protected selectDefaultLocation({ latitude, longitude }: MapLocation): void {
    this.mapCenter.set({ latitude, longitude, zoom: 4 });
  }

  protected geoFenceUpdated(shapes: DrawnShape[]): void {
    // Has to come before the control is set, because its validator reads this signal during that
    // update.
    this.drawn.set(shapes);
    // With none or several shapes the form holds null rather than one picked from them.
    const shape = shapes.length === 1 ? this.storedShape(shapes[0]) : null;
    // Validity is still worked out, but valueChanges stays silent. With an event, each drawing
    // would come back as a new overlay for the map.
    this.geoFenceForm.controls.polygon.setValue({ shape }, { emitEvent: false });
  }

  protected shapeNames(): string {
    return (
      this.drawn()
        .map(({ type }) => type)
        .join(', ') || ' - '
    );
  }

  protected saveGeoFence(): void {
    if (this.geoFenceForm.invalid) {
      this.errorHandler.handleError('Please provide valid details');
      return;
    }
    if (this.isNew) this.createNewGeofence();
    else this.updateGeoFence();
  }

  private createNewGeofence(): void {
    const fence = fenceOf(this.geoFenceForm.getRawValue());
    // The toast comes in either case; only the way back to the list depends on isShown.
    this.submission.submit(this.news.adding(this.client.save(fence)), (_, isShown) => {
      this.toasts.uiSuccess({ summary: 'Success', detail: 'Geofence Created' });
      if (isShown) this.router.navigateByUrl(new UrlModifierPipe().transform('/app/fence'));
    });
  }

  private updateGeoFence(): void {
    // The record is built from the values that the stored record hands over, and gets the id that
    // fenceOf leaves out.
    const update = this.stored.change('fence', (values) =>
      this.client.put({ ...fenceOf(values), geofenceid: this.geofenceid! }),
    );
    this.submission.submit(update, () => {
      this.toasts.uiSuccess({ summary: 'Success', detail: 'Geofence Updated' });
    });
  }

  /** Whoever picks a place first, the device or the user, opens the map. */
  private findPosition(): void {
    // A browser without geolocation skips this, and a refusal ends in the empty callback. In both
    // cases the centre stays undefined until the user picks a place.
    navigator.geolocation?.getCurrentPosition(
      ({ coords: { latitude, longitude } }) =>
        this.mapCenter.update((center) => center ?? { latitude, longitude }),
      () => undefined,
    );
  }

  /** A stored shape as the map gives it back, which draws circles with whole metres. */
  private loadFenceData(polygon: string): GeofenceShape | null {
    const stored = JSON.parse(polygon) as GeofenceShape;
    const { type, coordinates, radius } = stored;
    // Coordinates have to be nested three deep. In [[[1, 2]]] the first pair has length 2; in [[1,
    // 2]] that place holds a number without a length, so there is no overlay and the shape becomes
    // null.
    const overlay = coordinates[0][0].length ? this.geoJsonToMap(stored) : undefined;
    if (!overlay) return null;
    if (type !== 'circle') return { type, coordinates };
    // One that is on the map already stays as it was drawn.
    const drawn = this.geoFenceForm.getRawValue().polygon.shape?.radius;
    // If the form and the record both say '120.7', that text is kept and the comparison with the
    // stored values finds no difference. If they differ, or the form has no radius yet, the
    // overlay's radius is taken as text.
    return { type, coordinates, radius: drawn && drawn === radius ? drawn : `${overlay.radius}` };
  }

  /**
   * Any other type gives undefined: loadFenceData then returns null, and the map gets no overlay.
   */
  private geoJsonToMap({ type, coordinates, radius }: GeofenceShape): GeofenceOverlay | undefined {
    switch (type) {
      case 'polygon':
        return this.parser.polygonToGoogle(coordinates);
      case 'circle':
        return this.parser.circleToGoogle(coordinates, radius);
      case 'rectangle':
        return this.parser.rectangleToGoogle(coordinates);
      default:
        return undefined;
    }
  }

  /**
   * The way back from geoJsonToMap: a type that is added to one of the two needs its case in the
   * other.
   */
  private storedShape({ type, overlay }: DrawnShape): GeofenceShape {
    switch (type) {
      case 'polygon':
        return this.parser.googleToPolygon(overlay);
      case 'circle':
        return this.parser.googleToCircle(overlay);
      case 'rectangle':
        return this.parser.googleToRectangle(overlay);
    }
  }

  private addButtons(toolbar: ToolbarUtil): void {
    toolbar.addItemAtFirstIndex({
      label: 'My Fences',
      icon: 'fa-arrow-circle-left',
      type: 'link',
      link: '/fence',
    });
    // A fence that isn't stored yet has nothing to edit, so the second button is left out.
    if (this.isNew) return;
    toolbar.addItem({
      label: 'Edit',
      icon: 'fa-pencil-square',
      type: 'link',
      link: `/edit-fence/${this.views.getCurrentStateRawData()}`,
    });
  }
}

/**
 * Shared by creating and updating. A null description is sent as empty text, and the status is 'A'
 * with every save.
 */
const fenceOf = ({
  name,
  description,
  polygon: { shape },
  geofenceType,
}: ReturnType<GeofenceForm['getRawValue']>) =>
  ({
    name,
    description: description ?? '',
    polygon: shape,
    status: 'A',
    geofenceType,
  }) as GeofenceRecord;
