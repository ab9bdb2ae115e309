import { screen } from '@testing-library/react-native';
import { router } from 'expo-router';
import { act } from 'react';
import { Text } from 'react-native';
import { create } from 'zustand';

import { setAppState } from '@/platform/app-state/index.node';
import { renderScreen } from '@/testing/render';

import { DiamSaatIstirahat, useSaatTerjaga } from './istirahat';

test('a covered screen leaves all as it is, until its app is put away or somebody returns', () => {
  const useJumlah = create(() => 0);
  const dihitung: number[] = [];
  const Isi = ({ jumlah }: { jumlah: number }) => {
    dihitung.push(jumlah);
    return <Text>{`isi ${jumlah}`}</Text>;
  };
  function Beranda() {
    const jumlah = useJumlah();
    const terjaga = useSaatTerjaga({ jumlah });
    return (
      <>
        <Text>{`${jumlah} ${terjaga.jumlah}`}</Text>
        <DiamSaatIstirahat>
          <Isi jumlah={jumlah} />
        </DiamSaatIstirahat>
      </>
    );
  }
  const tambah = () => act(() => useJumlah.setState((jumlah) => jumlah + 1));
  const tampak = (teks: string) => expect(screen.getByText(teks, { includeHiddenElements: true })).toBeOnTheScreen();
  renderScreen(<Beranda />, { routes: { notifikasi: () => null } });
  tambah();
  expect(dihitung).toEqual([0, 1]);

  act(() => router.push('/notifikasi'));
  tambah();
  tambah();
  tampak('3 1');
  expect(dihitung).toEqual([0, 1]);

  act(() => setAppState('background'));
  tampak('3 3');
  tampak('isi 3');
  act(() => setAppState('active'));
  tambah();
  tampak('4 3');

  act(() => router.back());
  tampak('4 4');
  expect(dihitung).toEqual([0, 1, 3, 4]);
});
