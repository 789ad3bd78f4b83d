import { afterNextRender } from '@angular/core';
import { from, map, tap } from 'rxjs';

import { environment } from '../../../environments/environment';
import { loadMaps } from '../../../platform/maps';
import { type Latest, latest } from '../ui-components/latest/latest';

/** For a component with a map: fetches the maps, then has the map built. The rest needn't wait. */
export function mapsLoading(build: () => void): Latest<void, true> {
  const loading = latest(() =>
    from(loadMaps(environment.maps)).pipe(
      map(() => true as const),
      tap(build),
    ),
  );
  afterNextRender(() => loading.ask());
  return loading;
}
