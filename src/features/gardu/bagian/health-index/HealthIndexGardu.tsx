import { Fragment } from 'react';
import { StyleSheet, View } from 'react-native';

import { GarisDetail, KartuDetail, KisiData, SelData } from '@/components/detail/KartuDetail';
import { normalizeError } from '@/shared/api/client';
import { galatKueri } from '@/shared/api/galat-kueri';
import { cobaLagi } from '@/shared/ui/coba-lagi';
import { KeadaanMemuat } from '@/shared/ui/Keadaan';
import { KotakPesan } from '@/shared/ui/KotakPesan';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { fontSize, radius, spacing } from '@/shared/ui/token';
import { Tombol } from '@/shared/ui/Tombol';
import { gabungTeks } from '@/shared/util/teks';

import {
  bobotEfektif,
  catatanPembatas,
  dalamSkala,
  kunciSaringHi,
  LABEL_KATEGORI_HI,
  tanggalHi,
  yangDinilai,
} from '../../aturan/health-index';
import { useHealthIndexGardu } from '../../data/kueri';
import type { HasilHi, KomponenHi, SumberHi } from '../../rekaman-health-index';
import { Batang } from '../Batang';
import { CaraMenghitung } from './CaraMenghitung';
import { KotakHi, WARNA_HI } from './KotakHi';

/** A substation's score from 0 to 100, what it is made of, and how it comes about. */
export function HealthIndexGardu({ asetId }: { asetId: string }) {
  const kueri = useHealthIndexGardu(asetId);
  const { data, refetch } = kueri;
  if (!data) {
    const galat = galatKueri(kueri);
    if (!galat) return <KeadaanMemuat pesan="Memuat Health Index..." />;
    return (
      <KotakPesan nada="bahaya" judul="Gagal memuat Health Index" pesan={normalizeError(galat).message}>
        <Tombol rupa="polos" ukuran="kecil" label="Coba lagi" onPress={() => cobaLagi(refetch)} style={gaya.cobaLagi} />
      </KotakPesan>
    );
  }
  return <IsiHealthIndex data={data} />;
}

export function IsiHealthIndex({ data }: { data: HasilHi }) {
  return (
    <>
      {data.skor === null ? (
        <KartuDetail judul="Health Index">
          <Text variant="isi" warna="sekunder">
            {`Health Index belum bisa dihitung. Dibutuhkan pengukuran Siang/Malam yang sudah disetujui dalam 6 bulan terakhir (sejak ${tanggalHi(data.sejak)}). Temuan terbuka saja belum cukup untuk sebuah indeks.`}
          </Text>
        </KartuDetail>
      ) : (
        <Hasil d={data} skor={data.skor} />
      )}
      <CaraMenghitung bobot={data.bobot} sejak={data.sejak} />
    </>
  );
}

const teksSumber = (sumber: SumberHi | null) =>
  sumber ? gabungTeks(' · ', [sumber.idLaporan, sumber.tanggal && tanggalHi(sumber.tanggal)]) : '—';

function Hasil({ d, skor }: { d: HasilHi; skor: number }) {
  const { komponen, keterangan, siang, malam } = d;
  return (
    <>
      <KepalaSkor d={d} skor={skor} />
      <KartuDetail judul="Komponen" keterangan={`${yangDinilai(komponen).length} dari ${komponen.length} dinilai`}>
        {komponen.map((k, urutan) => (
          <Fragment key={urutan}>
            {urutan > 0 && <GarisDetail />}
            <BarisKomponen k={k} efektif={bobotEfektif(k, komponen)} />
          </Fragment>
        ))}
      </KartuDetail>
      {keterangan.length > 0 && (
        <KartuDetail judul="Keterangan">
          {keterangan.map((teks, urutan) => (
            <Text key={urutan} variant="isi" warna="pendingTeks">
              {teks}
            </Text>
          ))}
          <Text variant="keterangan">Hanya keterangan — tidak ikut menghitung skor.</Text>
        </KartuDetail>
      )}
      <KartuDetail judul="Sumber pengukuran">
        <KisiData>
          <SelData label="Siang" nilai={teksSumber(siang)} penuh />
          <SelData label="Malam" nilai={teksSumber(malam)} penuh />
        </KisiData>
      </KartuDetail>
    </>
  );
}

