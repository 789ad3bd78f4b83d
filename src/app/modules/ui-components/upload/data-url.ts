import { Observable } from 'rxjs';

/**
 * Reads a chosen file, to be sent as text: "data:image/png;base64,…". A type that the browser
 * doesn't know stays empty. Fails with a message for the user.
 */
export function dataUrlOf(file: File): Observable<string> {
  return new Observable((reading) => {
    const reader = new FileReader();
    reader.onload = () => {
      const [, content = ''] = String(reader.result).split(',');
      reading.next(`data:${file.type};base64,${content}`);
      reading.complete();
    };
    reader.onerror = () =>
      reading.error({ summary: 'Error', detail: 'The file could not be read' });
    reader.readAsDataURL(file);
    return () => reader.abort();
  });
}
