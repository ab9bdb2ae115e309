import { useEffect, useMemo, useRef, useState } from 'react';

import { jalankanAutoUnduh, TIDAK_MENGUNDUH, type KemajuanUnduh } from '@/features/temuan/unduh-offline';
import type { Role } from '@/shared/auth/roles';
import { useTerhubung } from '@/shared/network/net';
import { useSavedIds } from '@/shared/offline/hooks';
import { cobaLagi } from '@/shared/ui/coba-lagi';
import { showDialog } from '@/shared/ui/dialog/dialog';
import { jagaLayar } from '@/shared/ui/jaga-layar';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

import { idTemuanDiKotakTugas, sidikTugas } from '../tugas/aturan';
import type { ItemTugas } from '../tugas/item';

/** Who works where there is no signal. */
const PERAN_OFFLINE: readonly Role[] = ['YANTEK', 'HAR_KONSTRUKSI', 'HAR_ROW', 'KOORDINATOR'];

export interface UnduhTugas {
  /** This role takes its findings along. */
  boleh: boolean;
  /** The findings that are on the phone with all their photos. */
  tersimpan: ReadonlySet<string>;
  terhubung: boolean;
  /** How far the run has come that the user has started, or else the automatic one. */
  kemajuan: KemajuanUnduh;
  /** The user has started a run that hasn't ended. */
  sibuk: boolean;
  tanya: () => void;
}

/** Saves the findings of the task box on the phone: by itself while the screen is open, and when the user asks for it. */
export function useUnduhTugas(items: readonly ItemTugas[], role: Role | null | undefined): UnduhTugas {
  const boleh = !!role && PERAN_OFFLINE.includes(role);
  const terhubung = useTerhubung();
  const tersimpan = useSavedIds('temuan');
  const ids = useMemo(() => [...idTemuanDiKotakTugas(items)], [items]);
  // A box that was read again with the same tasks changes nothing.
  const kunci = useMemo(() => sidikTugas(items), [items]);
  const [otomatis, setOtomatis] = useState(TIDAK_MENGUNDUH);
  const [manual, setManual] = useState(TIDAK_MENGUNDUH);
  const lewati = useRef(new Set<string>());
  const sebelumnya = useRef<Promise<unknown>>(Promise.resolve());

  const unduhOtomatis = useFungsiStabil((batal: () => boolean) =>
    jalankanAutoUnduh({ temuanIdsUnduh: ids, lewati: lewati.current, batal, onKemajuan: setOtomatis }),
  );
  useEffect(() => {
    if (!boleh || !terhubung || kunci === '') return;
    let batal = false;
    // A run that was told to stop may still be at its last record.
    sebelumnya.current = sebelumnya.current.then(() => unduhOtomatis(() => batal));
    return () => {
      batal = true;
    };
  }, [boleh, terhubung, kunci, unduhOtomatis]);

  async function unduhSemuaTemuan(ids: readonly string[]): Promise<void> {
    setManual({ running: true, total: ids.length, done: 0 });
    const hasil = await jalankanAutoUnduh({ temuanIdsUnduh: ids, onKemajuan: setManual }).finally(
      jagaLayar('simpan-offline'),
    );
    setManual(TIDAK_MENGUNDUH);
    const berhasil = [...hasil.values()].filter((satu) => satu === 'tersimpan').length;
    showDialog('Selesai', `${berhasil} dari ${ids.length} laporan tersimpan offline.`);
  }

  function tanya(): void {
    const belum = ids.filter((id) => !tersimpan.has(id));
    if (belum.length === 0) {
      return showDialog('Semua sudah diunduh', 'Tidak ada laporan baru yang perlu disimpan offline.');
    }
    showDialog(
      'Simpan offline',
      `Unduh ${belum.length} laporan (termasuk foto & laporan eksekusi terkait) untuk kerja offline?`,
      [
        { label: 'Batal', kind: 'cancel' },
        { label: 'Unduh', onPress: () => cobaLagi(() => unduhSemuaTemuan(belum)) },
      ],
    );
  }

  return {
    boleh,
    tersimpan,
    terhubung,
    kemajuan: manual.running ? manual : otomatis,
    sibuk: manual.running,
    tanya,
  };
}
