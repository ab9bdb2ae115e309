import type { Palet } from '@/shared/ui/palet';
import { skalaKalender } from '@/shared/ui/token';

const SKALA_KALENDER_GELAP = ['#1b2129', '#0e4429', '#006d32', '#26a641', '#39d353'];

/** The heat map's colours, from no activity to most. */
export function skalaPanas({ gelap }: Palet): readonly string[] {
  return gelap ? SKALA_KALENDER_GELAP : skalaKalender;
}
