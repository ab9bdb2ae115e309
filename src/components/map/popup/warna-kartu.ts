import { buatGaya } from '@/shared/ui/gaya';

/** Where the palette has no colour for it. */
const KHUSUS = {
  terang: {
    tepi: 'transparent',
    tautanTekan: '#0052A3',
    aksiTepi: '#BFD3EA',
    tutupTeks: '#6B7280',
    tutupLatar: 'rgba(241,245,249,0.92)',
  },
  gelap: {
    tepi: '#2a313b',
    tautanTekan: '#1f5bb8',
    aksiTepi: '#2f4f80',
    tutupTeks: '#a3adb8',
    tutupLatar: 'rgba(42,49,59,0.92)',
  },
} as const;

export const warnaKartu = buatGaya((palet) => ({
  latar: palet.permukaan,
  judul: palet.teks,
  sub: palet.sekunderLembut,
  label: palet.pudar,
  nilai: palet.sekunder,
  tautan: palet.aksenIsi,
  teksTautan: palet.aksen,
  detailTeks: palet.slate[900],
  detailTepi: palet.slate[300],
  tekanLatar: palet.slate[100],
  fotoLatar: palet.abu[100],
  ...KHUSUS[palet.skema],
}));
