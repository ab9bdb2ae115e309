import { renderHook, waitFor } from '@testing-library/react-native';

import { emptyPhone } from '@/testing/phone';
import { signIn } from '@/testing/sign-in';

import { useMulaiOtomatis } from './use-mulai-otomatis';

test('a screen that is left while the outbox is read opens no form any more', async () => {
  await emptyPhone();
  signIn({ role: 'HAR_ROW' });
  const buka = jest.fn();
  function tampilkan(id: string) {
    const temuan = { id, klasifikasi: 'VEGETASI' };
    return renderHook(() => useMulaiOtomatis({ diminta: true, siap: true, temuan, fokus: true, buka }));
  }
  tampilkan('ditinggalkan').unmount();
  tampilkan('t1');
  await waitFor(() => expect(buka).toHaveBeenCalled());
  expect(buka.mock.calls).toEqual([['/eksekusi-row/create?fromTemuan=t1']]);
});
