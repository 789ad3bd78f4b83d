/*
 * Builds the buttons that lie over a map and the slots into which screens push their own elements.
 * The constructor creates every button once, and after that `update` only hides or shows them as
 * the map's options change. Presses go to the map, except for full screen, which concerns the root
 * element.
 */
import L from 'leaflet';

import type { MapOptions } from '../types';
import { add, keepFromMap } from './dom';
import { icon } from './icons';
import type { EmbeddedMap } from './map';

/** Where buttons go. The numbers are the configured platform's own. */
export const ControlPosition = { TOP_CENTER: 2, LEFT_BOTTOM: 6, BOTTOM_CENTER: 11 };

type Switch = 'zoomControl' | 'mapTypeControl' | 'fullscreenControl';

/** The buttons on a map: those that screens push into slots, and the map's own. */
export class Controls {
  /**
   * Sparse: only the indices named in ControlPosition are filled, here 2, 6 and 11.
   */
  readonly slots: { push(element: HTMLElement): number }[] = [];
  private readonly own: Record<Switch, HTMLElement>;
  private readonly scale = L.control.scale({ maxWidth: 60, imperial: false, updateWhenIdle: true });

  constructor(
    private readonly map: EmbeddedMap,
    private readonly root: HTMLElement,
  ) {
    for (const [name, position] of Object.entries(ControlPosition)) {
      const slot = this.addSlot(name);
      this.slots[position] = {
        push: (element) => {
          slot.append(element);
          return slot.childElementCount;
        },
      };
    }
    // Full screen and zoom share this slot, in the order in which they are added to it.
    const corner = this.addSlot('RIGHT_BOTTOM');
    this.own = {
      mapTypeControl: add(this.addSlot('RIGHT_TOP'), 'div', 'map-buttons'),
      fullscreenControl: add(corner, 'div', 'map-buttons'),
      zoomControl: add(corner, 'div', 'map-buttons'),
    };
    this.button('mapTypeControl', 'Map type', 'layers', () => map.changeLook());
    this.button('fullscreenControl', 'Full screen', 'screen', () => this.toggleFullScreen());
    this.button('zoomControl', 'Zoom in', 'plus', () => map.leaflet.zoomIn());
    this.button('zoomControl', 'Zoom out', 'minus', () => map.leaflet.zoomOut());
  }

  update(options: Partial<MapOptions>): void {
    for (const name of Object.keys(this.own) as Switch[]) {
      // An option of its own wins, and only a missing one follows `disableDefaultUI`: with that
      // true and `zoomControl` true, the zoom buttons show and the other two groups are hidden.
      this.own[name].hidden = !(options[name] ?? !options.disableDefaultUI);
    }
    // Repeated updates do no harm: Leaflet takes a control off before adding it again, and ignores
    // the removal of one that is on no map.
    if (options.scaleControl) this.scale.addTo(this.map.leaflet);
    else this.scale.remove();
    // These two come after the loop, which would otherwise show the buttons again whatever the map
    // or browser can do.
    if (!this.map.hasLooks) this.own.mapTypeControl.hidden = true;
    if (!document.fullscreenEnabled) this.own.fullscreenControl.hidden = true;
  }

  private addSlot(name: string): HTMLElement {
    const slot = add(this.root, 'div', 'map-slot');
    slot.dataset['slot'] = name;
    keepFromMap(slot);
    return slot;
  }

  private button(
    group: Switch,
    label: string,
    picture: Parameters<typeof icon>[0],
    press: () => void,
  ): void {
    const button = add(this.own[group], 'button', 'map-icon');
    button.append(icon(picture));
    button.type = 'button';
    button.title = label;
    button.ariaLabel = label;
    button.addEventListener('click', press);
  }

  private toggleFullScreen(): void {
    // Refused where the browser or a frame around the page forbids it: then the map stays as it is.
    const done = document.fullscreenElement
      ? document.exitFullscreen()
      : this.root.requestFullscreen();
    done.catch(() => undefined);
  }
}
