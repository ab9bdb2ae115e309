import { StyleSheet } from 'react-native';

import { buatGaya } from '@/shared/ui/gaya';
import { radius, spacing } from '@/shared/ui/token';

import { warnaPermukaanFokus } from '../warna';

export const SISI_FOTO_BARIS = 44;
const SUDUT_KELOMPOK = 14;

/** What the rows of the queue and those of today's recap have in common: rows that follow each other form one card. */
export const gayaFokus = buatGaya((palet) =>
  StyleSheet.create({
    kelompok: {
      borderLeftWidth: StyleSheet.hairlineWidth,
      borderRightWidth: StyleSheet.hairlineWidth,
      borderTopWidth: 0,
      borderBottomWidth: 0,
      borderColor: palet.garis,
      backgroundColor: palet.permukaan,
      overflow: 'hidden',
    },
    kelompokAwal: {
      borderTopWidth: StyleSheet.hairlineWidth,
      borderTopLeftRadius: SUDUT_KELOMPOK,
      borderTopRightRadius: SUDUT_KELOMPOK,
    },
    kelompokAkhir: {
      borderBottomWidth: StyleSheet.hairlineWidth,
      borderBottomLeftRadius: SUDUT_KELOMPOK,
      borderBottomRightRadius: SUDUT_KELOMPOK,
    },
    barisDisorot: { backgroundColor: warnaPermukaanFokus(palet).disorot },
    barisRedup: { opacity: 0.6 },
    baris: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: spacing.lg,
      minHeight: 64,
      paddingHorizontal: spacing.lg,
      paddingVertical: spacing.md + 2,
    },
    /** On the narrowest phones, so that two pieces of work can be told apart. */
    barisRapat: { gap: spacing.md, paddingHorizontal: spacing.md },
    teksBaris: { flex: 1, gap: 1 },
    fotoBaris: { width: SISI_FOTO_BARIS, height: SISI_FOTO_BARIS, borderRadius: radius.md + 2 },
    tanpaFoto: {
      width: SISI_FOTO_BARIS,
      height: SISI_FOTO_BARIS,
      alignItems: 'center',
      justifyContent: 'center',
      borderRadius: radius.md + 2,
      backgroundColor: palet.slate[100],
    },
    pemisah: {
      height: StyleSheet.hairlineWidth,
      marginLeft: spacing.lg + SISI_FOTO_BARIS + spacing.lg,
      backgroundColor: palet.garis,
    },
    barisKeadaan: { flexDirection: 'row', alignItems: 'center', gap: 5 },
    statusTitik: { width: 7, height: 7, borderRadius: 3.5 },
    tebal: { fontWeight: '600' },
    /** Shrinks before what stands beside it. */
    menyusut: { flexShrink: 1 },
    angka: { fontVariant: ['tabular-nums'] },
  }),
);
