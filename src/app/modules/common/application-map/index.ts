// A door of its own: the start page uses the rest of this folder's parent, but no maps.
export { ApplicationMapComponent } from './application-map.component';
