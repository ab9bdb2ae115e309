// The team lead's requests to change a substation of the register. They take its photos along, so that they can be approved.
import { v7 as uuidv7 } from 'uuid';

import { pengajuanApi } from '@/features/aset-gardu-request/api';
import { hakPengajuan } from '@/features/aset-gardu-request/aturan/hak';
import { asetToForm, perJenis, type AsetForm } from '@/features/aset-gardu-request/aturan/model';
import { saveAsetGarduRequest, type SaveAsetGarduRequestInput } from '@/features/aset-gardu-request/kirim';
import { MODUL_BY_MODE } from '@/features/aset-gardu-request/ragam';
import { bacaPengajuan } from '@/features/aset-gardu-request/rekaman';
import type { GarduEviden } from '@/features/gardu/rekaman';
import { useAuth } from '@/shared/auth/store';
import { bacaTerbaru } from '@/shared/laporan/baca-terbaru';

import type { Content, DayMemories } from './day-story';
import { byMaker, newNote } from './day-work';
import { save } from './records';
import { currentUsername, life, tell } from './world';

const mode = 'update';
const gardu = (life as unknown as DayMemories).gardu as DayMemories['gardu'] & { eviden: GarduEviden[] };

async function saveRequest(
  requestId: string,
  form: AsetForm,
  input: Pick<SaveAsetGarduRequestInput, 'status'> & Partial<SaveAsetGarduRequestInput>,
): Promise<void> {
  const alamat = newNote();
  const run = () =>
    saveAsetGarduRequest({
      mode,
      requestId,
      publish: input.status === null,
      form: { ...form, alamat },
      newFoto: perJenis(() => []),
      onStatus() {},
      onDiubah() {},
      onFotoSampai() {},
      onFotoProgress() {},
      ...input,
    });
  tell({ did: `${currentUsername()} saves the request ${requestId} "${alamat}"` });
  await save<Content>(new Map([[requestId, { note: alamat, photos: [] }]]), run);
}

const own = byMaker();
export const requests = {
  modul: MODUL_BY_MODE[mode],
  own,
  async record(): Promise<void> {
    const id = uuidv7();
    const isi = asetToForm(gardu);
    const foto = perJenis((jenis) => gardu.eviden.find((satu) => satu.jenis === jenis)?.fotoUrls ?? []);
    await saveRequest(id, isi, {
      status: null,
      targetAsetGarduId: gardu.id,
      keptExistingFoto: foto,
      terdaftar: { isi, foto, eviden: gardu.eviden },
    });
    own().push(id);
  },
  async change(id: string): Promise<void> {
    const read = await bacaTerbaru({ modul: MODUL_BY_MODE[mode], get: (one) => pengajuanApi.get(mode, one) }, id);
    if (!read.data) return;
    const { payload, ...pengajuan } = bacaPengajuan(read.data);
    const { editDraf, revisi } = hakPengajuan(pengajuan, { user: useAuth.getState().user, ...read });
    if (editDraf || revisi) await saveRequest(id, asetToForm(payload), { status: pengajuan.status, asli: read.data });
  },
};
