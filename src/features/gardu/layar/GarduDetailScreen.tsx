import { useState, type ComponentType } from 'react';
import { StyleSheet, View } from 'react-native';

import { JarakKaca, LayarKaca } from '@/components/daftar/LayarKaca';
import { DenganLightbox } from '@/components/detail/LayarDetail';
import { STATUS_GARDU_COLOR } from '@/shared/schemas/warna';
import { LayarHeader } from '@/shared/ui/header/LayarHeader';
import { KeadaanMemuat } from '@/shared/ui/Keadaan';
import { KotakPesan } from '@/shared/ui/KotakPesan';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { fontSize, spacing } from '@/shared/ui/token';

import { DetailTab } from '../bagian/detail/DetailTab';
import { GulirTab } from '../bagian/detail/GulirTab';
import { HealthIndexGardu } from '../bagian/health-index/HealthIndexGardu';
import { PengukuranTab } from '../bagian/pengukuran/PengukuranTab';
import { RiwayatTab } from '../bagian/riwayat/RiwayatTab';
import { TeksBerwarna } from '../bagian/TeksBerwarna';
import { useGarduDetail } from '../data/kueri';
import { useGarduDetailPS } from '../data/replika';
import type { LocalGardu } from '../rekaman';

interface Tab {
  label: string;
  Isi: ComponentType<{ gardu: LocalGardu }>;
}

const SEMUA_TAB: readonly [Tab, ...Tab[]] = [
  { label: 'Detail', Isi: DetailTab },
  { label: 'Pengukuran', Isi: PengukuranTab },
  { label: 'Health Index', Isi: HealthIndexTab },
  { label: 'Riwayat', Isi: RiwayatTab },
];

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
  const [tab, setTab] = useState(SEMUA_TAB[0]);
  const header = (
    <>
      <LayarHeader judul="Detail Gardu" judulKustom={gardu && <JudulGardu gardu={gardu} />} kembaliKe="/gardu" />
      {gardu && <TabBar tab={tab} onChange={setTab} />}
    </>
  );
  return (
    <DenganLightbox>
      <LayarKaca header={header}>{gardu ? <tab.Isi gardu={gardu} /> : <TanpaGardu isLoading={isLoading} />}</LayarKaca>
    </DenganLightbox>
  );
}

function TanpaGardu({ isLoading }: { isLoading: boolean }) {
  return (
    <JarakKaca>
      {isLoading ? (
        <KeadaanMemuat pesan="Memuat detail..." />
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
  const status = statusGardu?.trim().toUpperCase();
  const tempat = alamat?.trim();
  return (
    <View>
      <Text role="heading" warna="teks" numberOfLines={1} style={gaya.kode}>
        {kodeGardu}
        {kapasitas !== null && <Text warna="redup" style={gaya.kapasitas}>{` (${kapasitas} kVA)`}</Text>}
      </Text>
      {status || tempat ? (
        <Text warna="redup" numberOfLines={1} style={gaya.subjudul}>
          <TeksBerwarna color={STATUS_GARDU_COLOR[statusGardu ?? ''] ?? pudar} style={gaya.tebal}>
            {status}
          </TeksBerwarna>
          {status && tempat ? ' · ' : ''}
          {tempat}
        </Text>
      ) : null}
    </View>
  );
}

function TabBar({ tab, onChange }: { tab: Tab; onChange: (tab: Tab) => void }) {
  const { aksen } = useWarna();
  return (
    <View role="tablist" style={gaya.bilah}>
      {SEMUA_TAB.map((satu) => {
        const aktif = satu === tab;
        return (
          <Sentuh key={satu.label} role="tab" aria-selected={aktif} onPress={() => onChange(satu)} style={gaya.tab}>
            <Text
              variant="label"
              warna={aktif ? 'aksen' : 'redup'}
              numberOfLines={1}
              adjustsFontSizeToFit
              minimumFontScale={0.85}
              style={aktif ? gaya.tebal : gaya.sedang}
            >
              {satu.label}
            </Text>
            {aktif && <View style={[gaya.garis, { backgroundColor: aksen }]} />}
          </Sentuh>
        );
      })}
    </View>
  );
}

const gaya = StyleSheet.create({
  galat: { margin: spacing.lg },
  kode: { fontSize: fontSize.heading, fontWeight: '700' },
  kapasitas: { fontWeight: '600' },
  subjudul: { fontSize: fontSize.hint },
  tebal: { fontWeight: '700' },
  sedang: { fontWeight: '500' },
  bilah: { flexDirection: 'row' },
  tab: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  garis: { position: 'absolute', left: 0, right: 0, bottom: 0, height: 2 },
});
