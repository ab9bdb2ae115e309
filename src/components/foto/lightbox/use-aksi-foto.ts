import { useEffect, useState } from 'react';

import type { HeaderHttp } from '@/shared/auth/header-sesi';
import { bolehMenyimpan, mintaIzinGaleri, simpanKeGaleriTersedia } from '@/shared/foto/album/izin';
import { unduhFotoKeGaleri } from '@/shared/foto/album/simpan';
import { bagikanFoto } from '@/shared/foto/bagikan-foto';
import { failureText, log } from '@/shared/monitoring/log';
import { showDialog, type DialogButton } from '@/shared/ui/dialog/dialog';
import { hapticError, hapticLight, hapticSuccess } from '@/shared/ui/haptics';
import { useLamaBaca } from '@/shared/ui/lama-baca';
import { useSatuPerSatu } from '@/shared/util/use-satu-per-satu';
import { useTerpasang } from '@/shared/util/use-terpasang';

import { BUKA_PENGATURAN, tampilkanAlbumTakTersedia, tampilkanIzinAlbumDitolak } from '../dialog-album';

const LAMA_PESAN_MS = 2500;
const GAGAL_UNDUH = 'Foto gagal diunduh. Periksa sinyal lalu coba lagi.';

const TOMBOL_IZIN: DialogButton[] = [{ label: 'Tutup', kind: 'cancel' }, BUKA_PENGATURAN];

export interface Pesan {
  teks: string;
  gagal: boolean;
}

/** Shares and saves the photo of an open lightbox. A save goes on after closing, and then reports only a failure. */
export function useAksiFoto(headers: HeaderHttp | undefined) {
  const [pesan, setPesan] = useState<Pesan | null>(null);
  const lama = useLamaBaca(LAMA_PESAN_MS);
  useEffect(() => {
    if (!pesan) return;
    const timer = setTimeout(() => setPesan(null), lama);
    return () => clearTimeout(timer);
  }, [pesan, lama]);

  const terbuka = useTerpasang();

  const bagikan = useSatuPerSatu(async (url: string) => {
    hapticLight();
    try {
      await bagikanFoto(url, { headers, masihDitunggu: () => terbuka.current });
    } catch (failure) {
      // A failed share shows no message on purpose: nothing is lost, and the button works again.
      log.warn('[galeri] bagikan foto gagal', { err: failureText(failure) });
    }
  });

  const simpan = useSatuPerSatu(async (url: string) => {
    if (!simpanKeGaleriTersedia()) return tampilkanAlbumTakTersedia();
    if (!bolehMenyimpan(await mintaIzinGaleri())) return tampilkanIzinAlbumDitolak(TOMBOL_IZIN);
    try {
      const { masukAlbum } = await unduhFotoKeGaleri(url, headers);
      hapticSuccess();
      setPesan({ teks: masukAlbum ? 'Tersimpan di album Dorirur' : 'Tersimpan di galeri HP', gagal: false });
    } catch (failure) {
      log.warn('[galeri] unduh foto gagal', { err: failureText(failure) });
      hapticError();
      if (terbuka.current) setPesan({ teks: GAGAL_UNDUH, gagal: true });
      else showDialog('Unduh foto', GAGAL_UNDUH);
    }
  });

  return { pesan, bagikan, simpan };
}
