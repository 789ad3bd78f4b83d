/** The words for the keys that a device's record holds. */
export type KeyTable = Readonly<Record<string, string>>;

export const DEVICE_TYPES: KeyTable = {
  mobile: 'Mobile',
  device: 'Device',
  bus: 'Bus',
  truck: 'Truck',
};

/** Those that a form offers. */
export const PROTOCOLS: KeyTable = {
  gt06: 'GT 06',
  teltonika: 'Teltonika',
  dunmerevts: 'Dunmere VTS',
};

export const ALL_PROTOCOLS: KeyTable = { ...PROTOCOLS, meitrack: 'MeiTrac' };

export const SIM_VENDORS: KeyTable = {
  airtel: 'Airtel',
  vodafone: 'Vodafone',
  idea: 'Idea',
  tamberly: 'Tamberly',
  tamberlyorvu: 'Tamberly Orvu',
  telenor: 'Telenor',
  tatadocomo: 'TATA DoCoMo',
  mtnl: 'MTNL',
  bsnl: 'BSNL',
  mts: 'MTS',
};

export const PARTNERS: KeyTable = { redBus: 'RedBus', vibgyor: 'Vibgyor' };

/** A key without a word shows as it is. */
export function wordFor(table: KeyTable, key = ''): string {
  return Object.hasOwn(table, key) ? table[key] : key;
}

/**
 * The partner to whom a device's positions are pushed, by the mark that his key leaves in the
 * record's extra data. Throws where that is no object's text.
 */
export function partnerIn(metaData: string | null | undefined): string {
  const extra = metaData ? JSON.parse(metaData) : {};
  if (extra === null) throw new Error('No extra data');
  return Object.hasOwn(extra, 'url') ? 'vibgyor' : Object.hasOwn(extra, 'RedBus') ? 'redBus' : '';
}
