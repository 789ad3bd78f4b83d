import type { LatLng } from '../../../../platform/maps';
import { PlacedOverlay, block } from './placed-overlay';

/** A pulsing dot where a trip started. Its bubble shows while the pointer is over it. */
export class TripTooltip extends PlacedOverlay {
  /** `label` is markup. `modifier`: a further class of dot and bubble. */
  constructor(position: LatLng, label: string, modifier = '') {
    super(position, label);
    this.anchor.className = 'trip-popup-tip-anchor';
    this.content.className = `trip-popup-bubble-content ${modifier}`;
    const dot = block(`trip-dot ${modifier}`, block('trip-bubble-anchor', this.content));
    // A tap or the Tab key opens the bubble too.
    dot.tabIndex = 0;
    for (const event of ['pointerenter', 'focus']) {
      dot.addEventListener(event, () => this.bringIntoView());
    }
    this.anchor.append(dot);
  }

  /** On a phone the bubble may reach out of the map. */
  private bringIntoView(): void {
    const { style, classList } = this.content;
    style.translate = '';
    const view = this.getMap()!.getDiv().getBoundingClientRect();
    const box = this.content.getBoundingClientRect();
    const x = Math.max(0, view.left - box.left) + Math.min(0, view.right - box.right);
    const y = Math.max(0, view.top - box.top) + Math.min(0, view.bottom - box.bottom);
    style.translate = `${x}px ${y}px`;
    classList.toggle('aside', !!x || !!y);
  }
}

/** The same in red, where a trip ended. */
export class TripEndTooltip extends TripTooltip {
  constructor(position: LatLng, label: string) {
    super(position, label, 'trip-ended');
  }
}
