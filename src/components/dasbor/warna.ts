import type { Palet } from '@/shared/ui/palet';

const SKALA_KALENDER = ['#EBEDF0', '#9BE9A8', '#40C463', '#30A14E', '#216E39'];
const SKALA_KALENDER_GELAP = ['#1b2129', '#0e4429', '#006d32', '#26a641', '#39d353'];

/** The heat map's colours, from no activity to most. */
export function skalaPanas({ gelap }: Palet): readonly string[] {
  return gelap ? SKALA_KALENDER_GELAP : SKALA_KALENDER;
}
