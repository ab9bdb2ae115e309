import { act, render } from '@testing-library/react-native';
import { useEffect, type ReactNode } from 'react';

import { AppWindowContext, useNewAppWindow } from '@/platform/app-window';
import { files } from '@/platform/files';
import { editedFolder } from '@/platform/image-editor';
import { formDraft, openForms } from '@/shared/form/draft';
import { photosFromDraft, photosToDraft, type DraftShape } from '@/shared/form/draft-data';
import { changePhotos, newPhoto, photosAt, type WithPhotos } from '@/shared/form/photos';
import { useDraft } from '@/shared/form/use-draft';
import { useForm } from '@/shared/form/use-form';
import { emptyPhone } from '@/testing/phone';
import { signIn } from '@/testing/sign-in';
import { until } from '@/testing/until';

import { useBerkasFoto } from './LapisanFoto';

const FOTO = `${editedFolder}foto.jpg`;
const DRAF: DraftShape<WithPhotos> = {
  title: () => '',
  toDraft: (isian) => ({ sebelum: photosToDraft(photosAt(isian, 'sebelum')) }),
  fromDraft: ({ sebelum }) => ({ photos: { sebelum: photosFromDraft(sebelum) } }),
};

let terisi = false;

function FormDenganFoto() {
  const form = useForm<WithPhotos>({ kind: 'new' }, () => ({ photos: {} }));
  useDraft(form, 'kms-row', DRAF);
  useBerkasFoto(form);
  useEffect(() => {
    const foto = newPhoto({ uri: FOTO, width: 3, height: 4, source: 'gallery' });
    form.change(changePhotos('sebelum', () => [foto]));
    terisi = true;
    return () => void (terisi = false);
  }, [form]);
  return null;
}

function Jendela({ children }: { children?: ReactNode }) {
  const jendela = useNewAppWindow();
  return jendela && <AppWindowContext value={jendela}>{children}</AppWindowContext>;
}

const draf = () => formDraft.list('kms-row', 'u1');

async function isiForm() {
  const layar = render(
    <Jendela>
      <FormDenganFoto />
    </Jendela>,
  );
  // The window opens once the one before is known to be gone.
  await act(async () => {});
  await until(() => terisi);
  return layar;
}

test('a form that Android takes away with all screens is a draft with its photo; one that was left is gone', async () => {
  await emptyPhone();
  signIn();
  await files.writeText(FOTO, 'foto');

  (await isiForm()).unmount();
  await until(async () => (await draf()).length === 1);
  expect(photosFromDraft((await draf())[0]!.data.sebelum)).toMatchObject([{ uri: FOTO }]);
  expect(await files.info(FOTO)).not.toBeNull();

  const { rerender } = await isiForm();
  await until(async () => {
    openForms.clear();
    return (await draf()).length === 2;
  });
  rerender(<Jendela />);
  await until(async () => (await draf()).length === 1 && (await files.info(FOTO)) === null);
});
