import { useEffect, useRef, useState } from 'react';

import type { ShareTarget } from '@/platform/sharing/types';
import { normalizeError } from '@/shared/api/client';
import { pesanTindakan } from '@/shared/auth/tanya-password';
import { ambilBahanBagikan, type BahanBagikan, type JenisBagikan } from '@/shared/laporan/bagikan/bahan';
import { bersihkanSisaBagikan, siapkanFotoBagikan } from '@/shared/laporan/bagikan/foto';
import { bacaKeadaanWa, kirimKeWa } from '@/shared/laporan/bagikan/kirim';
import { teksTertinggal } from '@/shared/laporan/bagikan/tertinggal';
import { failureText, log } from '@/shared/monitoring/log';
import { isOnline } from '@/shared/network/net';
import { showDialog } from '@/shared/ui/dialog/dialog';
import { setelahSheetTertutup } from '@/shared/ui/sheet/antrean-sheet';
import { useMasihDiSini } from '@/shared/ui/use-masih-di-sini';
import { gabungTeks } from '@/shared/util/teks';

export const JUDUL_BAGIKAN = 'Bagikan ke WhatsApp';

const TEKS_BUTUH_INTERNET = 'Butuh internet untuk membagikan';

interface Keadaan {
  tahap: 'diam' | 'memuat' | 'pilih' | 'siapkan' | 'kirim';
  bahan: BahanBagikan;
  /** What the message lacks. Empty when it has all. */
  kurang: string;
  /** The installed apps, the chosen one first. */
  aplikasi: readonly ShareTarget[];
  /** How many of the photos are ready or have failed. Null until the user has asked for them. */
  selesai: number | null;
}

const AWAL: Keadaan = {
  tahap: 'diam',
  bahan: { teks: '', foto: [], fotoLebih: 0 },
  kurang: '',
  aplikasi: [],
  selesai: null,
};

function beritahuGagalMuat(failure: unknown): void {
  const { status, isNetworkError } = normalizeError(failure);
  if (status === 404) {
    showDialog(
      'Tidak bisa dibagikan',
      'Data ini belum ada di server atau di luar wilayah Anda. Kalau baru dibuat, tunggu sampai terkirim.',
    );
  } else if (isNetworkError) showDialog(JUDUL_BAGIKAN, TEKS_BUTUH_INTERNET);
  else showDialog('Gagal menyiapkan', pesanTindakan(failure));
}

const teksFotoLebih = ({ foto, fotoLebih }: BahanBagikan) =>
  fotoLebih > 0 && `Hanya ${foto.length} dari ${foto.length + fotoLebih} foto yang bisa ikut sekali kirim.`;

const teksFotoGagal = (gagal: number, total: number) =>
  gagal > 0 && `${gagal} dari ${total} foto gagal disiapkan dan tidak ikut terkirim.`;

export type BagikanWa = ReturnType<typeof useBagikanWa>;

/** The steps of sharing one record: load its message, let the user choose, fetch the photos, hand it over. */
export function useBagikanWa(jenis: JenisBagikan, id: string, bagian: readonly string[] = []) {
  const [keadaan, setKeadaan] = useState(AWAL);
  const { tahap, bahan, aplikasi } = keadaan;
  const ubah = (patch: Partial<Keadaan>) => setKeadaan((lama) => ({ ...lama, ...patch }));
  const masihDiSini = useMasihDiSini();
  const persiapan = useRef<AbortController>(null);
  useEffect(() => () => persiapan.current?.abort(), []);

  async function mulai() {
    if (tahap !== 'diam') return;
    if (!isOnline()) return showDialog(JUDUL_BAGIKAN, TEKS_BUTUH_INTERNET);
    ubah({ tahap: 'memuat' });
    try {
      const tertinggal = await teksTertinggal([id, ...bagian]);
      const [isi, terpasang] = await Promise.all([ambilBahanBagikan(jenis, id), bacaKeadaanWa()]);
      // On a weak signal the user may be filling in a form over this screen by now, and the sheet or a dialog would cover that.
      if (!masihDiSini()) return ubah({ tahap: 'diam' });
      const kurang = gabungTeks(' ', [tertinggal, teksFotoLebih(isi)]);
      if (isi.teks || isi.foto.length > 0)
        return ubah({ tahap: 'pilih', bahan: isi, kurang, aplikasi: terpasang, selesai: null });
      showDialog(JUDUL_BAGIKAN, 'Tidak ada isi yang bisa dibagikan.');
    } catch (failure) {
      if (masihDiSini()) beritahuGagalMuat(failure);
    }
    ubah({ tahap: 'diam' });
  }

  async function serahkan(berkas: readonly string[], gagal: number) {
    try {
      const hasil = await kirimKeWa(aplikasi[0], { text: bahan.teks, files: berkas });
      const pesan = [
        hasil === 'copied' &&
          `Teks sudah disalin${berkas.length > 0 ? ' dan fotonya diunduh' : ''}. Tempel di WhatsApp.`,
        hasil !== 'cancelled' && teksFotoGagal(gagal, bahan.foto.length),
      ].filter(Boolean);
      if (pesan.length > 0) showDialog(JUDUL_BAGIKAN, pesan.join(' '));
    } catch (failure) {
      log.warn('[bagikan-wa] membuka WhatsApp gagal', { jenis, error: failureText(failure) });
      showDialog('Gagal membuka WhatsApp', normalizeError(failure).message);
    }
    ubah({ tahap: 'diam' });
  }

  function kirim(berkas: readonly string[] = [], gagal = 0) {
    ubah({ tahap: 'kirim' });
    setelahSheetTertutup(() => void serahkan(berkas, gagal));
  }

  async function kirimDenganFoto() {
    persiapan.current = new AbortController();
    const batal = persiapan.current.signal;
    ubah({ tahap: 'siapkan', selesai: 0 });
    await bersihkanSisaBagikan();
    const { berkas, gagal, dibatalkan } = await siapkanFotoBagikan(bahan.foto, {
      batal,
      onProgres: (selesai) => ubah({ selesai }),
    });
    if (dibatalkan) return;
    if (berkas.length > 0) return kirim(berkas, gagal);
    ubah({ tahap: 'diam' });
    setelahSheetTertutup(() =>
      showDialog('Foto gagal disiapkan', 'Semua foto gagal diunduh. Kirim teksnya saja?', [
        { label: 'Batal', kind: 'cancel' },
        { label: 'Kirim teks saja', onPress: () => kirim() },
      ]),
    );
  }

  return {
    ...keadaan,
    mulai,
    /** The sheet still takes taps while it slides away; only the first one counts. */
    pilih: (mode: 'teks' | 'foto') => {
      if (tahap !== 'pilih') return;
      if (mode === 'foto') void kirimDenganFoto();
      else kirim();
    },
    gantiAplikasi: () => ubah({ aplikasi: [...aplikasi].reverse() }),
    tutup: () => {
      if (tahap === 'kirim') return;
      persiapan.current?.abort();
      ubah({ tahap: 'diam' });
    },
  };
}
