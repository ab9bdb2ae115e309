import { act, fireEvent, screen } from '@testing-library/react-native';
import { router, Stack, useLocalSearchParams, type Href } from 'expo-router';
import { useState, type ReactElement } from 'react';
import { Text, View } from 'react-native';

import { LembarDraf } from '@/components/form/draf/LembarDraf';
import { LayarForm } from '@/components/form/layar/LayarForm';
import { useKeluar } from '@/components/form/layar/use-keluar';
import { formDraft } from '@/shared/form/draft';
import type { DraftShape } from '@/shared/form/draft-data';
import { readOpening } from '@/shared/form/opening';
import { useDraft } from '@/shared/form/use-draft';
import { useForm } from '@/shared/form/use-form';
import { useSubmit } from '@/shared/form/use-submit';
import { Sentuh } from '@/shared/ui/Sentuh';
import { SisaKetukan } from '@/shared/ui/SisaKetukan';
import { advance, advanceUntil } from '@/testing/clock';
import { emptyPhone } from '@/testing/phone';
import { renderScreen } from '@/testing/render';
import { signIn } from '@/testing/sign-in';

import { SisaKetukanLayar } from './SisaKetukanLayar';

const ditahan = () => screen.UNSAFE_getByType(SisaKetukan).findAllByType(View).length > 0;

function tampilkan(layar: ReactElement, tujuan: string, Tujuan: () => ReactElement | null = () => null) {
  const Layout = () => (
    <>
      <Stack />
      <SisaKetukanLayar />
    </>
  );
  return renderScreen(layar, { routes: { _layout: Layout, [tujuan]: Tujuan } });
}

const ketuk = (name: string) =>
  fireEvent.press(screen.getByRole('button', { name }), { nativeEvent: { pageX: 100, pageY: 200 } });

test('a tap is held at the change of screen that it has caused, and not when its user goes back later', async () => {
  const daftar = (
    <Sentuh onPress={() => router.push('/rincian' as Href)}>
      <Text>Buka</Text>
    </Sentuh>
  );
  const { getPathname } = tampilkan(daftar, 'rincian');
  ketuk('Buka');
  await advance();
  expect([getPathname(), ditahan()]).toEqual(['/rincian', true]);
  await advance(350);
  expect(ditahan()).toBe(false);

  act(() => router.back());
  await advance();
  expect([getPathname(), ditahan()]).toEqual(['/', false]);
});

const DRAF: DraftShape<object> = { title: () => '', toDraft: () => ({}), fromDraft: () => ({}) };

function Form() {
  const form = useForm(readOpening(useLocalSearchParams()), () => ({}));
  const draf = useDraft(form, 'temuan', DRAF);
  const keluar = useKeluar(form, { rute: 'temuan', draf });
  const kirim = useSubmit(form, { check: () => null, save: () => Promise.resolve(), done: () => {} });
  return (
    <LayarForm form={form} modul="temuan" kirim={kirim} keluar={keluar} teks={{ kirim: 'Kirim' }}>
      {null}
    </LayarForm>
  );
}

function SemuaDraf() {
  const [visible, setVisible] = useState(true);
  return <LembarDraf visible={visible} onClose={() => setVisible(false)} userId="u1" />;
}

const BarisDraf = () => (
  <Sentuh aria-label="Buka draft Tiang miring" onPress={() => router.push('/temuan/create?draftId=d_tiang_000000')}>
    <Text>Tiang miring</Text>
  </Sentuh>
);

test.each([
  ['the sheet of all drafts', SemuaDraf],
  ['any other list', BarisDraf],
])('one more tap on a draft in %s reaches its form only once that has been seen', async (_, Daftar) => {
  await emptyPhone();
  signIn('u1');
  await formDraft.save('temuan', 'u1', { id: 'd_tiang_000000', title: 'Tiang miring', data: {} });
  const baca = formDraft.get;
  jest.spyOn(formDraft, 'get').mockImplementationOnce(async (...draf) => {
    await new Promise((resolve) => setTimeout(resolve, 2000));
    return baca(...draf);
  });
  tampilkan(<Daftar />, 'temuan/create', Form);
  await advanceUntil(() => screen.queryByText('Tiang miring'));
  ketuk('Buka draft Tiang miring');
  await advance(1900);
  expect([screen.queryByText('Kirim'), ditahan()]).toEqual([null, false]);
  await advanceUntil(() => screen.queryByText('Kirim'));
  await advance(500);
  expect(ditahan()).toBe(true);
  await advance(100);
  expect(ditahan()).toBe(false);
});
