import { router } from 'expo-router';
import { StyleSheet, View } from 'react-native';

import { GarisDetail, KartuDetail } from '@/components/detail/KartuDetail';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';
import { fmtAngka } from '@/shared/util/angka';

import { TANPA_ANGKA, titel } from '../../aturan/angka';
import { kalimatTemuan, labelKlasifikasi, umurTemuan, type IsiTemuan } from '../../aturan/inspeksi';
import { labelStatusTemuan } from '../../aturan/temuan';
import type { TemuanRingkas } from '../../rekaman';
import { WARNA_BATANG } from '../../warna';
import { BarisTautan, Kosong } from '../Baris';
import { BarisBatang, DeretBatang } from '../Batang';
import { Pengantar } from '../Pengantar';

const MAKS_TERLAMA = 6;
const MAKS_KELOMPOK = 8;
const MAKS_TERBUKA = 30;

interface BagianTemuanProps {
  isi: IsiTemuan;
  tahun: string;
  sekarang: number;
}

const bukaTemuan = (id: string) => router.navigate({ pathname: '/temuan/[id]', params: { id } });

/** What became of the findings that an inspector has reported this year. */
export function BagianTemuan({ isi, tahun, sekarang }: BagianTemuanProps) {
  const { perKlasifikasi, perPenyulang } = isi;
  const { total } = isi.nasib;
  return (
    <>
      <Pengantar
        judul="Laporan temuan saya"
        periode={`tahun ${tahun}`}
        kalimat={kalimatTemuan(isi, { tahun, sekarang })}
      />
      {total > 0 && <KartuNasib isi={isi} sekarang={sekarang} />}
      {perKlasifikasi.length > 0 && (
        <KartuDetail judul="Per klasifikasi">
          <DeretBatang kelompok={perKlasifikasi.slice(0, MAKS_KELOMPOK)} total={total} />
        </KartuDetail>
      )}
      {perPenyulang.length > 0 && (
        <KartuDetail judul="Per penyulang">
          <DeretBatang kelompok={perPenyulang.slice(0, MAKS_KELOMPOK)} total={total} warna={WARNA_BATANG.kuning} />
        </KartuDetail>
      )}
      {total > 0 && <KartuTerbuka terbuka={isi.terbuka} sekarang={sekarang} />}
    </>
  );
}

function KartuNasib({ isi: { nasib, belum }, sekarang }: Pick<BagianTemuanProps, 'isi' | 'sekarang'>) {
  const { pudar } = useWarna();
  const { total, ditugaskan, selesai } = nasib;
  return (
    <KartuDetail judul="Nasib temuan saya" keterangan="setelah dilaporkan">
      <BarisBatang label="Saya laporkan" nilai={total} maks={total} warna={pudar} />
      <BarisBatang label="Ditugaskan TL" nilai={ditugaskan + selesai} maks={total} />
      <BarisBatang label="Selesai" nilai={selesai} maks={total} warna={WARNA_BATANG.selesai} />
      {belum.length > 0 && (
        <View>
          <GarisDetail />
          <Text variant="label" role="heading" style={gaya.judul}>
            Paling lama belum ditindaklanjuti
          </Text>
          {belum.slice(0, MAKS_TERLAMA).map((temuan) => (
            <Sentuh key={temuan.id} onPress={() => bukaTemuan(temuan.id)} style={gaya.baris}>
              <Text variant="keterangan" warna="sekunder" numberOfLines={1} style={gaya.tempat}>
                {`${temuan.idLaporan} · ${titel(temuan.penyulang || temuan.ulp) || TANPA_ANGKA}`}
              </Text>
              <Text variant="keterangan" warna="teks">
                {`${umurTemuan(temuan, sekarang) ?? TANPA_ANGKA} hari`}
              </Text>
            </Sentuh>
          ))}
        </View>
      )}
    </KartuDetail>
  );
}

function KartuTerbuka({ terbuka, sekarang }: { terbuka: readonly TemuanRingkas[]; sekarang: number }) {
  const tampil = terbuka.slice(0, MAKS_TERBUKA);
  return (
    <KartuDetail judul="Masih terbuka" keterangan="paling lama dulu">
      {terbuka.length === 0 ? (
        <Kosong teks="Semua temuan Anda sudah selesai." />
      ) : (
        <View>
          {tampil.map((temuan, ke) => {
            const umur = umurTemuan(temuan, sekarang);
            return (
              <BarisTautan
                key={temuan.id}
                nada={umur !== null && umur > 90 ? 'kritis' : null}
                judul={`${temuan.idLaporan} · ${titel(temuan.penyulang) || TANPA_ANGKA}`}
                rincian={`${labelStatusTemuan(temuan.status)} · ${labelKlasifikasi(temuan) || TANPA_ANGKA} · ${umur ?? TANPA_ANGKA} hari`}
                garis={ke < tampil.length - 1}
                onPress={() => bukaTemuan(temuan.id)}
              />
            );
          })}
        </View>
      )}
      {terbuka.length > MAKS_TERBUKA && (
        <Kosong teks={`${MAKS_TERBUKA} dari ${fmtAngka(terbuka.length)} temuan terbuka.`} />
      )}
    </KartuDetail>
  );
}

const gaya = StyleSheet.create({
  judul: { marginTop: spacing.lg },
  baris: { flexDirection: 'row', alignItems: 'center', gap: spacing.md, minHeight: 44 },
  tempat: { flex: 1 },
});
