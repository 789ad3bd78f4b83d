import { Pipe, type PipeTransform } from '@angular/core';

import type { RouteRecord } from '../../../entity';
import type { Choice } from '../../ui-components';

/** Leaves out the routes that are mapped already. Ids come as numbers and as text. */
@Pipe({ name: 'filterRouteList' })
export class FilterRouteListPipe implements PipeTransform {
  transform(routeList: readonly Choice[] | undefined, mappedRouteList: readonly RouteRecord[]) {
    const mapped = new Set(mappedRouteList.map(({ routeId }) => Number(routeId)));
    return (routeList ?? []).filter(({ value }) => !mapped.has(parseInt(String(value), 10)));
  }
}