/** The categories along the scale, each with its share of it. */
const PITA = [
  ['KRITIS', 40],
  ['BURUK', 20],
  ['CUKUP', 20],
  ['BAIK', 20],
] as const;

function KepalaSkor({ d, skor }: { d: HasilHi; skor: number }) {
  const palet = useWarna();
  const kategori = kunciSaringHi(d.kategori);
  const pembatas = catatanPembatas(d.komponen);
  return (
    <KartuDetail>
      <View accessible style={gaya.kepala}>
        <Text warna={WARNA_HI[kategori].teks} style={gaya.skor}>
          {skor}
        </Text>
        <View style={gaya.penuh}>
          <View style={gaya.baris}>
            <KotakHi kategori={kategori} />
            <Text variant="subjudul">
              {LABEL_KATEGORI_HI[kategori]}
              <Text variant="keterangan" style={gaya.biasa}>
                {' dari 100'}
              </Text>
            </Text>
          </View>
          <Text variant="keterangan">{`data ${d.kelengkapan ?? '—'} % · sejak ${tanggalHi(d.sejak)}`}</Text>
        </View>
      </View>
      <View aria-hidden>
        <View style={[gaya.skala, { backgroundColor: palet.garisHalus }]}>
          {PITA.map(([kunci, flex]) => (
            <View key={kunci} style={{ flex, opacity: 0.25, backgroundColor: palet[WARNA_HI[kunci].isi] }} />
          ))}
        </View>
        <View style={[gaya.penanda, { left: `${dalamSkala(skor)}%`, backgroundColor: palet.teks }]} />
      </View>
      {pembatas && (
        <Text variant="keterangan" warna="sekunder">
          {pembatas}
        </Text>
      )}
    </KartuDetail>
  );
}

function BarisKomponen({ k, efektif }: { k: KomponenHi; efektif: number | null }) {
  const palet = useWarna();
  const kategori = kunciSaringHi(k.kategori);
  const dinilai = typeof k.skor === 'number';
  return (
    <View accessible style={gaya.komponen}>
      <View style={gaya.baris}>
        <Text variant="label" numberOfLines={2} style={[gaya.penuh, gaya.tebal]}>
          {k.label}
          <Text variant="keterangan" style={gaya.biasa}>
            {` · bobot ${k.bobot} %${efektif === null ? '' : ` (efektif ${efektif} %)`}`}
          </Text>
        </Text>
        {dinilai ? (
          <Text variant="keterangan">
            <Text variant="subjudul" warna={WARNA_HI[kategori].teks}>
              {k.skor}
            </Text>
            {` ${LABEL_KATEGORI_HI[kategori]}`}
          </Text>
        ) : (
          <Text variant="keterangan">{k.berlaku ? 'tidak dinilai' : 'tidak berlaku'}</Text>
        )}
      </View>
      <Batang persen={dalamSkala(k.skor ?? 0)} warna={palet[WARNA_HI[kategori].isi]} />
      <View style={gaya.baris}>
        <Text variant="keterangan" warna={dinilai ? 'sekunder' : 'redup'} style={gaya.penuh}>
          {k.rincian}
        </Text>
        {k.tanggal ? <Text variant="keterangan">{tanggalHi(k.tanggal)}</Text> : null}
      </View>
    </View>
  );
}

const gaya = StyleSheet.create({
  cobaLagi: { alignSelf: 'flex-start', paddingHorizontal: 0 },
  kepala: { flexDirection: 'row', alignItems: 'center', gap: spacing.lg },
  skor: { fontSize: fontSize.score, lineHeight: 46, fontWeight: '800', fontVariant: ['tabular-nums'] },
  penuh: { flex: 1 },
  baris: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  biasa: { fontWeight: '400' },
  tebal: { fontWeight: '700' },
  skala: { height: 8, flexDirection: 'row', overflow: 'hidden', borderRadius: radius.full },
  penanda: { position: 'absolute', top: -3, bottom: -3, width: 3, marginLeft: -1.5, borderRadius: radius.full },
  komponen: { gap: spacing.sm },
});
