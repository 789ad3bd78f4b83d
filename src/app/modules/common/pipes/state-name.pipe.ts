import { Pipe, type PipeTransform } from '@angular/core';

/** A view key as a title: "add-fence" becomes "ADD FENCE". */
@Pipe({ name: 'stateName' })
export class StateNamePipe implements PipeTransform {
  transform(key: string | null | undefined): string {
    return (key ?? '').replaceAll('-', ' ').toUpperCase();
  }
}
