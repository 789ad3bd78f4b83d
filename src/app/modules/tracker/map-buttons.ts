/*
 * Puts buttons into a control slot of a map. Each is a DOM element whose click runs a callback:
 * zooming and the reset are left to the caller, while the traffic layer is handled here. A switch
 * keeps its state in its own `ariaPressed`, so the caller's value counts only when the button is
 * made.
 */
import { type GeoMap, maps } from '../../../platform/maps';

export interface MapButtonActions {
  isAutoZoom: boolean;
  /** The user switched automatic zooming over. */
  autoZoom(on: boolean): void;
  resetMap(): void;
}

const PHONE_WIDTH_PX = 768;

/** Puts "Traffic", "Auto Zoom" and "Reset Map" on a new map. */
export function addMapButtons(map: GeoMap, actions: MapButtonActions): void {
  const { TrafficLayer } = maps();
  let traffic: { setMap(map: GeoMap | null): void } | undefined;
  const slot = slotOf(map);
  slot.push(
    switchButton('Traffic', false, (on) => {
      // Made at the first press and kept, so later presses attach or detach the same layer.
      traffic ??= new TrafficLayer();
      traffic.setMap(on ? map : null);
    }),
  );
  slot.push(switchButton('Auto Zoom', actions.isAutoZoom, (on) => actions.autoZoom(on)));
  slot.push(button('Reset Map', () => actions.resetMap()));
}

/** Puts "Auto Zoom" alone on a new map. */
export function addAutoZoomButton(map: GeoMap, isOn: boolean, change: (on: boolean) => void): void {
  slotOf(map).push(switchButton('Auto Zoom', isOn, change));
}

function slotOf(map: GeoMap): GeoMap['controls'][number] {
  const { BOTTOM_CENTER, TOP_CENTER } = maps().ControlPosition;
  // Read once per call: at 767 pixels the slot is at the bottom, at 768 at the top.
  return map.controls[window.innerWidth < PHONE_WIDTH_PX ? BOTTOM_CENTER : TOP_CENTER];
}

function button(label: string, press: () => void): HTMLButtonElement {
  const element = document.createElement('button');
  element.type = 'button';
  element.className = 'map-button';
  element.textContent = label;
  element.addEventListener('click', press);
  return element;
}

function switchButton(label: string, isOn: boolean, change: (on: boolean) => void) {
  const element = button(label, () => {
    // Flips before `change` runs, which therefore hears the new state.
    show(element.ariaPressed !== 'true');
    change(element.ariaPressed === 'true');
  });
  const show = (on: boolean) => {
    element.ariaPressed = String(on);
    element.style.fontWeight = on ? 'bold' : 'normal';
  };
  show(isOn);
  return element;
}
