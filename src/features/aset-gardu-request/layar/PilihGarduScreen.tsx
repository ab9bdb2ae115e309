import { router, type Href } from 'expo-router';
import Building from 'lucide-react-native/icons/building';
import SearchX from 'lucide-react-native/icons/search-x';
import { memo, useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { JudulBaris, KerangkaBaris, LajurBaris, TeksBaris, TeksKecil, TeksStatus } from '@/components/daftar/Baris';
import { DaftarSeksi } from '@/components/daftar/DaftarSeksi';
import { EmptyState } from '@/components/daftar/EmptyState';
import { TEPI } from '@/components/daftar/ukuran';
import { KotakCari } from '@/components/form/KotakCari';
import { useGarduList } from '@/features/gardu/data/kueri';
import { useAdaGardu } from '@/features/gardu/data/pilihan';
import { useGarduListPS } from '@/features/gardu/data/replika';
import type { LocalGardu } from '@/features/gardu/rekaman';
import { useAuth } from '@/shared/auth/store';
import { showDialog } from '@/shared/ui/dialog/dialog';
import { JudulLayar } from '@/shared/ui/header/JudulLayar';
import { useAtasIsiModal } from '@/shared/ui/header/tinggi';
import { KeadaanMemuat } from '@/shared/ui/Keadaan';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';
import { fmtAngka } from '@/shared/util/angka';
import { sebutZona } from '@/shared/util/kunci-wilayah';
import { gabungTeks } from '@/shared/util/teks';
import { useDebouncedValue } from '@/shared/util/use-debounced-value';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

import { STATUS_LABEL_ID, type RequestStatus } from '../aturan/model';
import { BATAS_PENGAJUAN, TANPA_KODE, terbukaPerGardu } from '../aturan/rekap';
import { StatusPengajuanTeks } from '../bagian/StatusPengajuan';
import { useListAsetGarduRequests } from '../data';
import { alamatPengajuan } from '../ragam';
import { BELUM_BERKOORDINAT } from '../warna';

const JEDA_CARI_MS = 250;
const PARAMS = { limit: BATAS_PENGAJUAN };
const SEMUA_GARDU = { userUp3: null, userUlp: null, scopeAll: true };

const bukaForm = (gardu: string) => router.push({ pathname: '/gardu/update/pilih', params: { gardu } } satisfies Href);

/** The requests that are open already, so that two people don't change the same substation. */
function useTerbuka() {
  const { data } = useListAsetGarduRequests('update', PARAMS);
  return useMemo(() => terbukaPerGardu(data?.request ?? []), [data]);
}

/** Picks the substation whose data are to be changed. */
export function PilihGarduScreen() {
  const atas = useAtasIsiModal();
  const terbuka = useTerbuka();
  const denganUlp = useAuth(({ user }) => user?.role !== 'TL_ULP');
  const [teks, setTeks] = useState('');
  const dicari = useDebouncedValue(teks.trim(), JEDA_CARI_MS);
  const { data: gardus, isLoading } = useGarduListPS(dicari, { kolom: 'pilihan' });
  const takKetemu = dicari !== '' && !isLoading && gardus.length === 0;
  const belumAda = useAdaGardu(SEMUA_GARDU, { enabled: takKetemu }) === false;
  // This also fetches the register into the table that the list falls back to.
  useGarduList(undefined, { enabled: gardus.length === 0 && !isLoading && !dicari });

  const pilih = useFungsiStabil(({ id, kodeGardu }: LocalGardu) => {
    const ada = terbuka.get(id);
    if (!ada) return bukaForm(id);
    showDialog(
      `${kodeGardu || TANPA_KODE} sudah punya pengajuan`,
      `Status: ${STATUS_LABEL_ID[ada.status]}. Lanjutkan pengajuan itu supaya tidak ada dua perubahan yang saling menimpa.`,
      [
        { label: 'Batal', kind: 'cancel' },
        { label: 'Buat baru', onPress: () => bukaForm(id) },
        { label: 'Lihat pengajuan', onPress: () => router.push(alamatPengajuan('update', ada.id)) },
      ],
    );
  });
  const seksi = useMemo(() => [{ title: '', data: gardus }], [gardus]);
  const baris = useMemo(
    () => (gardu: LocalGardu) => (
      <GarduRow gardu={gardu} tampilUlp={denganUlp} status={terbuka.get(gardu.id)?.status} onPress={pilih} />
    ),
    [denganUlp, terbuka, pilih],
  );
  return (
    <View style={[gaya.layar, { paddingTop: atas + spacing.md }]}>
      <JudulLayar judul="Pilih Gardu" />
      <View style={gaya.kepala}>
        <KotakCari
          value={teks}
          onChangeText={setTeks}
          placeholder="Cari kode, alamat, atau penyulang"
          returnKeyType="search"
          autoCorrect={false}
        />
        {gardus.length > 0 && (
          <Text variant="keterangan">
            {`${fmtAngka(gardus.length)} gardu${dicari ? ` cocok dengan "${dicari}"` : ''}`}
          </Text>
        )}
      </View>
      <DaftarSeksi
        seksi={seksi}
        baris={baris}
        saringan={dicari}
        ListEmptyComponent={
          isLoading ? <KeadaanMemuat /> : <TidakAda dicari={belumAda ? '' : dicari} onHapus={() => setTeks('')} />
        }
      />
    </View>
  );
}

function TidakAda({ dicari, onHapus }: { dicari: string; onHapus: () => void }) {
  return (
    <EmptyState
      Icon={dicari ? SearchX : Building}
      variant="compact"
      title="Tidak ada gardu ditemukan"
      subtitle={
        dicari ? `Tidak ada gardu yang cocok dengan "${dicari}".` : 'Data aset gardu belum tersinkron. Coba lagi nanti.'
      }
      actionLabel={dicari ? 'Hapus pencarian' : undefined}
      onAction={onHapus}
    />
  );
}

interface GarduRowProps {
  gardu: LocalGardu;
  tampilUlp: boolean;
  /** The status of the substation's open request, if there is one. */
  status: RequestStatus | undefined;
  onPress: (gardu: LocalGardu) => void;
}

const GarduRow = memo(function GarduRow({ gardu, tampilUlp, status, onPress }: GarduRowProps) {
  const { kodeGardu, alamat, penyulang, zona, segmen, ulp, kapasitas, latitude, longitude } = gardu;
  const letak = gabungTeks(' · ', [penyulang && `Penyulang ${penyulang}`, zona && sebutZona(zona)]);
  const unit = gabungTeks(' · ', [tampilUlp && ulp && `ULP ${ulp}`, segmen]);
  const tanpaTitik = latitude === null || longitude === null;
  return (
    <KerangkaBaris onPress={() => onPress(gardu)}>
      <LajurBaris kanan={status && <StatusPengajuanTeks status={status} />}>
        <JudulBaris lanjutan={alamat}>{kodeGardu || TANPA_KODE}</JudulBaris>
      </LajurBaris>
      <LajurBaris kanan={kapasitas === null ? null : <TeksKecil>{`${fmtAngka(kapasitas)} kVA`}</TeksKecil>}>
        <TeksBaris>{letak || '—'}</TeksBaris>
      </LajurBaris>
      {(unit || tanpaTitik) && (
        <LajurBaris kanan={tanpaTitik && <TeksStatus label="Belum ada koordinat" warna={BELUM_BERKOORDINAT} />}>
          <TeksKecil>{unit}</TeksKecil>
        </LajurBaris>
      )}
    </KerangkaBaris>
  );
});

const gaya = StyleSheet.create({
  layar: { flex: 1 },
  kepala: { gap: spacing.sm, paddingHorizontal: TEPI },
});
