import { Injectable } from '@angular/core';
import { type Observable, Subject } from 'rxjs';

import type { WindowDimensions } from '../entity';

/**
 * The signed-in frame's measurements, its map column and its left flap. The streams replay
 * nothing: who subscribes learns the next change.
 */
@Injectable({ providedIn: 'root' })
export class ApplicationLayoutService {
  /** True when the view wants the shared map beside it. */
  readonly globalMap = new Subject<boolean>();

  private readonly dimensionsOberver = new Subject<WindowDimensions>();
  private readonly leftFlapObserver = new Subject<boolean>();
  private readonly leftFlapWidgetObserver = new Subject<string>();

  private readonly dimensions: WindowDimensions = {
    height: window.innerHeight,
    width: window.innerWidth,
    devicesHeight: 0,
    footerHeight: 0,
    mapHeight: 0,
    toolbarHeight: 0,
    breadCrumbHeight: 0,
  };

  constructor() {
    window.addEventListener('resize', () => this.calcHeight());
  }

  getDimensions(): Observable<WindowDimensions> {
    return this.dimensionsOberver;
  }

  playDimensions(): void {
    this.dimensionsOberver.next(this.dimensions);
  }

  calcHeight(): void {
    const size = this.dimensions;
    size.height = window.innerHeight;
    size.width = window.innerWidth;
    size.mapHeight = size.height - (size.toolbarHeight + size.footerHeight + size.breadCrumbHeight);
    this.playDimensions();
  }

  setToolbarHeight(height?: number): void {
    this.dimensions.toolbarHeight = height || 0;
    this.calcHeight();
  }

  setFooterHeight(height?: number): void {
    this.dimensions.footerHeight = height || 0;
    this.calcHeight();
  }

  setBreadcrumbHeight(height?: number): void {
    this.dimensions.breadCrumbHeight = height || 0;
    this.calcHeight();
  }

  showMap(): void {
    this.globalMap.next(true);
    // The map column is there by then, so the map takes its height right away.
    setTimeout(() => this.calcHeight());
  }

  hideMap(): void {
    this.globalMap.next(false);
  }

  getLeftFlap(): Observable<boolean> {
    return this.leftFlapObserver;
  }

  getLeftFlapWidget(): Observable<string> {
    return this.leftFlapWidgetObserver;
  }

  showLeftFlap(): void {
    this.leftFlapObserver.next(true);
  }

  hideLeftFlap(): void {
    this.setLeftFlapWidget('');
    this.leftFlapObserver.next(false);
  }

  setLeftFlapWidget(widget: string): void {
    this.leftFlapWidgetObserver.next(widget);
  }

  /** Opens the left flap with this widget in it. */
  openFlap(widget: string): void {
    this.setLeftFlapWidget(widget);
    this.showLeftFlap();
  }
}
