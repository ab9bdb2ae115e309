import { act, renderHook } from '@testing-library/react-native';

import { HttpError } from '@/shared/api/http';
import { signIn } from '@/testing/sign-in';

import { useAksi } from './use-aksi';

test.each([
  [401, null],
  [500, 'Server sibuk'],
])(
  'after an action has met a %i and its user has typed the password again, the page says %j',
  async (status, pesan) => {
    signIn('u1', { sesiServer: false });
    const { result } = renderHook(() => useAksi());
    const data = { error: 'Server sibuk' };
    const gagal = new HttpError(data.error, { method: 'PATCH', path: '/', headers: new Headers() }, { status, data });
    await act(() => result.current.jalankanAman(() => Promise.reject(gagal)));
    expect(result.current.galat).toBeTruthy();
    act(() => signIn('u1'));
    expect(result.current.galat).toBe(pesan);
  },
);
