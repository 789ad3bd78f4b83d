/*
 * Checks that a `text` function that throws on null yields '----' while the row before keeps its
 * value.
 */
import { cellOf } from './column';

it('costs a broken record its own cell alone', () => {
  vi.spyOn(console, 'error').mockReturnValue();
  const driver = { header: 'Driver', text: (row: { driver: string }) => row.driver.trim() };
  const rows = [{ driver: ' Asha ' }, { driver: null as never }];
  expect(rows.map((row) => cellOf(driver, row, 0))).toEqual(['Asha', '----']);
});
