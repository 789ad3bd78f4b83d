import { Location } from '@angular/common';
import { provideLocationMocks } from '@angular/common/testing';
import { TestBed } from '@angular/core/testing';

import { ToolbarUtil } from './toolbar-util';

it.each([
  { path: '/app/fence', kept: ['any', 'exact'] },
  { path: '/3/app/fence', kept: ['any'] },
  { path: '/app/vehicles', kept: ['any'] },
])('keeps $kept of the buttons at $path', ({ path, kept }) => {
  TestBed.configureTestingModule({ providers: provideLocationMocks() });
  const toolbar = TestBed.inject(ToolbarUtil);
  let shown: string[] = [];
  toolbar.toolbarItemsObserber.subscribe((items) => (shown = items.map(({ label }) => label)));
  toolbar.addItem({ label: 'exact', icon: '', for: '/app/fence' });
  toolbar.addItem({ label: 'prefix', icon: '', for: '/vehicles*' });
  toolbar.addItem({ label: 'homeless', icon: '' });
  toolbar.addItemAtFirstIndex({ label: 'any', icon: '', for: '/app/*' });
  expect(shown).toEqual(['any', 'exact', 'prefix', 'homeless']);

  TestBed.inject(Location).go(path);
  toolbar.clean();
  expect(shown).toEqual(kept);
});
