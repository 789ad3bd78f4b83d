import { Pipe, type PipeTransform } from '@angular/core';

import { windowSlot } from '../../../utils';

/** Keeps links of an act-as window in that window: "/app/fence" becomes "/3/app/fence". */
@Pipe({ name: 'urlModifier', pure: false })
export class UrlModifierPipe implements PipeTransform {
  transform(path: string): string {
    const slot = windowSlot();
    return slot === null ? path : `/${slot}${path}`;
  }
}
