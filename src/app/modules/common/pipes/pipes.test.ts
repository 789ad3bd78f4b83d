import { SearchNamePipe, StateNamePipe, UrlModifierPipe } from '..';

it.each([
  ['#/3/app/vehicles', '/3/app/devices'],
  ['#/0/app/reports', '/0/app/devices'],
  ['#/app/dashboard', '/app/devices'],
  ['', '/app/devices'],
])('in a window at "%s" a link leads to %s', (hash, link) => {
  location.hash = hash;
  expect(new UrlModifierPipe().transform('/app/devices')).toBe(link);
});

it('makes titles of view keys, and finds users by first name', () => {
  expect(new StateNamePipe().transform('add-fence')).toBe('ADD FENCE');
  const users = [{ profile: { firstName: 'Asha' } }, { profile: { firstName: 'Ravi' } }, {}];
  expect(new SearchNamePipe().transform(users, 'SH')).toEqual([users[0]]);
  expect(new SearchNamePipe().transform(users, '')).toBe(users);
});
