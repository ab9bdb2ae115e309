import { CreateFAB } from '@/components/daftar/CreateFAB';
import { LayarDaftar } from '@/components/daftar/LayarDaftar';
import { pitaDaftar, TombolSegarkan } from '@/components/daftar/segar';
import { TAB_DASHBOARD, TAB_REKAP } from '@/components/daftar/TabBar';
import { usePeriode } from '@/components/daftar/use-periode';
import { labelPeriodeDuaTahun } from '@/shared/dashboard/periode';
import { useWarna } from '@/shared/ui/tema';

import { DasborTemuan } from '../bagian/daftar/DasborTemuan';
import { RekapTemuan } from '../bagian/daftar/RekapTemuan';
import { useDaftarTemuan } from '../use-daftar';

const LABEL = { label: labelPeriodeDuaTahun };

/** The findings on substations, or those on the network. */
export function TemuanDaftar({ gardu }: { gardu: boolean }) {
  const periode = usePeriode('2_TAHUN', LABEL);
  const { galat, terpotong, ...isi } = useDaftarTemuan(gardu, periode.rentang);
  const { segar } = isi;
  const { aksen } = useWarna();
  return (
    <LayarDaftar
      header={{ judul: gardu ? 'Temuan Gardu' : 'Temuan JTM/R', aksi: <TombolSegarkan segar={segar} /> }}
      periode={periode}
      pita={pitaDaftar({ galat, terpotong, segar })}
      tab={[
        { ...TAB_DASHBOARD, isi: <DasborTemuan {...isi} modeGardu={gardu} periode={periode} /> },
        { ...TAB_REKAP, isi: <RekapTemuan {...isi} labelPeriode={periode.label} /> },
      ]}
      fab={(ringkas) => (
        <CreateFAB
          moduleKey={gardu ? 'inspeksi-gardu' : 'temuan'}
          label="Buat Temuan"
          accent={aksen}
          ringkas={ringkas}
          href={gardu ? '/temuan/create?objek=GARDU' : '/temuan/create'}
        />
      )}
    />
  );
}
