/**
 * "SUPER OVERLOAD" as "Super Overload". Hyphens, dots and the like begin a new word too ("Nur-Aini", "S.T."), but an
 * e-mail address counts as one.
 */
export function toProperCase(teks: string | null | undefined): string {
  return (teks ?? '')
    .trim()
    .toLowerCase()
    .replace(/\S+@\S+|[^\s\-.,/()]+/g, (kata) => kata.charAt(0).toUpperCase() + kata.slice(1));
}
