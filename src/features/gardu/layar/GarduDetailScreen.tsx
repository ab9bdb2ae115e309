import { useState, type ComponentType } from 'react';
import { StyleSheet } from 'react-native';

import { BilahTab } from '@/components/daftar/BilahTab';
import { JarakKaca, LayarKaca } from '@/components/daftar/LayarKaca';
import { JudulRekaman } from '@/components/detail/JudulRekaman';
import { Memuat } from '@/components/detail/keadaan';
import { DenganLightbox } from '@/components/detail/LayarDetail';
import { STATUS_GARDU_COLOR } from '@/shared/schemas/warna';
import { LayarHeader } from '@/shared/ui/header/LayarHeader';
import { KotakPesan } from '@/shared/ui/KotakPesan';
import { useWarna } from '@/shared/ui/tema';
import { spacing } from '@/shared/ui/token';

import { DetailTab } from '../bagian/detail/DetailTab';
import { GulirTab } from '../bagian/detail/GulirTab';
import { HealthIndexGardu } from '../bagian/health-index/HealthIndexGardu';
import { PengukuranTab } from '../bagian/pengukuran/PengukuranTab';
import { RiwayatTab } from '../bagian/riwayat/RiwayatTab';
import { useGarduDetail } from '../data/kueri';
import { useGarduDetailPS } from '../data/replika';
import type { LocalGardu } from '../rekaman';

const SEMUA_TAB = [
  { key: 'detail', label: 'Detail' },
  { key: 'pengukuran', label: 'Pengukuran' },
  { key: 'health-index', label: 'Health Index' },
  { key: 'riwayat', label: 'Riwayat' },
] as const;
type KunciTab = (typeof SEMUA_TAB)[number]['key'];

const ISI_TAB: Record<KunciTab, ComponentType<{ gardu: LocalGardu }>> = {
  detail: DetailTab,
  pengukuran: PengukuranTab,
  'health-index': HealthIndexTab,
  riwayat: RiwayatTab,
};

function HealthIndexTab({ gardu }: { gardu: LocalGardu }) {
  return (
    <GulirTab>
      <HealthIndexGardu asetId={gardu.id} />
    </GulirTab>
  );
}

/** The replica's record. Where that has no photos, it takes those that the server last sent. */
function useGardu(id: string | null | undefined) {
  const { data: replika, isLoading } = useGarduDetailPS(id);
  const cadangan = useGarduDetail(id);
  const gardu = replika?.eviden.length === 0 && cadangan.data ? { ...replika, eviden: cadangan.data.eviden } : replika;
  return { gardu: gardu ?? (isLoading ? null : cadangan.data), isLoading: isLoading || cadangan.isLoading };
}

/** One substation of the register. Only the shown tab is mounted, so each asks for its data when it is first wanted. */
export function GarduDetailScreen({ id }: { id: string | null | undefined }) {
  const { gardu, isLoading } = useGardu(id);
  const [tab, setTab] = useState<KunciTab>('detail');
  const Isi = ISI_TAB[tab];
  const header = (
    <>
      <LayarHeader judul="Detail Gardu" judulKustom={gardu && <JudulGardu gardu={gardu} />} kembaliKe="/gardu" />
      {gardu && <BilahTab semua={SEMUA_TAB} tab={tab} onChange={setTab} />}
    </>
  );
  return (
    <DenganLightbox>
      <LayarKaca header={header}>{gardu ? <Isi gardu={gardu} /> : <TanpaGardu isLoading={isLoading} />}</LayarKaca>
    </DenganLightbox>
  );
}

function TanpaGardu({ isLoading }: { isLoading: boolean }) {
  return (
    <JarakKaca>
      {isLoading ? (
        <Memuat />
      ) : (
        <KotakPesan
          nada="bahaya"
          judul="Gardu tidak ditemukan"
          pesan="Sync ulang dari daftar gardu untuk ambil data terbaru."
          style={gaya.galat}
        />
      )}
    </JarakKaca>
  );
}

function JudulGardu({ gardu: { kodeGardu, kapasitas, statusGardu, alamat } }: { gardu: LocalGardu }) {
  const { pudar } = useWarna();
  return (
    <JudulRekaman
      judul={kodeGardu}
      sementara="Detail Gardu"
      imbuhan={kapasitas === null ? null : `${kapasitas} kVA`}
      status={statusGardu?.trim().toUpperCase()}
      warnaStatus={STATUS_GARDU_COLOR[statusGardu ?? ''] ?? pudar}
      keterangan={alamat?.trim()}
    />
  );
}

const gaya = StyleSheet.create({ galat: { margin: spacing.lg } });
