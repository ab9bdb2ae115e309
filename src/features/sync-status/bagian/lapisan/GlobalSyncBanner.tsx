import { router } from 'expo-router';
import CircleCheck from 'lucide-react-native/icons/circle-check';
import CloudOff from 'lucide-react-native/icons/cloud-off';
import CloudUpload from 'lucide-react-native/icons/cloud-upload';
import TriangleAlert from 'lucide-react-native/icons/triangle-alert';
import X from 'lucide-react-native/icons/x';
import { useEffect, useState } from 'react';
import { StyleSheet } from 'react-native';

import { useBisaTanya } from '@/shared/auth/use-bisa-tanya';
import { useDiscardMark, useSyncPendingCount } from '@/shared/sync/pending-count';
import { useLamaBaca } from '@/shared/ui/lama-baca';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { spacing } from '@/shared/ui/token';
import { TombolIkon } from '@/shared/ui/Tombol';
import { samaDangkal } from '@/shared/util/pembanding';

import {
  bannerAwal,
  bannerSetelahBerubah,
  bannerSetelahDitutup,
  bannerSetelahWaktunya,
  IDLE_HIDE_MS,
  hitungAntre,
  TAHAN_SELESAI_MS,
  teksBanner,
  type MasukanBanner,
} from '../../aturan/banner';
import { HIJAU_TUA, WARNA_PIL } from '../../warna';
import { IsiPil, Pil, TINGGI_PIL } from './Pil';

const IKON = { syncing: CloudUpload, offline: CloudOff, failed: TriangleAlert, done: CircleCheck };

function useMasukan(): MasukanBanner {
  const hitungan = useSyncPendingCount(1500);
  return {
    // The photos of a refused report would keep the banner at "syncing" for ever, and so hide the refusal.
    antre: hitungAntre(hitungan),
    gagal: hitungan.fotoFailed + hitungan.mutationFailed,
    online: useBisaTanya(),
    tandaBuang: useDiscardMark(),
  };
}

/** Tells without being asked that work waits, is being sent, has failed or has just arrived. A tap shows the details. */
export function GlobalSyncBanner() {
  const palet = useWarna();
  const masukan = useMasukan();
  const [keadaan, setKeadaan] = useState(() => bannerAwal(masukan));
  if (!samaDangkal(masukan, keadaan.masukan)) setKeadaan(bannerSetelahBerubah(keadaan, masukan));

  const { tampil } = keadaan;
  const lama = useLamaBaca(tampil === 'done' ? TAHAN_SELESAI_MS : IDLE_HIDE_MS);
  useEffect(() => {
    if (!tampil) return;
    const timer = setTimeout(() => setKeadaan(bannerSetelahWaktunya), lama);
    return () => clearTimeout(timer);
  }, [tampil, lama]);
  if (!tampil) return null;

  const warna = {
    syncing: palet.biru[900],
    offline: palet.kuning[900],
    failed: palet.merah[900],
    done: palet.gelap ? palet.hijau[900] : HIJAU_TUA,
  }[tampil];
  return (
    <Pil warna={WARNA_PIL[tampil]} dibacakan={tampil !== 'syncing'}>
      <Sentuh onPress={() => router.push('/sync-status')} style={gaya.buka}>
        <IsiPil Icon={IKON[tampil]} teks={teksBanner(tampil, masukan)} warna={warna} />
      </Sentuh>
      {tampil !== 'done' && (
        <TombolIkon
          Icon={X}
          label="Sembunyikan kabar sinkron"
          warna={warna}
          sisi={TINGGI_PIL}
          ukuranIkon={14}
          style={gaya.tutup}
          onPress={() => setKeadaan(bannerSetelahDitutup)}
        />
      )}
    </Pil>
  );
}

const gaya = StyleSheet.create({
  buka: { flexShrink: 1, minHeight: TINGGI_PIL, justifyContent: 'center' },
  tutup: { marginLeft: -spacing.md },
});
