import type { Dispatch, SetStateAction } from 'react';

import { showDialog } from '@/shared/ui/dialog/dialog';
import { BottomSheet } from '@/shared/ui/sheet/BottomSheet';

import { barisKartu, rapikanNama } from '../aturan';
import { useTulisRencana } from '../data';
import { isianDari } from '../isian';
import type { FormulirRencana } from '../kirim';
import type { JendelaRencana, RencanaKerja } from '../rekaman';
import { DetailRencana } from './DetailRencana';
import { FormRencana } from './FormRencana';

/** What is open over the calendar: a plan, or the form for one. */
export interface Terbuka {
  dilihat: RencanaKerja | null;
  formulir: FormulirRencana | null;
}

export const SEMUA_TERTUTUP: Terbuka = { dilihat: null, formulir: null };

interface LembarRencanaProps {
  terbuka: Terbuka;
  onUbah: Dispatch<SetStateAction<Terbuka>>;
  /** The plans as the server has them now. */
  rencana: JendelaRencana['rencana'];
  wilayah: JendelaRencana['wilayah'];
  pilihan: JendelaRencana['pilihan'];
  bolehTulis: boolean;
}

/** The sheets in which a plan is read, made, changed and deleted. */
export function LembarRencana({ terbuka, onUbah, rencana, wilayah, pilihan, bolehTulis }: LembarRencanaProps) {
  const { formulir } = terbuka;
  const dilihat = rencana.find(({ id }) => id === terbuka.dilihat?.id) ?? terbuka.dilihat;
  const { simpan, hapus } = useTulisRencana();
  const tutupDetail = () => onUbah((kini) => ({ ...kini, dilihat: null }));

  function konfirmasiHapus(dihapus: RencanaKerja): void {
    const { kode, pekerjaan } = dihapus;
    showDialog(
      'Hapus rencana?',
      `${kode} — ${rapikanNama(pekerjaan)} · ${barisKartu(dihapus).atas}\n\nRencana yang dihapus tidak bisa dikembalikan.`,
      [
        { label: 'Batal', kind: 'cancel' },
        {
          label: 'Hapus',
          kind: 'destructive',
          onPress: () => void hapus.mulai(dihapus).then((terhapus) => terhapus && tutupDetail()),
        },
      ],
    );
  }

  return (
    <>
      <BottomSheet visible={dilihat !== null} onClose={tutupDetail} maxHeightPct="85%">
        {dilihat && (
          <DetailRencana
            rencana={dilihat}
            onTutup={tutupDetail}
            kelola={
              bolehTulis
                ? {
                    menghapus: hapus.sibuk,
                    onHapus: () => konfirmasiHapus(dilihat),
                    onUbah: () =>
                      onUbah({ dilihat: null, formulir: { id: dilihat.id, awal: isianDari(dilihat, wilayah) } }),
                  }
                : null
            }
          />
        )}
      </BottomSheet>
      {formulir && (
        <FormRencana
          formulir={formulir}
          wilayah={wilayah}
          pilihan={pilihan}
          onClose={() => onUbah(SEMUA_TERTUTUP)}
          onSimpan={simpan.mulai}
        />
      )}
    </>
  );
}
