/*
 * Renders the board with a map of two routes and reads the result from the DOM: headings, stop
 * labels and a tooltip. The buttons are then pressed, with a spy in the resolver's place to show
 * what is handed over. At the end the same fixture gets another map, so the board has to redraw.
 */
import { TestBed } from '@angular/core/testing';

import { press } from '../../../../testing';
import type { Id } from '../../../entity';
import { StateDataResolverService } from '../../../utils/view-state';
import { type RouteArrivals, StepsComponent } from './steps.component';

it('shows each route with its stops, and opens what the route hands over', async () => {
  const gotoState = vi.fn();
  TestBed.configureTestingModule({
    providers: [{ provide: StateDataResolverService, useValue: { gotoState } }],
  });
  const stop = (status: string, title = '') => ({ routeName: 'Lake road', status, title });
  const vehicle = { vehicleId: 7 };
  // A map keeps its order of insertion, so route 9 comes before route 4. Route 4 has no stop to
  // take a name from, and its heading is the id.
  const routes = new Map<Id, RouteArrivals>([
    [
      9,
      {
        data: [stop('before', '<b>Address:</b>Depot'), stop('warning'), stop('after'), stop('?')],
        stateData: { key: 'vehicles', data: vehicle },
      },
    ],
    [4, { data: [] }],
  ]);

  const fixture = TestBed.createComponent(StepsComponent);
  fixture.componentRef.setInput('resultList', routes);
  await fixture.whenStable();
  const board: HTMLElement = fixture.nativeElement;

  expect([...board.querySelectorAll('h2')].map((title) => title.textContent)).toEqual([
    'Lake road',
    '4',
  ]);
  const stops = [...board.querySelectorAll('.stop')];
  expect(stops.map((circle) => circle.getAttribute('aria-label'))).toEqual([
    'Early',
    'On time',
    'Late',
    'No arrival',
  ]);

  stops[0].dispatchEvent(new Event('focusin'));
  await fixture.whenStable();
  // Finding a real b element shows that the title is rendered as markup.
  expect(document.querySelector('.tooltip b')?.nextSibling?.textContent).toBe('Depot');

  await press(fixture, 'Follow the vehicle of route 4');
  // Route 4 has no stateData, so its button does nothing.
  expect(gotoState).not.toHaveBeenCalled();
  await press(fixture, 'Follow the vehicle of route 9');
  expect(gotoState).toHaveBeenCalledWith('vehicles', vehicle);

  // A later answer may know other routes.
  fixture.componentRef.setInput('resultList', new Map([[5, { data: [stop('after')] }]]));
  await fixture.whenStable();
  expect(board.querySelector('section')?.textContent).toMatch(/Lake road\s*5/);
});
