import { useRef, useState } from 'react';
import { Keyboard } from 'react-native';

import { hasilTakPasti } from '@/shared/api/client';
import { authApi } from '@/shared/auth/auth-api';
import { setelahResetPassword } from '@/shared/auth/kredensial';
import { useHitungMundur } from '@/shared/util/use-hitung-mundur';

import {
  type IsianReset,
  JEDA_KIRIM_ULANG,
  kekurangan,
  KODE_DITOLAK,
  KODE_MUNGKIN_TERPAKAI,
  kodeDitolak,
  pesanGagalReset,
} from './lupa-password';

interface Keadaan extends IsianReset {
  /** Where the code went, partly hidden by the server. */
  nomor: string;
  sibuk: boolean;
  pesan: string | null;
}

const AWAL: Keadaan = {
  langkah: 'identifier',
  identifier: '',
  nomor: '',
  kode: '',
  passwordBaru: '',
  konfirmasi: '',
  sibuk: false,
  pesan: null,
};

/** Holds the steps of a password reset: the account, the code, the new password. */
export function useLupaPassword(identifierAwal: string) {
  const [keadaan, setKeadaan] = useState({ ...AWAL, identifier: identifierAwal });
  const [jeda, setJeda] = useHitungMundur();
  const takTerjawab = useRef(false);
  const { langkah, identifier, nomor, kode, passwordBaru, sibuk } = keadaan;
  const kurang = kekurangan(keadaan);
  const ubah = (perubahan: Partial<Keadaan>) => setKeadaan((kini) => ({ ...kini, ...perubahan }));

  const minta = async (permintaan: () => Promise<Partial<Keadaan>>) => {
    // On a small phone the keyboard would hide the error message.
    Keyboard.dismiss();
    ubah({ sibuk: true, pesan: null });
    const hasil = await permintaan().catch((failure: unknown) => ({ pesan: pesanGagalReset(failure) }));
    ubah({ ...hasil, sibuk: false });
  };

  /** Asks for a code and returns the phone number that it was sent to. */
  const mintaKode = async (nomorTadi = '') => {
    const { maskedPhone = nomorTadi } = await authApi.forgotPasswordWa.startOtp(identifier);
    setJeda(JEDA_KIRIM_ULANG);
    takTerjawab.current = false;
    return maskedPhone;
  };

  /** The server checks the code only here, together with the new password. */
  const simpan = async (): Promise<Partial<Keadaan>> => {
    try {
      await authApi.forgotPasswordWa.verifyAndReset({ identifier, otp: kode, newPassword: passwordBaru });
      await setelahResetPassword(identifier);
      return { langkah: 'done' };
    } catch (failure) {
      if (kodeDitolak(failure)) {
        return { langkah: 'otp', pesan: takTerjawab.current ? KODE_MUNGKIN_TERPAKAI : KODE_DITOLAK };
      }
      takTerjawab.current ||= hasilTakPasti(failure);
      throw failure;
    }
  };

  const lanjut = () => {
    if (sibuk) return;
    if (kurang !== null) return ubah({ pesan: kurang });
    switch (langkah) {
      case 'identifier':
        return minta(async () => ({ langkah: 'otp', kode: '', nomor: await mintaKode() }));
      case 'otp':
        return ubah({ langkah: 'password', pesan: null });
      case 'password':
        return minta(simpan);
      case 'done':
        return;
      default:
        return langkah satisfies never;
    }
  };

  return {
    ...keadaan,
    jeda,
    lengkap: kurang === null,
    ubah,
    /** What the step's button does, and the keyboard's. */
    lanjut,
    kirimUlang: () => minta(async () => ({ kode: '', nomor: await mintaKode(nomor) })),
  };
}

export type AlurReset = ReturnType<typeof useLupaPassword>;
