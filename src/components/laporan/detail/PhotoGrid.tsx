import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';

import { KartuDetail } from '@/components/detail/KartuDetail';
import { useBukaFoto } from '@/components/detail/LayarDetail';
import { CachedImage } from '@/components/foto/CachedImage';
import { FotoQueueBadge } from '@/components/sync/FotoQueueBadge';
import { usePendingFotoMap } from '@/shared/foto-queue/hooks';
import type { LaporanType } from '@/shared/foto-queue/jenis';
import { fotoTampil, type AlamatFoto, type FotoTampil, type GrupFoto } from '@/shared/laporan/foto-grup';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';

import { EmptyRow, teksHitungan } from './KartuRincian';
import { MUNGKIN_MENYUSUL, useFotoDitunggu, useTungguFoto } from './use-tunggu-foto';

interface KartuFotoLaporanProps {
  judul: string;
  laporanType: LaporanType;
  laporanId: string;
  groups: readonly GrupFoto[];
  /** The groups of which the module's form demands a photo. */
  wajib: readonly string[];
  /** Those that needn't have one, though in most reports they do. */
  lazim?: readonly string[];
  alamat: AlamatFoto;
}

/** The card with a report's own photos, those that still wait in the upload queue included. */
export function KartuFotoLaporan(props: KartuFotoLaporanProps) {
  const { judul, laporanType, laporanId, groups, wajib, lazim = [], alamat } = props;
  const antre = usePendingFotoMap(laporanType, laporanId);
  const ditunggu = useFotoDitunggu();
  const kabar = (key: string) =>
    wajib.includes(key) ? 'belum sampai' : lazim.includes(key) ? MUNGKIN_MENYUSUL : undefined;
  const blok = groups
    .map((grup) => ({ ...grup, kabar: kabar(grup.key), foto: fotoTampil(grup, { id: laporanId, alamat, antre }) }))
    .filter((satu) => satu.foto.length > 0 || (ditunggu && satu.kabar));
  useTungguFoto(blok.some(({ foto }) => foto.length === 0));
  return (
    <KartuDetail judul={judul} keterangan={teksHitungan(blok.flatMap(({ foto }) => foto).length, 'foto')}>
      {/* A long title leaves the badge no room in its row. */}
      <View style={gaya.isi}>
        {blok.length === 0 ? <EmptyRow text="Belum ada foto" /> : <PhotoGrid blok={blok} />}
        <FotoQueueBadge laporanId={laporanId} />
      </View>
    </KartuDetail>
  );
}

/** Two groups share a row, so that before and after stand side by side. A group alone takes the whole width. */
function PhotoGrid({ blok }: { blok: readonly { label: string; kabar?: string; foto: readonly FotoTampil[] }[] }) {
  const bukaFoto = useBukaFoto();
  const galeri = blok.flatMap(({ label, foto }) =>
    foto.map((satu, ke) => ({ foto: satu, url: satu.penuh, label, meta: `Foto ${ke + 1} dari ${foto.length}` })),
  );
  const sendiri = blok.length === 1;
  return (
    <View style={gaya.kisi}>
      {blok.map(({ label, kabar, foto }) => (
        <View key={label} style={[gaya.blok, sendiri && gaya.blokPenuh]}>
          <Text variant="label" warna="sekunder">
            {label}
            <Text variant="keterangan">{` · ${teksHitungan(foto.length, 'foto') ?? kabar}`}</Text>
          </Text>
          <View style={[gaya.deret, sendiri && gaya.deretPenuh]}>
            {foto.map((satu, ke) => (
              <UbinKecil
                key={ke}
                uri={satu.kecil}
                label={`Foto ${label} ${ke + 1}`}
                style={sendiri ? gaya.seperempat : gaya.setengah}
                onPress={() =>
                  bukaFoto(
                    galeri,
                    galeri.findIndex((lain) => lain.foto === satu),
                  )
                }
              />
            ))}
          </View>
        </View>
      ))}
    </View>
  );
}

interface UbinKecilProps {
  uri: string;
  label: string;
  /** Gives it its width. */
  style: StyleProp<ViewStyle>;
  onPress: () => void;
}

/** A square thumbnail that opens its photo. */
export function UbinKecil({ uri, label, style, onPress }: UbinKecilProps) {
  const { permukaanMuda } = useWarna();
  return (
    <Sentuh aria-label={label} onPress={onPress} style={[gaya.ubin, { backgroundColor: permukaanMuda }, style]}>
      <CachedImage uri={uri} style={StyleSheet.absoluteFill} />
    </Sentuh>
  );
}

const gaya = StyleSheet.create({
  isi: { alignItems: 'flex-start', gap: spacing.md },
  kisi: {
    alignSelf: 'stretch',
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'space-between',
    rowGap: spacing.lg,
  },
  blok: { width: '48.5%', gap: spacing.sm },
  blokPenuh: { width: '100%' },
  deret: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  deretPenuh: { columnGap: 5 },
  // Stretched by a row that wraps, it would lose its aspect ratio on a phone.
  ubin: { alignSelf: 'flex-start', aspectRatio: 1, overflow: 'hidden', borderRadius: radius.md },
  setengah: { width: '47.5%' },
  seperempat: { width: '23.5%' },
});
