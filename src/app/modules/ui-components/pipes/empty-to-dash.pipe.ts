import { Pipe, type PipeTransform } from '@angular/core';

/** Shows an empty cell as "----"; the number 0 counts as empty. */
export function emptyToDash<T>(value: T): T | '----' {
  return value || '----';
}

@Pipe({ name: 'emptyToDash' })
export class EmptyToDashPipe implements PipeTransform {
  transform = emptyToDash;
}
