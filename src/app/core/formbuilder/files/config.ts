import { Injectable } from '@angular/core';

/** Where the form and master-data files lie, relative to the page. */
@Injectable({ providedIn: 'root' })
export class Config {
  readonly configBaseUrl = 'assets/stub/';
}
