import { Injectable } from '@angular/core';
import { Subject } from 'rxjs';

/** News of commands that may have been carried out though no answer came. */
@Injectable({ providedIn: 'root' })
export class Doubts extends Subject<'changed'> {}
