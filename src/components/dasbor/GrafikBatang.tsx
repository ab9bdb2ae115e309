import { useMemo } from 'react';
import { StyleSheet, View } from 'react-native';

import { susunBatangKategori, type BatangKategori, type OpsiBatangKategori } from '@/shared/dashboard/batang-kategori';
import { jumlahkan, puncak } from '@/shared/dashboard/deret-waktu';
import { buatGaya } from '@/shared/ui/gaya';
import { GulirSamping } from '@/shared/ui/GulirSamping';
import { perkiraanLebar, useSkalaHuruf } from '@/shared/ui/huruf';
import { warnaTransparan } from '@/shared/ui/kontras';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';
import { fmtBulat } from '@/shared/util/angka';

import { AJAKAN_SARING, JudulBagian, KartuDasbor, TajukGrafik } from './KartuDashboard';
import { useLebar } from './use-lebar';

interface Props extends OpsiBatangKategori {
  judul: string;
  data: readonly BatangKategori[];
  satuan: string;
  format?: (nilai: number) => string;
  onPilih?: (kunci: string) => void;
  /** What the filled and the unfilled part of a bar stand for. */
  legendaIsi?: readonly [terisi: string, belum: string];
}

const LEBAR_KOLOM_MIN = 46;
const LEBAR_NAMA_MAKS = 120;
const JARAK_NAMA = 6;
const HURUF_NAMA = 10;
const TINGGI_BATANG = 96;

/** The room that a name needs on two lines without breaking a word. One that is very long is cut short. */
function lebarNama(nama: string): number {
  const kata = nama.split(' ');
  const lebar = (baris: readonly string[]) => {
    const teks = baris.join(' ');
    // Capitals are a little wider than estimated.
    return perkiraanLebar(teks, HURUF_NAMA) + 0.5 * (teks.match(/[A-Z]/g)?.length ?? 0);
  };
  const pilihan = kata.map((_, awal) => Math.max(lebar(kata.slice(0, awal)), lebar(kata.slice(awal))));
  return Math.min(LEBAR_NAMA_MAKS, ...pilihan);
}

/** A bar for each of the largest categories. It scrolls sideways when they don't fit. */
export function GrafikBatang(props: Props) {
  const { judul, data, satuan, format = fmtBulat, urut, batas, aktif, onPilih, legendaIsi } = props;
  const gaya = gayaGrafik(useWarna());
  const { lebar, onLayout } = useLebar();
  const skala = useSkalaHuruf();
  const { batang, sisa } = useMemo(() => susunBatangKategori(data, { urut, batas, aktif }), [data, urut, batas, aktif]);
  const tertinggi = puncak(batang);
  if (!tertinggi) return null;

  const dipilih = batang.filter(({ kunci }) => aktif?.includes(kunci));
  const tulis = (bagian: readonly BatangKategori[]) => `${format(jumlahkan(bagian))} ${satuan}`;
  const nama = ({ label, kunci }: BatangKategori) => label ?? kunci;
  const lebarNamaTerlebar = Math.max(...batang.map((satu) => lebarNama(nama(satu)))) * skala + JARAK_NAMA;
  const lebarKolom = Math.max(LEBAR_KOLOM_MIN, lebarNamaTerlebar, lebar / batang.length);

  function tajuk(): string {
    const [pertama] = dipilih;
    if (!pertama) return tulis(data.filter(({ nilai }) => nilai > 0)) + (onPilih ? AJAKAN_SARING : '');
    return `${dipilih.length === 1 ? nama(pertama) : `${dipilih.length} dipilih`}: ${tulis(dipilih)}`;
  }

  return (
    <KartuDasbor style={gaya.kartu}>
      <View style={gaya.kepala}>
        <View style={gaya.penuh}>
          <JudulBagian style={gaya.judul}>{judul.toUpperCase()}</JudulBagian>
          <TajukGrafik memilih={dipilih.length > 0}>{tajuk()}</TajukGrafik>
        </View>
        {sisa > 0 && (
          <Text warna="redup" style={gaya.sisa}>
            {batang.length} teratas · +{sisa} lain
          </Text>
        )}
      </View>
      <GulirSamping onLayout={onLayout}>
        {batang.map((satu) => {
          const terpilih = dipilih.includes(satu);
          const kolom = { 'aria-label': `${nama(satu)}: ${tulis([satu])}`, style: { width: lebarKolom } };
          const isi = (
            <>
              <View style={gaya.plot}>
                <Text numberOfLines={1} style={[gaya.nilai, terpilih && gaya.nilaiTerpilih]}>
                  {format(satu.nilai)}
                </Text>
                <Batang
                  lebar={Math.min(28, 0.6 * lebarKolom)}
                  tinggi={Math.max(2, (satu.nilai / tertinggi.nilai) * TINGGI_BATANG)}
                  terisi={(satu.isi ?? satu.nilai) / satu.nilai}
                  pudar={!terpilih && !!aktif?.length}
                />
              </View>
              <Text numberOfLines={2} style={[gaya.nama, terpilih && gaya.namaTerpilih]}>
                {nama(satu)}
              </Text>
            </>
          );
          return onPilih ? (
            <Sentuh
              key={satu.kunci}
              {...kolom}
              aria-selected={terpilih}
              hitSlop={0}
              onPress={() => onPilih(satu.kunci)}
            >
              {isi}
            </Sentuh>
          ) : (
            <View key={satu.kunci} {...kolom} accessible>
              {isi}
            </View>
          );
        })}
      </GulirSamping>
      {legendaIsi && (
        <View style={gaya.legenda}>
          {legendaIsi.map((teks, index) => (
            <View key={teks} style={gaya.butirLegenda}>
              <View style={[gaya.contoh, index === 0 ? gaya.terisi : gaya.belum]} />
              <Text warna="redup" style={gaya.teksLegenda}>
                {teks}
              </Text>
            </View>
          ))}
        </View>
      )}
    </KartuDasbor>
  );
}

