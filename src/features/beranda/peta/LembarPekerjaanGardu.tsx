import { router } from 'expo-router';
import { useImperativeHandle, useState, type Ref } from 'react';

import { useIsiTerakhir } from '@/shared/ui/sheet/use-isi-terakhir';

import { CreateLaporanSheet } from '../bagian/menu/CreateLaporanSheet';
import { PEKERJAAN_GARDU } from '../lapisan/aset/opsi';

export interface GarduDituju {
  id: string;
  /** For the title; it may be empty. */
  kode: string;
}

export interface PekerjaanGarduHandle {
  buka: (gardu: GarduDituju) => void;
}

interface LembarPekerjaanGarduProps {
  ref?: Ref<PekerjaanGarduHandle>;
  role: string | null;
  /** The form returns to the focus screen. */
  fokus?: boolean;
}

/** The menu of new reports for one substation, which the picked form gets filled in. */
export function LembarPekerjaanGardu({ ref, role, fokus = false }: LembarPekerjaanGarduProps) {
  const [dituju, setDituju] = useState<GarduDituju | null>(null);
  useImperativeHandle(ref, () => ({ buka: setDituju }), []);
  const gardu = useIsiTerakhir(dituju);

  // The menu closes itself before it tells what was picked, so the substation is the one of this drawing.
  function mulai(key: string): void {
    const jenis = PEKERJAAN_GARDU.find((satu) => satu === key);
    if (!dituju || !jenis) return;
    router.push({ pathname: `/${jenis}/create`, params: { asetGarduId: dituju.id, ...(fokus && { fokus: '1' }) } });
  }

  return (
    <CreateLaporanSheet
      visible={dituju !== null}
      onClose={() => setDituju(null)}
      onSelect={mulai}
      role={role}
      hanya={PEKERJAAN_GARDU}
      judul={gardu?.kode ? `Pekerjaan di Gardu ${gardu.kode}` : 'Pekerjaan di Gardu'}
      keterangan="Gardu, wilayah, dan koordinat terisi otomatis"
    />
  );
}
