import { useQueryClient } from '@tanstack/react-query';
import { useIsFocused } from 'expo-router';
import CircleX from 'lucide-react-native/icons/circle-x';
import Flag from 'lucide-react-native/icons/flag';
import Trash2 from 'lucide-react-native/icons/trash-2';
import { useEffect, useMemo, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { JarakKaca, LayarKaca } from '@/components/daftar/LayarKaca';
import { useSiapkanLayar } from '@/shared/ui/alamat';
import { goBack } from '@/shared/ui/header/go-back';
import { LayarHeader } from '@/shared/ui/header/LayarHeader';
import { KeadaanMemuat } from '@/shared/ui/Keadaan';
import { setelahSheetTertutup } from '@/shared/ui/sheet/antrean-sheet';
import { useIsiTerakhir } from '@/shared/ui/sheet/use-isi-terakhir';
import { StatusBarTema } from '@/shared/ui/StatusBarTema';
import { useWarna } from '@/shared/ui/tema';
import { spacing } from '@/shared/ui/token';
import { useSesudahTransisi } from '@/shared/ui/use-sesudah-transisi';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

import { ruteBeranda } from '../alamat';
import { TEKS_MEMERIKSA_SESI } from '../aturan/beranda';
import { teksRingkasSesi } from '../aturan/cakupan';
import { labelBatalkan, SesiAktif, type LembarAkhir } from '../bagian/sesi/SesiAktif';
import { TandaOffline } from '../bagian/TandaOffline';
import { TombolAksi } from '../bagian/TombolAksi';
import { QK_INSPEKSI } from '../data/kunci';
import { useSesiAktif } from '../data/sesi-aktif';
import { tierSesi, type SesiInspeksi, type Tier } from '../rekaman';

/** The officer's running patrol. Without a tier, of the one that has a session. */
export function SesiAktifScreen({ tier: diminta }: { tier?: '1' | '2' }) {
  // The session of the other tier must never take the place of the one that was shown.
  const [tierTetap, setTierTetap] = useState<Tier | null>(null);
  const { siap, aktif, tier: dipilih, melanjutkan } = useSesiAktif(tierTetap ?? diminta);
  if (tierTetap === null && aktif) setTierTetap(tierSesi(aktif));
  const tier = tierTetap ?? dipilih;

  const client = useQueryClient();
  const [lembar, setLembar] = useState<LembarAkhir | null>(null);
  const bukaLembar = useFungsiStabil((dibuka: LembarAkhir | null) => {
    // The sheet names the findings that go with the patrol, and the server may just have made the last ones.
    if (dibuka === 'batal') void client.invalidateQueries({ queryKey: QK_INSPEKSI.aktifServer });
    setLembar(dibuka);
  });
  const hilang = siap && !melanjutkan && !aktif;
  const sudahMasuk = useSesudahTransisi();
  useSiapkanLayar('/inspeksi-rutin/hasil');

  // A sheet keeps the session that it has just ended, until it has closed.
  const terakhir = useIsiTerakhir(aktif);
  const sesi = aktif ?? (hilang ? terakhir : null);
  const header = useMemo(
    () => (
      <LayarHeader
        judul={`Sesi Patroli · Tier ${tier}`}
        subjudul={aktif ? teksRingkasSesi(aktif.hasil) : undefined}
        kembaliKe={ruteBeranda(tier)}
        onKembali={() => goBack(ruteBeranda(tier))}
        aksi={<AksiHeader sesi={aktif} onLembar={bukaLembar} />}
      />
    ),
    [tier, aktif, bukaLembar],
  );
  return (
    <LayarKaca header={header}>
      <StatusBarTema />
      <TinggalkanLayar selesai={hilang && lembar === null} tier={tier} />
      <JarakKaca>
        {sesi ? (
          <SesiAktif key={sesi.id} sesi={sesi} sudahMasuk={sudahMasuk} lembar={lembar} onLembar={bukaLembar} />
        ) : (
          <KeadaanMemuat pesan={melanjutkan ? TEKS_MEMERIKSA_SESI : 'Memuat…'} />
        )}
      </JarakKaca>
    </LayarKaca>
  );
}

/**
 * Leaves the screen once, and never from under another one: going back would close that instead. It draws nothing, and stands
 * apart because whatever asks for the focus is redrawn on each way back from a form.
 */
function TinggalkanLayar({ selesai, tier }: { selesai: boolean; tier: Tier }): null {
  const terfokus = useIsFocused();
  const ditinggalkan = useRef(false);
  const tinggalkan = useFungsiStabil(() => goBack(ruteBeranda(tier)));
  useEffect(() => {
    if (!selesai || !terfokus || ditinggalkan.current) return;
    // A phone without the patrol asks the server for it from this very moment, and then waits.
    const timer = setTimeout(() => {
      ditinggalkan.current = true;
      setelahSheetTertutup(tinggalkan);
    }, 0);
    return () => clearTimeout(timer);
  }, [selesai, terfokus, tinggalkan]);
  return null;
}

interface AksiHeaderProps {
  sesi: SesiInspeksi | null;
  onLembar: (lembar: LembarAkhir) => void;
}

function AksiHeader({ sesi, onLembar }: AksiHeaderProps) {
  const { bahaya, aksen } = useWarna();
  const kosong = sesi?.hasil.length === 0;
  return (
    <View style={gaya.aksi}>
      <TandaOffline />
      {sesi && (
        <>
          <TombolAksi
            teks={kosong ? 'Hapus' : 'Batalkan'}
            label={labelBatalkan(sesi)}
            Icon={kosong ? Trash2 : CircleX}
            color={bahaya}
            onPress={() => onLembar('batal')}
          />
          <TombolAksi teks="Selesai sesi" Icon={Flag} color={aksen} onPress={() => onLembar('selesai')} />
        </>
      )}
    </View>
  );
}

const gaya = StyleSheet.create({
  aksi: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm, marginRight: -spacing.sm },
});
