import { useEffect, useState } from 'react';

import { useBackgroundCopy } from '@/platform/background-copy';
import type { Work } from '@/platform/background-copy/types';
import { useAuth } from '@/shared/auth/store';
import { beginCopy } from '@/shared/form/copy';
import { formDraft, type FormDraft } from '@/shared/form/draft';
import { LEFTOVER } from '@/shared/form/use-draft';
import { showDialog } from '@/shared/ui/dialog/dialog';
import { dalamBatas } from '@/shared/util/batas-waktu';
import { SECOND_MS } from '@/shared/util/durasi';
import { gabungTeks } from '@/shared/util/teks';
import { untilState } from '@/shared/util/until-state';
import { same } from '@/shared/versi/bentrok';

import { idDariKunci, kunciDariId } from '../format';
import { gabungLine } from './gabung';
import { badanEditor, belumDisimpan, type Editor, type KeadaanEditor } from './keadaan';
import { cariLine, pernahBernama, yangDilihat } from './line-di-server';

const DISIMPAN = [
  ...(['penyulang', 'zona', 'segmen', 'statusOperasi', 'jenisJalur', 'jenisAwal', 'kondJenis', 'kondLuas'] as const),
  ...(['jalur', 'ulpKey', 'bawaan', 'dibuat', 'dihapus', 'dilihat', 'diberitahu', 'takTerjawab'] as const),
  // What the user had seen of the line. The editor that is opened next begins with a newer record.
  'awal' as const,
];

/** So long the user waits at most for the server's word on what he has sent last. */
const SABAR_MS = 5 * SECOND_MS;

const LINE_BARU = 'line-baru';

const idDraf = ({ tersimpan: { kunci } }: Pick<KeadaanEditor, 'tersimpan'>): string =>
  kunci ? idDariKunci(kunci) : LINE_BARU;

const namaLine = ({ penyulang, zona, segmen }: Partial<KeadaanEditor>) => gabungTeks(' / ', [penyulang, zona, segmen]);

const pekerjaan = ({ store, baca }: Editor): Work => ({
  // A save that is running notes what it sends, and may still fail.
  subscribe: (listener) =>
    store.subscribe((kini, semula) => {
      const berubah = (nama: keyof KeadaanEditor) => kini[nama] !== semula[nama];
      const isUrgent = (['berjalan', 'tersimpan', 'takTerjawab'] as const).some(berubah);
      if (isUrgent || DISIMPAN.some(berubah)) listener(isUrgent);
    }),
  isUnsaved: (isLeft) => belumDisimpan(baca()) && !(isLeft && baca().berjalan.length === 0),
});

/**
 * Keeps an unsaved line. When the app has ended, it is there again when its editor is next opened, also when somebody has changed
 * the stored line since: its save joins both.
 */
export function useLineTertinggal(editor: Editor): void {
  const userId = useAuth(({ user }) => user?.id);
  useEffect(() => {
    pulihkan(editor, userId).catch(() => {});
  }, [editor, userId]);
  const [work] = useState(() => pekerjaan(editor));
  useBackgroundCopy(work, () => {
    if (!userId) return null;
    return beginCopy({
      module: 'edit',
      userId,
      id: () => idDraf(editor.baca()),
      content() {
        const keadaan = editor.baca();
        const isi = Object.fromEntries(DISIMPAN.map((nama) => [nama, keadaan[nama]]));
        return { title: '', data: { start: keadaan.tersimpan.sidik, isi } };
      },
    });
  });
}

/** Whether the server has all that the user had changed, when the app ended before the answer to a save. */
async function sudahDiServer(editor: Editor, isi: Partial<KeadaanEditor>): Promise<boolean> {
  if (!isi.takTerjawab) return false;
  // What is sent names the user's units, which an editor that has just been opened has yet to read.
  await untilState(editor.store, ({ daftarWilayah }) => daftarWilayah.length > 0);
  const keadaan = { ...editor.baca(), ...isi };
  const { rekaman } = await cariLine(keadaan);
  const kini = rekaman && badanEditor(keadaan, rekaman);
  const dilihat = yangDilihat(keadaan, kini);
  if (!kini || !dilihat) return false;
  return same(gabungLine({ seen: dilihat, mine: badanEditor(keadaan), theirs: kini }, null).badan, kini);
}

/** What is kept of this line. Somebody may have renamed it since: then that has the old name. */
async function cariDraf({ tersimpan, awal }: KeadaanEditor, userId: string | undefined): Promise<FormDraft | null> {
  const draf = await formDraft.list('edit', userId);
  const sama = draf.find(({ id }) => id === idDraf({ tersimpan }));
  if (sama || !awal) return sama ?? null;
  for (const satu of draf.filter(({ id }) => id.includes('|'))) {
    if (await pernahBernama(awal.id, kunciDariId(satu.id), satu.savedAt)) return satu;
  }
  return null;
}

async function pulihkan(editor: Editor, userId: string | undefined): Promise<void> {
  const draf = await cariDraf(editor.baca(), userId);
  if (!draf) return;
  const { id } = draf;
  const isi = draf.data.isi as Partial<KeadaanEditor>;
  const terkirim = dalamBatas(sudahDiServer(editor, isi), SABAR_MS);
  if (await terkirim.catch(() => false)) {
    await formDraft.remove('edit', userId, id);
    // The editor of a new line opens empty then, and its author would draw the same line again.
    if (id === LINE_BARU) showDialog('Line sudah tersimpan', `Line terakhir Anda sudah tersimpan: ${namaLine(isi)}.`);
    return;
  }
  const keadaan = editor.baca();
  if (belumDisimpan(keadaan)) return;
  editor.ubah({ ...isi, tersimpan: { ...keadaan.tersimpan, sidik: draf.data.start as string } });
  // Under the same name it goes on as the copy of this editor, and ends with it.
  if (id !== idDraf(editor.baca())) await formDraft.remove('edit', userId, id);
  showDialog('Line belum disimpan', LEFTOVER.notice);
}
