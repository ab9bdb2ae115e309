import { useEffect } from 'react';

import { useBackgroundCopy } from '@/platform/background-copy';
import { useAuth } from '@/shared/auth/store';
import { formDraft } from '@/shared/form/draft';
import { LEFTOVER } from '@/shared/form/use-draft';
import { showDialog } from '@/shared/ui/dialog/dialog';
import { untilState } from '@/shared/util/until-state';

import { idDariKunci } from '../format';
import { belumDisimpan, type Editor, type KeadaanEditor } from './keadaan';

const DISIMPAN = [
  ...(['penyulang', 'zona', 'segmen', 'statusOperasi', 'jenisJalur', 'jenisAwal', 'kondJenis', 'kondLuas'] as const),
  ...(['jalur', 'ulpKey', 'bawaan', 'dibuat', 'dihapus', 'dilihat', 'takTerjawab'] as const),
];

const SUDAH_BERUBAH =
  'Perubahan terakhir Anda tidak dipasang lagi, karena line ini sudah berubah sejak itu. Yang tampil adalah yang terbaru.';

const idDraf = ({ tersimpan: { kunci } }: KeadaanEditor): string => (kunci ? idDariKunci(kunci) : 'line-baru');

/**
 * Keeps an unsaved line while Android may end the app. It is there again when its editor is next opened, unless somebody has
 * changed the stored line since: then its author is told.
 */
export function useLineTertinggal(editor: Editor): void {
  const userId = useAuth(({ user }) => user?.id);
  useEffect(() => {
    pulihkan(editor, userId).catch(() => {});
  }, [editor, userId]);
  useBackgroundCopy(async () => {
    // A save that is running may fail.
    await untilState(editor.store, ({ berjalan }) => berjalan.length === 0);
    const keadaan = editor.baca();
    if (!userId || !belumDisimpan(keadaan)) return null;
    const id = idDraf(keadaan);
    const isi = Object.fromEntries(DISIMPAN.map((nama) => [nama, keadaan[nama]]));
    const data = { start: keadaan.tersimpan.sidik, isi };
    await formDraft.save('edit', userId, { id, title: '', data });
    return () => formDraft.remove('edit', userId, id);
  });
}

async function pulihkan(editor: Editor, userId: string | undefined): Promise<void> {
  const id = idDraf(editor.baca());
  const draf = await formDraft.get('edit', userId, id);
  const keadaan = editor.baca();
  if (!draf || belumDisimpan(keadaan)) return;
  const masihSama = draf.data.start === keadaan.tersimpan.sidik;
  if (masihSama) editor.ubah(draf.data.isi as Partial<KeadaanEditor>);
  await formDraft.remove('edit', userId, id);
  showDialog('Line belum disimpan', masihSama ? LEFTOVER.notice : SUDAH_BERUBAH);
}
