/** A record of figures, with those of `zeros` in the place of what is missing or can't be one. */
export function orZeros<Figures extends object>(
  zeros: Figures,
  figures: Partial<Figures> | null | undefined,
): Figures {
  const known = Object.entries(figures ?? {}).filter(([, figure]) =>
    ['number', 'string'].includes(typeof figure),
  );
  return { ...zeros, ...Object.fromEntries(known) };
}