/** `terisi` is the filled share of the bar. */
function Batang({ lebar, tinggi, terisi, pudar }: { lebar: number; tinggi: number; terisi: number; pudar: boolean }) {
  const gaya = gayaGrafik(useWarna());
  return (
    <View style={[gaya.batang, gaya.belum, { width: lebar, height: tinggi, opacity: pudar ? 0.3 : 1 }]}>
      <View style={[gaya.terisi, { height: Math.min(1, Math.max(0, terisi)) * tinggi }]} />
    </View>
  );
}

const gayaGrafik = buatGaya((palet) =>
  StyleSheet.create({
    penuh: { flex: 1 },
    kartu: { gap: spacing.sm },
    kepala: { flexDirection: 'row', gap: spacing.md },
    judul: { color: palet.sekunderLembut },
    sisa: { fontSize: 11, lineHeight: 17 },
    plot: {
      // With room for an enlarged figure on the highest bar.
      height: TINGGI_BATANG + 18,
      alignItems: 'center',
      justifyContent: 'flex-end',
      borderBottomWidth: 1,
      borderBottomColor: palet.garis,
    },
    nilai: {
      fontSize: 10,
      lineHeight: 13,
      fontWeight: '600',
      fontVariant: ['tabular-nums'],
      color: palet.sekunderLembut,
    },
    nilaiTerpilih: { fontWeight: '800', color: palet.aksen },
    batang: { justifyContent: 'flex-end', borderTopLeftRadius: 3, borderTopRightRadius: 3, overflow: 'hidden' },
    terisi: { backgroundColor: palet.aksenIsi },
    belum: { backgroundColor: warnaTransparan(palet.aksenIsi, 0.28) },
    nama: {
      marginTop: 3,
      paddingHorizontal: 3,
      fontSize: HURUF_NAMA,
      lineHeight: 12,
      fontWeight: '500',
      textAlign: 'center',
      color: palet.redup,
    },
    namaTerpilih: { fontWeight: '700', color: palet.aksen },
    legenda: { flexDirection: 'row', gap: spacing.lg },
    butirLegenda: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
    contoh: { width: 8, height: 8, borderRadius: 2 },
    teksLegenda: { fontSize: 10.5, fontWeight: '500' },
  }),
);
