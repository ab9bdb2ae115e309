import { router } from 'expo-router';
import MapPin from 'lucide-react-native/icons/map-pin';
import { View } from 'react-native';

import { KartuDetail } from '@/components/detail/KartuDetail';
import { useWarna } from '@/shared/ui/tema';
import { fmtAngka } from '@/shared/util/angka';
import { gabungTeks } from '@/shared/util/teks';

import { pct, titel } from '../../aturan/angka';
import { km, segmenBelum, TANPA_PENYULANG, type PasanganCakupan } from '../../aturan/cakupan';
import { kalimatCakupan, type IsiCakupan } from '../../aturan/inspeksi';
import { umurHari } from '../../aturan/temuan';
import { WARNA_BATANG } from '../../warna';
import { BarisTautan, Kosong } from '../Baris';
import { Pengantar } from '../Pengantar';
import { Tabel } from '../Tabel';

interface BagianCakupanProps {
  isi: IsiCakupan;
  tahun: string;
  sekarang: number;
}

/** This year's patrols of one feeder, segment by segment. */
const bukaPenyulang = (penyulang: string) => () =>
  router.navigate({ pathname: '/inspeksi-rutin/penyulang', params: { p: penyulang, periode: 'TAHUN_INI' } });

/** Which segments were patrolled this year and which weren't, by segment and by feeder. */
export function BagianCakupan({ isi, tahun, sekarang }: BagianCakupanProps) {
  const { teks, kuning, bahaya } = useWarna();
  const jumlah = isi.segmen.length;
  const belum = segmenBelum(isi.segmen);
  const berpanjang = isi.meter > 0;
  const warnaCakupan = (bagian: number) =>
    bagian >= 0.75 ? WARNA_BATANG.selesai : bagian >= 0.3 ? kuning[600] : bahaya;
  return (
    <>
      <Pengantar judul="Laporan cakupan inspeksi" periode={`tahun ${tahun}`} kalimat={kalimatCakupan(isi, tahun)} />
      <KartuDetail
        judul="Segmen belum diinspeksi tahun ini"
        keterangan={jumlah > 0 ? `${fmtAngka(jumlah - isi.tercakup)} segmen` : undefined}
      >
        {belum.length === 0 ? (
          <Kosong
            teks={
              jumlah > 0
                ? 'Semua segmen sudah diinspeksi tahun ini.'
                : 'Belum ada segmen JTM terdaftar di wilayah Anda.'
            }
          />
        ) : (
          <View>
            {belum.map((segmen, ke) => (
              <BarisSegmen key={segmen.l.id} segmen={segmen} sekarang={sekarang} garis={ke < belum.length - 1} />
            ))}
          </View>
        )}
      </KartuDetail>
      {isi.perPenyulang.length > 0 && (
        <KartuDetail judul="Cakupan per penyulang" keterangan="terendah dulu">
          <Tabel
            kolomPertama="Penyulang"
            kolom={['Segmen', 'Inspeksi', 'Cakupan', ...(berpanjang ? ['Panjang'] : [])].map((judul) => ({ judul }))}
            baris={isi.perPenyulang.map(({ penyulang, segmen, tercakup, meterTercakup }) => ({
              kunci: penyulang,
              nama: titel(penyulang),
              onPress: penyulang === TANPA_PENYULANG ? undefined : bukaPenyulang(penyulang),
              sel: [
                { teks: fmtAngka(segmen) },
                { teks: fmtAngka(tercakup), warna: teks },
                { teks: pct(tercakup, segmen), warna: warnaCakupan(segmen > 0 ? tercakup / segmen : 0) },
                { teks: km(meterTercakup) },
              ],
            }))}
          />
        </KartuDetail>
      )}
    </>
  );
}

function BarisSegmen(props: { segmen: PasanganCakupan; sekarang: number; garis: boolean }) {
  const { l, c } = props.segmen;
  const umur = umurHari(props.sekarang, c?.terakhir.tanggalInspeksi);
  return (
    <BarisTautan
      Icon={MapPin}
      nada={umur === null ? 'kritis' : 'perhatian'}
      judul={gabungTeks(' · ', [l.penyulang || TANPA_PENYULANG, l.zona, l.segmen])}
      rincian={gabungTeks(' · ', [
        umur === null ? 'Belum pernah diinspeksi' : `Terakhir ${umur} hari lalu`,
        l.panjangMeter > 0 && km(l.panjangMeter),
      ])}
      garis={props.garis}
      onPress={l.penyulang ? bukaPenyulang(l.penyulang) : undefined}
    />
  );
}
