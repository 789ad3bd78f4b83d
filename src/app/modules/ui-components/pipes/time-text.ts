import { formatDate } from '@angular/common';

import type { NumberText } from '../../../entity';

/** A time in a format of Angular's date pipe; nothing where there is none, or none that can be read. */
export function timeText(time: NumberText | null | undefined, format: string): string {
  const ms = Number(time);
  return ms && Math.abs(ms) <= 8.64e15 ? formatDate(ms, format, 'en-US') : '';
}
