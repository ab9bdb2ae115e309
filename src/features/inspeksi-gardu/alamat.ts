import { router, type Href } from 'expo-router';

import type { Tier } from './rekaman';

const teksTier = (tier: Tier) => String(tier) as '1' | '2';

export const alamatDaftarInspeksi = (tier: Tier): Href => ({
  pathname: '/inspeksi-gardu-laporan',
  params: { tier: teksTier(tier) },
});

export const alamatCatat = (tier: Tier): Href => ({
  pathname: '/inspeksi-gardu-laporan/catat',
  params: { tier: teksTier(tier) },
});

export const bukaInspeksi = (id: string): void =>
  router.push({ pathname: '/inspeksi-gardu-laporan/[id]', params: { id } });

export const bukaKoreksi = (id: string, tier: Tier): void =>
  router.push({ pathname: '/inspeksi-gardu-laporan/catat', params: { koreksi: id, tier: teksTier(tier) } });
