import { useEffect } from 'react';

import { useBackgroundCopy } from '@/platform/background-copy';
import { useAuth } from '@/shared/auth/store';
import { formDraft, type FormDraft } from '@/shared/form/draft';
import { LEFTOVER } from '@/shared/form/use-draft';
import { same } from '@/shared/mutation-queue/bentrok';
import { showDialog } from '@/shared/ui/dialog/dialog';
import { dalamBatas } from '@/shared/util/batas-waktu';
import { SECOND_MS } from '@/shared/util/durasi';
import { untilState } from '@/shared/util/until-state';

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

const idDraf = ({ tersimpan: { kunci } }: Pick<KeadaanEditor, 'tersimpan'>): string =>
  kunci ? idDariKunci(kunci) : 'line-baru';

/**
 * Keeps an unsaved line while Android may end the app. It is there again when its editor is next opened, also when somebody has
 * changed the stored line since: its save joins both.
 */
export function useLineTertinggal(editor: Editor): void {
  const userId = useAuth(({ user }) => user?.id);
  useEffect(() => {
    pulihkan(editor, userId).catch(() => {});
  }, [editor, userId]);
  useBackgroundCopy(async () => {
    if (!userId || !belumDisimpan(editor.baca())) return null;
    const id = idDraf(editor.baca());
    const buang = () => formDraft.remove('edit', userId, id);
    async function simpan(): Promise<void> {
      const keadaan = editor.baca();
      if (!belumDisimpan(keadaan)) return buang();
      const isi = Object.fromEntries(DISIMPAN.map((nama) => [nama, keadaan[nama]]));
      await formDraft.save('edit', userId, { id, title: '', data: { start: keadaan.tersimpan.sidik, isi } });
    }
    await simpan();
    // A save that is running notes what it sends, and may still fail.
    const berhenti = editor.store.subscribe(() => void simpan().catch(() => {}));
    return () => {
      berhenti();
      return buang();
    };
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
  if (await terkirim.catch(() => false)) return formDraft.remove('edit', userId, id);
  const keadaan = editor.baca();
  if (belumDisimpan(keadaan)) return;
  editor.ubah({ ...isi, tersimpan: { ...keadaan.tersimpan, sidik: draf.data.start as string } });
  await formDraft.remove('edit', userId, id);
  showDialog('Line belum disimpan', LEFTOVER.notice);
}
