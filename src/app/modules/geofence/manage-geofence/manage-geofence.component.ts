import { ChangeDetectionStrategy, Component, ErrorHandler, inject, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ReactiveFormsModule } from '@angular/forms';
import { Router } from '@angular/router';
import { EMPTY, tap } from 'rxjs';

import type { DrawnShape } from '../../../../platform/maps';
import type {
  GeofenceOverlay,
  GeofenceRecord,
  GeofenceShape,
  Id,
  MapCenter,
  MapLocation,
} from '../../../entity';
import { NotificationUtilService } from '../../../utils';
import { StateDataResolverService } from '../../../utils/view-state';
import { GeofenceManagerService } from '../../backend/services';
import { ToolbarUtil, UrlModifierPipe } from '../../common';
import { GoogleMapComponent } from '../../tracker';
import {
  BusyButtonComponent,
  FieldComponent,
  NoRecordComponent,
  latest,
  submission,
} from '../../ui-components';
import { GeofenceFormService } from '../geofence-form.service';
import { GeofenceParserService } from '../geofence-parser.service';
import { FenceNews } from '../news';

const HOME = { latitude: 20.5937, longitude: 78.9629 };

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

  protected readonly isNew = this.router.url.includes('/add-fence');
  private readonly geofenceid = this.views.getCurrentId('geofenceid');

  protected readonly stored = latest((id: Id | null) =>
    // Opened by its address, the editor may have nothing to edit.
    id === null ? EMPTY : this.client.fetchOne(id).pipe(tap((fence) => this.loadFenceData(fence))),
  );
  /** Where the map opens. Until that is known there is none. */
  protected readonly mapCenter = signal<MapCenter | undefined>(undefined);
  protected readonly googleOverlay = signal<GeofenceOverlay | undefined>(undefined);
  protected readonly defaultLocations = toSignal(this.client.getDefaultLocations());
  /** Live shapes: read when the fence is saved, they are as they show. */
  protected readonly drawn = signal<DrawnShape[]>([]);
  /** On narrow windows the map lies over the form. */
  protected readonly isMapShown = signal(true);
  protected readonly isSubmitting = this.submission.isSubmitting;
  protected readonly geoFenceForm = toSignal(
    inject(GeofenceFormService).getManageGeoLocationForm(),
    { requireSync: true },
  )();

  constructor() {
    const { geofenceType, polygon } = this.geoFenceForm.controls;
    geofenceType.setValue('alert');
    polygon.setValidators(() => (this.drawn().length === 1 ? null : { required: true }));
    polygon.updateValueAndValidity();
    this.addButtons(inject(ToolbarUtil));
    if (this.isNew) this.findPosition();
    else this.stored.ask(this.geofenceid);
  }

  protected selectDefaultLocation({ latitude, longitude }: MapLocation): void {
    this.mapCenter.set({ latitude, longitude, zoom: 4 });
  }

  protected geoFenceUpdated(shapes: DrawnShape[]): void {
    this.drawn.set(shapes);
    this.geoFenceForm.controls.polygon.updateValueAndValidity();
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
    const { name, description, geofenceType } = this.geoFenceForm.getRawValue();
    const fence = {
      name,
      description,
      polygon: this.storedShape(this.drawn()[0]),
      status: 'A',
      geofenceType,
    } as GeofenceRecord;
    if (this.isNew) this.createNewGeofence(fence);
    else this.updateGeoFence({ ...fence, geofenceid: this.geofenceid! });
  }

  private createNewGeofence(fence: GeofenceRecord): void {
    this.submission.submit(this.news.adding(this.client.save(fence)), (_, isShown) => {
      this.toasts.uiSuccess({ summary: 'Success', detail: 'Geofence Created' });
      if (isShown) this.router.navigateByUrl(new UrlModifierPipe().transform('/app/fence'));
    });
  }

  private updateGeoFence(fence: GeofenceRecord): void {
    this.submission.submit(this.client.put(fence), () => {
      this.news.edited();
      this.toasts.uiSuccess({ summary: 'Success', detail: 'Geofence Updated' });
    });
  }

  /** Whoever picks a place first, the device or the user, opens the map. */
  private findPosition(): void {
    navigator.geolocation?.getCurrentPosition(
      ({ coords: { latitude, longitude } }) =>
        this.mapCenter.update((center) => center ?? { latitude, longitude }),
      () => undefined,
    );
  }

  private loadFenceData({ name, description, geofenceType, polygon }: GeofenceRecord): void {
    const shape = JSON.parse(polygon as string) as GeofenceShape;
    const [[[latitude, longitude]]] = shape.coordinates;
    this.googleOverlay.set(latitude === undefined ? undefined : this.geoJsonToMap(shape));
    this.mapCenter.set({
      latitude: latitude || HOME.latitude,
      longitude: longitude || HOME.longitude,
      zoom: 5,
    });
    this.geoFenceForm.patchValue({ name, description, geofenceType });
  }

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
    if (this.isNew) return;
    toolbar.addItem({
      label: 'Edit',
      icon: 'fa-pencil-square',
      type: 'link',
      link: `/edit-fence/${this.views.getCurrentStateRawData()}`,
    });
  }
}
