import { act, fireEvent, screen } from '@testing-library/react-native';
import type { ReactElement } from 'react';

import { apiClient } from '@/shared/api/client';
import type { Role } from '@/shared/auth/roles';
import { answerDialog, useDialogs } from '@/shared/ui/dialog/dialog';
import { untilDrawn } from '@/testing/clock';
import { setSinyal } from '@/testing/laporan';
import { layOutHeader } from '@/testing/layout';
import { emptyPhone } from '@/testing/phone';
import { renderPiece } from '@/testing/render';
import { signIn } from '@/testing/sign-in';

import { workOrderApi } from '../api';
import { titipAwalBuatWo } from '../usulan/titipan';
import { BuatWorkOrderGarduScreen } from './BuatWorkOrderGarduScreen';
import { HalamanModulWo } from './HalamanModulWo';
import { UsulanWoScreen } from './UsulanWoScreen';
import { WorkOrderScreen } from './WorkOrderScreen';

const minta = jest.spyOn(apiClient, 'get');
const buat = jest.spyOn(workOrderApi, 'buatUntukGardu');

function buka(layar: ReactElement): void {
  renderPiece(layar);
  layOutHeader();
}

// Once only, since it takes the open replica's file away.
beforeAll(emptyPhone);
beforeEach(() => {
  minta.mockReset().mockRejectedValue(new Error('Network Error'));
  setSinyal(true);
});

test.each<[layar: () => ReactElement, role: Role, judul: string]>([
  [() => <WorkOrderScreen />, 'PEGAWAI', 'Tidak ada akses'],
  [() => <BuatWorkOrderGarduScreen awal="" />, 'HAR_KONSTRUKSI', 'Tidak ada akses'],
  [() => <UsulanWoScreen />, 'MANAGER_UP3', 'Tidak ada akses'],
  [() => <HalamanModulWo kelompok="GARDU" />, 'YANTEK', 'Khusus pemantau'],
])('%#: a role without the right is told so, and nothing is asked of the server', (layar, role, judul) => {
  signIn({ role });
  buka(layar());
  expect(screen.getByText(judul)).toBeTruthy();
  expect(minta).not.toHaveBeenCalled();
});

test('when the answer is lost the form stays, and the next press asks before it makes the work orders again', async () => {
  signIn({ role: 'TL_ULP' });
  const gardu = {
    id: 'g1',
    kodeGardu: 'LWK-1',
    ulp: 'Kota',
    ulpKey: 'KOTA',
    subUlp: null,
    penyulang: null,
    alamat: null,
  };
  const isi = {
    modul: 'penyeimbangan_gardu',
    catatan: 'Pindahkan beban',
    alasan: 'BEBAN',
    prioritas: 'TINGGI',
  } as const;
  const awal = titipAwalBuatWo({ ...isi, gardu: [gardu, { ...gardu, id: 'g2', kodeGardu: 'LWK-2' }] });
  buka(<BuatWorkOrderGarduScreen awal={awal} />);
  await untilDrawn(() => screen.queryByText('Buat 2 WO'));
  expect(screen.getByText('Dari usulan pengukuran · satu WO per gardu')).toBeTruthy();

  const tekan = () => fireEvent.press(screen.getByText('Buat 2 WO'));
  const [judul, tunggu] = [
    () => useDialogs.getState().waiting[0]?.title,
    (ada: string) => untilDrawn(() => judul() === ada),
  ];
  const jawab = (label?: string) => {
    const [dialog] = useDialogs.getState().waiting;
    act(() =>
      answerDialog(
        dialog!,
        dialog!.buttons.find((tombol) => tombol.label === label),
      ),
    );
  };
  buat.mockRejectedValueOnce(new Error('Network Error'));
  tekan();
  await tunggu('Work Order belum pasti dibuat');
  jawab();
  expect(screen.getByDisplayValue('Pindahkan beban')).toBeTruthy();

  tekan();
  await tunggu('Buat lagi?');
  expect(buat).toHaveBeenCalledTimes(1);
  buat.mockResolvedValueOnce([]);
  jawab('Buat lagi');
  await tunggu('Work Order belum pasti dibuat');
  expect(buat.mock.calls[1]).toEqual([
    expect.objectContaining({ ...isi, peranPenerima: 'HAR_KONSTRUKSI', asetGarduIds: ['g1', 'g2'], tenggat: null }),
  ]);
});
