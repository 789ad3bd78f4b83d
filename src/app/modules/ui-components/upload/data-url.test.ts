/*
 * Checks both outcomes of `dataUrlOf()`: the text made of type and content, and the error object
 * for a failed reading.
 */
import { firstValueFrom } from 'rxjs';

import { dataUrlOf } from './data-url';

it('reads a file with the type that the browser gives it, or says that it could not', async () => {
  const read = (type: string) => firstValueFrom(dataUrlOf(new File(['Hi,'], 'a', { type })));
  // The comma in the file can't cut the content short, as base64 has none.
  expect(await read('image/png')).toBe('data:image/png;base64,SGks');
  expect(await read('')).toBe('data:;base64,SGks');

  vi.spyOn(FileReader.prototype, 'readAsDataURL').mockImplementation(function (this: FileReader) {
    this.dispatchEvent(new ProgressEvent('error'));
  });
  await expect(read('')).rejects.toMatchObject({ detail: 'The file could not be read' });
});
