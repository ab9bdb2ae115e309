import { StyleSheet, View } from 'react-native';

import { BatangTumpuk } from '@/components/dasbor/BatangTumpuk';
import { KartuDetail, KisiData, SelData } from '@/components/detail/KartuDetail';
import { formatPanjang } from '@/features/aset-jtm/format';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';
import { fmtAngka } from '@/shared/util/angka';

import { jumlahZona } from '../../aturan';
import { persenKomposisi, type ItemKomposisi, type RingkasanJaringan } from '../../jaringan';
import type { PenyulangAset } from '../../susunan';

export function RingkasanJaringanKartu({ p, jaringan }: { p: PenyulangAset; jaringan: RingkasanJaringan }) {
  const { kedalaman, tanpaKoordinat, pangkal, terjauh, jalur, status, konduktor } = jaringan;
  const terpetakan = p.terpetakan > 0;
  return (
    <KartuDetail judul="Ringkasan jaringan">
      <KisiData>
        <SelData label="Zona" nilai={fmtAngka(jumlahZona(p))} />
        <SelData label="Segmen" nilai={`${fmtAngka(p.jumlahSegmen)} · ${p.terpetakan} dipetakan`} />
        {terpetakan && (
          <>
            <SelData label="Cabang terdalam" nilai={`${kedalaman} tingkat`} />
            <SelData
              label="Tiang tanpa koordinat"
              nilai={tanpaKoordinat > 0 ? fmtAngka(tanpaKoordinat) : 'Tidak ada'}
            />
            <SelData label="Saluran pangkal" nilai={pangkal.join(', ') || '—'} penuh />
            <SelData label="Ujung terjauh" nilai={terjauh?.segmen} penuh />
          </>
        )}
      </KisiData>
      {terpetakan ? (
        <>
          <Komposisi judul="Jenis jalur" kanan={formatPanjang(p.panjangMeter)} items={jalur} />
          <Komposisi judul="Status operasi" items={status} />
          <Komposisi judul="Konduktor" kanan={`${konduktor.length} jenis`} items={konduktor} />
        </>
      ) : (
        <Text variant="keterangan">Belum ada segmen yang dipetakan di Aset JTM.</Text>
      )}
    </KartuDetail>
  );
}

/** How the network's length splits: a bar, and under it each part in words. */
function Komposisi({ judul, kanan, items }: { judul: string; kanan?: string; items: readonly ItemKomposisi[] }) {
  const palet = useWarna();
  if (items.length === 0) return null;
  const total = items.reduce((jumlah, { meter }) => jumlah + meter, 0);
  const bagian = items.map(({ key, meter, nada, warna = palet.netral }) => ({
    key,
    nilai: meter,
    warna: nada ? palet[nada] : warna,
  }));
  return (
    <View style={gaya.komposisi}>
      <View style={gaya.baris}>
        <Text variant="label" warna="sekunder" style={gaya.penuh}>
          {judul}
        </Text>
        <Text variant="keterangan" style={gaya.angka}>
          {kanan}
        </Text>
      </View>
      <BatangTumpuk bagian={bagian} tinggi={6} />
      {bagian.map(({ key, nilai, warna }) => (
        <View key={key} style={gaya.baris}>
          <View style={[gaya.kotak, { backgroundColor: warna }]} />
          <Text variant="keterangan" warna="sekunder" numberOfLines={1} style={gaya.penuh}>
            {key}
          </Text>
          <Text variant="keterangan" style={gaya.angka}>
            {formatPanjang(nilai)}
          </Text>
          <Text variant="keterangan" style={[gaya.angka, gaya.persen]}>
            {persenKomposisi(nilai, total)}
          </Text>
        </View>
      ))}
    </View>
  );
}

const gaya = StyleSheet.create({
  komposisi: { gap: spacing.sm },
  baris: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  penuh: { flex: 1 },
  kotak: { width: 7, height: 7, borderRadius: 2 },
  angka: { fontVariant: ['tabular-nums'] },
  persen: { width: 40, textAlign: 'right' },
});
