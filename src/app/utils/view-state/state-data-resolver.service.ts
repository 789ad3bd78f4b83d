import { Location } from '@angular/common';
import { Injectable, inject } from '@angular/core';
import { Router, type UrlTree } from '@angular/router';
import { type Observable, Subject } from 'rxjs';

import type { Id, ViewState } from '../../entity';
import { ViewTable } from '../view-table';
import { DataEncryptionService } from './data-encryption.service';

/**
 * Opens views with data, and keeps what the shown view's address holds for its widgets.
 *
 * The data travels in the address, which anybody can write: a widget treats it as input from
 * outside and takes a value of the wrong shape for none.
 */
@Injectable({ providedIn: 'root' })
export class StateDataResolverService {
  private readonly encryption = inject(DataEncryptionService);
  private readonly router = inject(Router);
  private readonly location = inject(Location);
  private readonly table = inject(ViewTable);

  private subUserKey: string | null = null;
  private currentStateData: unknown = null;
  private currentRawData = '';
  private readonly currentStateNameObserver = new Subject<string>();

  /** Opens a view. `data` is anything that has a JSON form. */
  gotoState(viewKey: string, data: unknown): void {
    this.router.navigateByUrl(this.addressOf(viewKey, data));
  }

  /** Back will lead to the view on show with this data. The view itself stays as it is. */
  keepState(viewKey: string, data: unknown): void {
    this.location.replaceState(this.router.serializeUrl(this.addressOf(viewKey, data)));
  }

  getState(viewKey: string, segment: string): ViewState {
    const entry = this.table.routes?.find((route) => route.key === viewKey);
    if (!entry) return { data: null, layout: null };
    return {
      data: this.parse(segment),
      layout: entry.layout ?? null,
      hideMap: entry.hideMap,
    };
  }

  /** The data of a segment, or null when it holds none that can be read. */
  parse(segment: string): unknown {
    if (!segment) return null;
    try {
      return JSON.parse(this.encryption.decryptMsg(segment));
    } catch {
      return null;
    }
  }

  getCurrentStateData(): unknown {
    return this.currentStateData;
  }

  /** An id that the data holds under this name; null when there is none. */
  getCurrentId(name: string): Id | null {
    const id = (this.currentStateData as Record<string, unknown> | null)?.[name];
    return typeof id === 'number' || typeof id === 'string' ? id || null : null;
  }

  /** The data segment as it stands in the address, for links to views that take the same data. */
  getCurrentStateRawData(): string {
    return this.currentRawData;
  }

  getCurrentStateName(): Observable<string> {
    return this.currentStateNameObserver;
  }

  setCurrentStateData(data: unknown): void {
    this.currentStateData = data;
  }

  setCurrentStateRawData(segment: string): void {
    this.currentRawData = segment;
  }

  setCuurentStateName(viewKey: string): void {
    this.currentStateNameObserver.next(viewKey);
  }

  setSubUser(slot: string): void {
    this.subUserKey = slot;
  }

  removeSubUser(): void {
    this.subUserKey = null;
  }

  private addressOf(viewKey: string, data: unknown): UrlTree {
    const segment = this.encryption.encryptMsg(JSON.stringify(data));
    const slot = this.subUserKey ? [this.subUserKey] : [];
    return this.router.createUrlTree(['/', ...slot, 'app', viewKey, segment]);
  }
}
