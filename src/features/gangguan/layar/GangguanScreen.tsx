import ImageOff from 'lucide-react-native/icons/image-off';

import { CreateFAB } from '@/components/daftar/CreateFAB';
import { LayarDaftar } from '@/components/daftar/LayarDaftar';
import { TombolSegarkan } from '@/components/daftar/segar';
import { TAB_DASHBOARD, TAB_REKAP } from '@/components/daftar/TabBar';
import { usePeriode } from '@/components/daftar/use-periode';
import { useDasbor } from '@/components/dasbor/use-dasbor';
import { fmtAngka } from '@/shared/util/angka';
import { gabungTeks } from '@/shared/util/teks';

import { TabDashboard } from '../bagian/daftar/TabDashboard';
import { TabEviden } from '../bagian/daftar/TabEviden';
import { TabRekap } from '../bagian/daftar/TabRekap';
import { DIMENSI_GANGGUAN } from '../daftar';
import { useDaftarGangguan } from '../data/daftar';
import { WARNA_GANGGUAN } from '../warna';

/** The outages of a period: in figures, day by day, and those that lack photos. One filter narrows all three. */
export function GangguanScreen() {
  const periode = usePeriode('TAHUN_INI');
  const daftar = useDaftarGangguan(periode.rentang);
  const d = useDasbor(daftar.rows, DIMENSI_GANGGUAN);
  const { rows, terjawab, antre, catatDitutup } = daftar;
  const bersama = { daftar, d, periode };
  // Without an answer or a copy nobody knows how many there are.
  const diketahui = terjawab || rows.length > 0;
  const subjudul = gabungTeks(' · ', [
    diketahui && `${fmtAngka(rows.length)} kejadian`,
    antre > 0 && `${fmtAngka(antre)} menunggu kirim`,
  ]);
  return (
    <LayarDaftar
      header={{
        judul: 'Gangguan Penyulang',
        subjudul: subjudul || undefined,
        aksi: <TombolSegarkan segar={daftar.segar} />,
      }}
      periode={periode}
      aksen={WARNA_GANGGUAN.aksen}
      tab={[
        { ...TAB_DASHBOARD, isi: <TabDashboard {...bersama} /> },
        { ...TAB_REKAP, label: 'Rekap', isi: <TabRekap {...bersama} /> },
        { key: 'eviden', label: 'Eviden', Icon: ImageOff, isi: <TabEviden {...bersama} /> },
      ]}
      fab={(ringkas) =>
        catatDitutup ? null : (
          <CreateFAB
            moduleKey="gangguan"
            href="/gangguan/create"
            accent={WARNA_GANGGUAN.aksen}
            label="Catat Gangguan"
            ringkas={ringkas}
          />
        )
      }
    />
  );
}
