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
  const { ControlPosition, TrafficLayer } = maps();
  let traffic: { setMap(map: GeoMap | null): void } | undefined;
  const isPhone = window.innerWidth < PHONE_WIDTH_PX;
  const slot = map.controls[isPhone ? ControlPosition.BOTTOM_CENTER : ControlPosition.TOP_CENTER];
  slot.push(
    switchButton('Traffic', false, (on) => {
      traffic ??= new TrafficLayer();
      traffic.setMap(on ? map : null);
    }),
  );
  slot.push(switchButton('Auto Zoom', actions.isAutoZoom, (on) => actions.autoZoom(on)));
  slot.push(button('Reset Map', () => actions.resetMap()));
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
