import { GarisDetail, KartuDetail, KisiData, SelData } from '@/components/detail/KartuDetail';
import { WilayahRekap } from '@/components/detail/WilayahRekap';
import { KartuFotoSlot } from '@/components/laporan/detail/KartuFotoSlot';
import { KartuLokasi } from '@/components/laporan/detail/KartuLokasi';
import { openCloseUpInGoogleMaps } from '@/shared/map/google-maps';
import { toProperCase } from '@/shared/util/teks';
import { formatTanggalLengkap } from '@/shared/util/wita';

import type { Eksekusi } from '../data';
import { TEMPAT_FOTO } from '../form/isian';
import { fotoEksekusi } from '../foto';
import type { VarianEksekusi } from '../varian';

interface Props {
  varian: VarianEksekusi;
  laporan: Eksekusi;
}

/** The cards of a ROW or P0 report: what was done, its photos, and where. */
export function IsiEksekusi({ varian, laporan }: Props) {
  const { latitude, longitude } = laporan;
  return (
    <>
      <KartuPekerjaan varian={varian} laporan={laporan} />
      <KartuFotoSlot
        laporanType={`laporan_${varian.modul}`}
        laporanId={laporan.id}
        foto={fotoEksekusi(varian, laporan)}
        panel={TEMPAT_FOTO}
      />
      <KartuLokasi latitude={latitude} longitude={longitude} bukaPeta={openCloseUpInGoogleMaps} />
    </>
  );
}

function KartuPekerjaan({ varian, laporan }: Props) {
  const { up3, ulp, subUlp, penyulang, zona, segmen, tanggal, jumlah } = laporan;
  return (
    <KartuDetail>
      <WilayahRekap segmen={segmen} jalur={[up3, ulp, varian.denganSubUlp ? subUlp : null, penyulang, zona]} />
      <GarisDetail />
      <KisiData>
        <SelData label="Eksekusi" nilai={toProperCase(laporan.eksekusi)} />
        <SelData label="Jumlah" nilai={typeof jumlah === 'number' ? `${jumlah} pohon` : null} />
        <SelData label="Jenis pohon" nilai={laporan.jenisPohon} />
        <SelData label="Status padam" nilai={toProperCase(laporan.statusPadam)} />
        <SelData label="Tanggal" nilai={tanggal && formatTanggalLengkap(tanggal)} penuh />
        <SelData label="Kondisi pekerjaan" nilai={laporan.kondisiPekerjaan?.join(', ')} penuh />
        <SelData label="Catatan" nilai={laporan.catatan} penuh />
      </KisiData>
    </KartuDetail>
  );
}
