import { setTimeout as pause } from 'node:timers/promises';

import { renderHook, waitFor } from '@testing-library/react-native';

import { setAppState } from '@/platform/app-state/index.node';
import { files } from '@/platform/files';
import { editedFolder } from '@/platform/image-editor';
import { buangHasilLama } from '@/shared/media/normalisasi-foto';
import { DAY_MS } from '@/shared/util/durasi';
import { emptyPhone } from '@/testing/phone';
import { signIn } from '@/testing/sign-in';

import { formDraft } from './draft';
import { photosFromDraft, photosToDraft, type DraftShape } from './draft-data';
import { draftPhotos } from './draft-photos';
import { newPhoto, photosAt, type WithPhotos } from './photos';
import { useDraft } from './use-draft';
import { useForm } from './use-form';

const SHAPE: DraftShape<WithPhotos> = {
  title: () => '',
  toDraft: (values) => ({ sebelum: photosToDraft(photosAt(values, 'sebelum')) }),
  fromDraft: ({ sebelum }) => ({ photos: { sebelum: photosFromDraft(sebelum) } }),
};

beforeEach(async () => {
  await emptyPhone();
  signIn();
});

test('a draft that Android has left behind gets copies of its photos, which lay in the cache, once it is opened', async () => {
  const uri = `${files.cache}foto.jpg`;
  await files.writeBytes(uri, Uint8Array.of(1));
  const id = 'd_sisa_000000';
  await formDraft.save('kms-row', 'u1', { id, title: '', data: { sebelum: [{ uri }] } });

  const { result } = renderHook(() => {
    const form = useForm<WithPhotos>({ kind: 'draft', draftId: id }, () => ({ photos: {} }));
    useDraft(form, 'kms-row', SHAPE);
    return form;
  });
  await waitFor(() => expect(result.current.getState()).toMatchObject({ status: 'filling', changes: 0 }));
  const draft = await formDraft.get('kms-row', 'u1', id);
  const [photo] = photosFromDraft(draft?.data.sebelum);
  expect(photo?.uri).toContain('/draft-photos/');
  expect(await files.info(photo!.uri)).toMatchObject({ size: 1 });
});

test('whoever opens a draft that Android has left behind a month ago hears that its photos are gone', async () => {
  const uri = `${editedFolder}foto.jpg`;
  await files.writeBytes(uri, Uint8Array.of(1));
  const id = 'd_lama_000000';
  await formDraft.save('kms-row', 'u1', { id, title: '', data: { sebelum: [{ uri }] } });
  await buangHasilLama(Date.now() + 31 * DAY_MS);

  const { result } = renderHook(() => {
    const form = useForm<WithPhotos>({ kind: 'draft', draftId: id, notice: 'Lanjutan.' }, () => ({ photos: {} }));
    useDraft(form, 'kms-row', SHAPE);
    return form;
  });
  const notice = 'Lanjutan. 1 foto di isian ini sudah tidak ada di HP.';
  await waitFor(() => expect(result.current.getState()).toMatchObject({ notice }));
});

test('a draft that is saved again right before the app is left has its own copy of a new photo', async () => {
  const uri = `${files.cache}foto.jpg`;
  await files.writeBytes(uri, Uint8Array.of(1));
  const { result } = renderHook(() => {
    const form = useForm<WithPhotos>({ kind: 'new' }, () => ({ photos: {} }));
    return { form, draft: useDraft(form, 'kms-row', SHAPE) };
  });
  const { form, draft } = result.current;
  await draft.save();
  form.change({ photos: { sebelum: [newPhoto({ uri, width: 4, height: 3, source: 'gallery' })] } });
  jest.spyOn(draftPhotos, 'deleteDraftPhotos').mockImplementationOnce(async () => {
    setAppState('background');
    await pause(50);
  });
  await draft.save();
  const [kept] = await formDraft.list('kms-row', 'u1');
  expect(photosFromDraft(kept?.data.sebelum)[0]?.uri).toContain('/draft-photos/');
  setAppState('active');
});
