import { Pipe, type PipeTransform } from '@angular/core';

interface Named {
  profile?: { firstName?: string };
}

/** The users whose first name contains the text. */
@Pipe({ name: 'searchName' })
export class SearchNamePipe implements PipeTransform {
  transform<T extends Named>(users: T[] | null | undefined, text: string | null | undefined): T[] {
    if (!users || !text) return users ?? [];
    return users.filter(({ profile }) =>
      profile?.firstName?.toLowerCase().includes(text.toLowerCase()),
    );
  }
}
