import { Location } from '@angular/common';
import { Injectable, inject } from '@angular/core';
import { Subject } from 'rxjs';

import type { ToolbarLinkDTO } from '../../../entity';

/** The buttons that the screens add to the frame's toolbar. */
@Injectable({ providedIn: 'root' })
export class ToolbarUtil {
  private readonly location = inject(Location);

  private toolbarItems: ToolbarLinkDTO[] = [];
  /** The whole list after each change; nothing is replayed. */
  readonly toolbarItemsObserber = new Subject<ToolbarLinkDTO[]>();

  play(): void {
    this.toolbarItemsObserber.next(this.toolbarItems);
  }

  addItem(item: ToolbarLinkDTO): void {
    this.toolbarItems.push(item);
    this.play();
  }

  addItemAtFirstIndex(item: ToolbarLinkDTO): void {
    this.toolbarItems = [item, ...this.toolbarItems];
    this.play();
  }

  /** Removes the buttons that don't belong to the shown address. */
  clean(): void {
    const path = this.location.path();
    const kept = this.toolbarItems.filter((item) => belongsTo(path, item.for));
    this.toolbarItems.splice(0, Infinity, ...kept);
    this.play();
  }
}

function belongsTo(path: string, address = ''): boolean {
  const [prefix, ...rest] = address.split('*');
  return rest.length ? `/app/${path}`.startsWith(prefix) : address !== '' && address === path;
}
