/*
 * Only a plus sign and one to four digits right before the first hyphen count as a country code.
 */
import { splitPhone } from './phone-number';

it.each([
  ['+91-9810012345', '+91', '9810012345'],
  ['+91-987-654-3210', '+91', '9876543210'],
  ['98-10012345', '', '9810012345'],
  ['+91234-98', '', '9123498'],
  ['+919810012345', '', '919810012345'],
  ['', '', ''],
  [null, '', ''],
])('splits %j', (stored, code, digits) => expect(splitPhone(stored)).toEqual({ code, digits }));
