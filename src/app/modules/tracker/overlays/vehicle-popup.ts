import type { NumberText } from '../../../entity';
import type { LatLng, NamePlace, Named, Px } from '../../../../platform/maps';
import { toNumber } from '../../../utils';
import { PlacedOverlay, block, escapeMarkup } from './placed-overlay';

/** Longer ones scroll. All others do without: with hundreds of vehicles scroll boxes cost time. */
const LONG_LABEL = 70;
/** From the middle of the vehicle up to its bubble. */
const ABOVE_PX = 32;
const PICTURES = './assets/images/icons/vehicle/';

/** A vehicle on a map, seen from above and turned to where it heads, below a bubble. */
export class VehiclePopup extends PlacedOverlay implements Named {
  private readonly picture = new Image();
  private readonly bubble = block('vehicle-popup-bubble-anchor', this.content);
  private course: number;
  private carName: string;
  /** Where the bubble usually stands. */
  private usualPlace?: NamePlace;
  /** Where it does now. */
  private namedAt = '';

  /** `label` is markup: see `vehicleLabel`. `course`: degrees clockwise from north. `carName`: see `vehicleIcon`. */
  constructor(position: LatLng, label: string, course?: NumberText, carName?: string) {
    super(position, label);
    this.course = toNumber(course) || 0;
    this.carName = carName || 'car-x.png';
    this.anchor.className = 'vehicle-popup-tip-anchor';
    this.content.className = 'vehicle-popup-bubble-content';
    this.content.classList.toggle('long', label.length > LONG_LABEL);
    this.picture.className = 'car-image';
    this.picture.alt = '';
    this.picture.draggable = false;
    this.picture.src = PICTURES + this.carName;
    this.turn(this.course);
    this.anchor.append(this.bubble, block('map-car-container', this.picture));
  }

  get name(): string {
    this.writeLabel();
    return this.content.textContent;
  }

  namePlace(): NamePlace | undefined {
    if (this.usualPlace) return this.usualPlace;
    const { offsetWidth: width, offsetHeight: height } = this.content;
    if (width) this.usualPlace = { x: 0, y: -ABOVE_PX - height / 2, width, height };
    return this.usualPlace;
  }

  moveName(to?: Px): void {
    const usual = this.usualPlace!;
    const { x, y } = to ?? usual;
    const place = `${x} ${y} ${!to}`;
    if (place === this.namedAt) return;
    this.namedAt = place;
    const { classList, style } = this.anchor;
    const isAside = y !== usual.y;
    classList.toggle('crowded', !to);
    classList.toggle('aside', isAside);
    this.bubble.style.translate = isAside ? `${x}px ${y - usual.y}px` : '';
    style.setProperty('--reach', `${Math.hypot(x, y)}px`);
    style.setProperty('--turn', `${Math.atan2(y, x)}rad`);
  }

  getPosition(): LatLng {
    return this.position;
  }

  /** `label` is markup. */
  setLabel(label: string): void {
    if (label === this.label) return;
    this.label = label;
    this.usualPlace = undefined;
    if (this.getMap()) this.writeLabel();
    this.content.classList.toggle('long', label.length > LONG_LABEL);
  }

  /** Without a course (or with 0) and without an image name the old ones stay. */
  setPosition(position: LatLng, course?: NumberText, carName?: string): void {
    if (!position?.lat?.()) {
      console.warn('inavlid position aborting !!', position);
      return;
    }
    this.position = position;
    const newCourse = toNumber(course) || this.course;
    if (newCourse !== this.course) this.turn(newCourse);
    if (carName && carName !== this.carName) this.changePicture(carName);
    this.draw();
  }

  /** The old one stays until the new one is there: without a network the vehicle would vanish. */
  private changePicture(carName: string): void {
    this.carName = carName;
    const next = new Image();
    next.onload = () => {
      if (this.carName === carName) this.picture.src = next.src;
    };
    next.onerror = () => {
      // The next position tries again.
      if (this.carName === carName) this.carName = '';
    };
    next.src = PICTURES + carName;
  }

  private turn(course: number): void {
    // From 350 to 10 degrees the picture would spin the long way round: there it jumps.
    const isLongWay = Math.abs(course - this.course) > 180;
    this.picture.style.transitionDuration = isLongWay ? '0s' : '';
    this.picture.style.transform = `rotate( ${course}deg )`;
    this.course = course;
  }
}

/** A vehicle's number at the end of its name: in parentheses, or behind a hyphen. */
const NUMBER = /\([^()]*\)\s*$|(?<= - )(?!.* - )[^()]+$/;

/** What stands around a name or a number that is missing. */
const GAP = /^\s*- |\s*(\(\s*\)| -)\s*$/g;

/** Markup for a vehicle's name; a number at its end stays in one piece. */
export const vehicleLabel = (name = '') =>
  escapeMarkup(name.replace(GAP, '') || 'Name Not Available').replace(NUMBER, '<small>$&</small>');
