import { DefaultUrlSerializer, type UrlTree } from '@angular/router';

/** Reads cut or mistyped addresses too: where a "%" begins no character, it stands for itself. */
export class LenientUrlSerializer extends DefaultUrlSerializer {
  override parse(url: string): UrlTree {
    return super.parse(url.split('/').map(decodable).join('/'));
  }
}

function decodable(segment: string): string {
  try {
    // Minifiers drop a call whose result nobody uses.
    return decodeURIComponent(segment) && segment;
  } catch {
    return segment.replaceAll('%', '%25');
  }
}
