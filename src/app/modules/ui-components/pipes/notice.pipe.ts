import { Pipe, type PipeTransform } from '@angular/core';

/**
 * The tenant's notice, for `innerHTML`, which takes out whatever could run. Whichever window its
 * links open, the page there can't reach back into this one.
 */
@Pipe({ name: 'notice' })
export class NoticePipe implements PipeTransform {
  transform(html: string | undefined): string {
    const { body } = new DOMParser().parseFromString(html ?? '', 'text/html');
    for (const link of body.querySelectorAll('a, area')) link.setAttribute('rel', 'noopener');
    return body.innerHTML;
  }
}
