import GitBranch from 'lucide-react-native/icons/git-branch';
import type { ReactNode } from 'react';

import { FormSection } from '@/components/form/FormSection';
import { PilihanSegmen } from '@/components/form/PilihanSegmen';
import type { Form } from '@/shared/form/form';
import { useValue } from '@/shared/form/use-form';
import { MIN_JURUSAN, MODE_PENGUKURAN, type ModePengukuran } from '@/shared/schemas/pengukuran-gardu';
import { showDialog } from '@/shared/ui/dialog/dialog';

import { denganMode, type DenganJurusan, type Jurusan, type ModelJurusan } from '../form/jurusan';

const LABEL_MODE = { INDUK: 'Induk', JURUSAN: 'Per Jurusan' } as const;

interface KartuModeProps<J extends Jurusan> {
  form: Form<DenganJurusan<J>>;
  model: ModelJurusan<J>;
  /** The description of the mode "Per Jurusan". */
  keteranganJurusan: string;
  children?: ReactNode;
}

/** Chooses between one set of readings at the busbar and one for each outgoing direction. */
export function KartuMode<J extends Jurusan>({ form, model, keteranganJurusan, children }: KartuModeProps<J>) {
  const modeUkur = useValue(form, (isian) => isian.modeUkur);

  function pilihMode(mode: ModePengukuran): void {
    if (mode === modeUkur) return;
    const pindah = () => form.change((isian) => denganMode(isian, mode, model));
    if (mode === 'JURUSAN' || form.read().modeAwal === 'INDUK') return pindah();
    showDialog('Pindah ke mode Induk?', 'Rincian per jurusan laporan ini akan dihapus saat perubahan disimpan.', [
      { label: 'Batal', kind: 'cancel' },
      { label: 'Pindah', kind: 'destructive', onPress: pindah },
    ]);
  }

  return (
    <FormSection
      Icon={GitBranch}
      title="Mode Pengukuran"
      required
      description={
        modeUkur === 'JURUSAN' ? `${keteranganJurusan} · min. ${MIN_JURUSAN} jurusan` : 'Satu set di rel / PHB gardu'
      }
      aksi={
        <PilihanSegmen
          options={MODE_PENGUKURAN}
          value={modeUkur}
          onChange={pilihMode}
          renderLabel={(mode) => LABEL_MODE[mode]}
          lebarOpsi={100}
        />
      }
    >
      {children}
    </FormSection>
  );
}
