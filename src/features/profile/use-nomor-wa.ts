import { useState } from 'react';
import { Keyboard } from 'react-native';

import { JEDA_KIRIM_ULANG, PANJANG_KODE } from '@/features/auth/lupa-password';
import { showDialog } from '@/shared/ui/dialog/dialog';
import { useHitungMundur } from '@/shared/util/use-hitung-mundur';

import { profileApi, type WaStatus } from './api';
import { friendlyWaError, nomorAktif, nomorSah, pesanGagalVerifikasi } from './whatsapp';

export interface WhatsAppModalProps {
  visible: boolean;
  currentStatus: WaStatus | null;
  onClose: () => void;
  /** The number was verified or removed. */
  onChanged: () => void;
}

interface Keadaan {
  langkah: 'input' | 'otp';
  nomor: string;
  kode: string;
  sibuk: boolean;
  pesan: string | null;
}

const AWAL: Keadaan = { langkah: 'input', nomor: '', kode: '', sibuk: false, pesan: null };

/** Holds the two steps of registering a number: typing it, and typing the code that was sent to it. */
export function useNomorWa({ visible, currentStatus, onClose, onChanged }: WhatsAppModalProps) {
  const [keadaan, setKeadaan] = useState(AWAL);
  const [jeda, setJeda] = useHitungMundur();
  const ubah = (perubahan: Partial<Keadaan>) => setKeadaan((kini) => ({ ...kini, ...perubahan }));
  const { nomor, kode, sibuk } = keadaan;
  const gatewaySiap = currentStatus?.gatewayReady ?? true;
  const sudahAktif = nomorAktif(currentStatus, nomor);

  // The sheet starts over when it opens, and when another number arrives while it is open. On a slow network the first
  // answer may come after the code was asked for, and the code would then have nowhere to go.
  const terdaftar = visible ? (currentStatus?.noWa ?? '') : null;
  const [dimulaiDari, setDimulaiDari] = useState<string | null>(null);
  if (terdaftar !== dimulaiDari) {
    setDimulaiDari(terdaftar);
    const sudahMulai = dimulaiDari === '' && nomor !== '';
    if (terdaftar !== null && !sudahMulai) {
      setKeadaan({ ...AWAL, nomor: terdaftar });
      setJeda(0);
    }
  }

  async function minta(permintaan: () => Promise<void>, jelaskan: (failure: unknown) => string): Promise<void> {
    // On a small phone the keyboard would hide the error message.
    Keyboard.dismiss();
    ubah({ sibuk: true, pesan: null });
    await permintaan().catch((failure: unknown) => ubah({ pesan: jelaskan(failure) }));
    ubah({ sibuk: false });
  }

  function selesai(): void {
    onChanged();
    onClose();
  }

  async function sendOtp(): Promise<void> {
    if (sibuk || !nomorSah(nomor)) return;
    if (!gatewaySiap) return ubah({ pesan: 'Gateway WhatsApp belum ready. Hubungi admin.' });
    await minta(async () => {
      await profileApi.wa.startOtp(nomor);
      // The code belongs to this number, also if the sheet has started over meanwhile.
      ubah({ langkah: 'otp', nomor, kode: '' });
      setJeda(JEDA_KIRIM_ULANG);
    }, friendlyWaError);
  }

  async function verifyOtp(): Promise<void> {
    if (sibuk || kode.length < PANJANG_KODE) return;
    await minta(async () => {
      await profileApi.wa.verify({ noWa: nomor, code: kode }).catch(async (failure: unknown) => {
        // A code counts once. If the answer to an earlier try was lost, the server now calls the right code wrong. But a number
        // that was verified before the code was entered, or may have been, proves nothing.
        if (!currentStatus || sudahAktif) throw failure;
        if (!nomorAktif(await profileApi.wa.status().catch(() => null), nomor)) throw failure;
      });
      selesai();
      showDialog('Berhasil', 'Nomor WhatsApp Anda telah diverifikasi.');
    }, pesanGagalVerifikasi);
  }

  function removeNumber(): void {
    const hapus = () => profileApi.wa.remove().then(selesai, (failure) => ubah({ pesan: friendlyWaError(failure) }));
    showDialog('Hapus nomor WhatsApp?', 'Anda tidak akan bisa reset password via WhatsApp sampai daftar ulang.', [
      { label: 'Batal', kind: 'cancel' },
      { label: 'Hapus', kind: 'destructive', onPress: () => void hapus() },
    ]);
  }

  return { ...keadaan, jeda, gatewaySiap, sudahAktif, ubah, sendOtp, verifyOtp, removeNumber };
}

export type AlurNomorWa = ReturnType<typeof useNomorWa>;
