/** A record of figures, with those of `zeros` in the place of what the server left out. */
export function orZeros<Figures extends object>(
  zeros: Figures,
  figures: Partial<Figures> | null | undefined,
): Figures {
  const known = Object.entries(figures ?? {}).filter(([, figure]) => figure != null);
  return { ...zeros, ...Object.fromEntries(known) };
}
