import X from 'lucide-react-native/icons/x';
import { memo, useMemo } from 'react';
import { StyleSheet, View } from 'react-native';

import {
  JudulBaris,
  KepalaTanggal,
  KerangkaBaris,
  LajurBaris,
  TeksBaris,
  TeksKecil,
  TeksStatus,
} from '@/components/daftar/Baris';
import { DaftarKatalog } from '@/components/daftar/DaftarKatalog';
import { useLembarFilter } from '@/components/daftar/konteks-layar';
import { DiBawahKaca } from '@/components/daftar/LayarKaca';
import { LembarDimensi } from '@/components/daftar/LembarDimensi';
import type { Segar } from '@/components/daftar/segar';
import { TEPI } from '@/components/daftar/ukuran';
import { KotakCari } from '@/components/form/KotakCari';
import { labelUlp, rangkai } from '@/features/aset-jtm/format';
import { WARNA_PERHATIAN } from '@/features/aset-jtm/warna';
import { koordinatTerpakai } from '@/shared/geo/koordinat';
import { Chip } from '@/shared/ui/Chip';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';
import { fmtAngka } from '@/shared/util/angka';

import { bukaTiang } from '../../alamat';
import { paramSaringan } from '../../api';
import { labelKualitas, namaUlp, ringkasTiang, seksiPerUlp, type SeksiUlp } from '../../aturan';
import type { useKatalogTiang } from '../../data';
import { KATEGORI_TIANG, type AsetTiang, type RingkasanTiang } from '../../rekaman';
import type { SaringanLayar } from '../../saringan';

interface RekapTiangProps {
  saring: SaringanLayar;
  katalog: ReturnType<typeof useKatalogTiang>;
  segar: Segar;
}

/** The tab "Rekap Data": the poles by unit. The server searches and filters them. */
export function RekapTiang({ saring, katalog, segar }: RekapTiangProps) {
  const { aksen, redup } = useWarna();
  const { saringan, cari, setCari, ubah } = saring;
  const { rows, total, ada, ringkasan } = katalog;
  const seksi = useMemo(() => seksiPerUlp(rows, ringkasan?.perUlp), [rows, ringkasan]);
  const tetap = (
    <>
      <View style={gaya.tepi}>
        <KotakCari value={cari} onChangeText={setCari} accent={aksen} placeholder="Cari nomor atau kode tiang..." />
      </View>
      <View style={[gaya.tepi, gaya.kabar]}>
        <Text variant="keterangan" style={gaya.jumlah}>
          {ada ? `${fmtAngka(total)} tiang` : ''}
        </Text>
        {saringan.status !== '' && (
          <Chip
            label={labelKualitas(saringan.status)}
            aria-label={`Lepas saringan ${labelKualitas(saringan.status)}`}
            terpilih
            ujung={<X size={14} color={redup} />}
            onPress={() => ubah({ status: '' })}
          />
        )}
      </View>
      <Saringan saring={saring} ringkasan={ringkasan} />
    </>
  );
  return (
    <DiBawahKaca tetap={tetap}>
      <DaftarKatalog<AsetTiang, SeksiUlp>
        katalog={katalog}
        objek="tiang"
        pesanOffline="Katalog tiang dimuat langsung dari server dan tidak disalin ke perangkat."
        saringan={paramSaringan(saringan)}
        seksi={seksi}
        kepala={gambarKepala}
        baris={gambarBaris}
        segar={segar}
      />
    </DiBawahKaca>
  );
}

/** The filter sheet. The header's button counts category and unit. */
function Saringan({ saring, ringkasan }: { saring: SaringanLayar; ringkasan: RingkasanTiang | undefined }) {
  const { aksen } = useWarna();
  const { saringan, alih, ubah, reset } = saring;
  const { kategori, ulp } = saringan;
  const jumlah = [kategori, ulp].filter(Boolean).length;
  const { buka, setBuka } = useLembarFilter(jumlah);
  const { perUlp = [], jtm = 0, jtr = 0, total = 0 } = ringkasan ?? {};
  return (
    <LembarDimensi
      visible={buka}
      onClose={() => setBuka(false)}
      accent={aksen}
      activeCount={saring.activeFilters}
      keterangan={`${fmtAngka(total)} tiang`}
      onResetAll={reset}
    >
      {(gambar) =>
        gambar([
          {
            key: 'kategori',
            title: 'Kategori',
            formatLabel: (key) => `Tiang ${key}`,
            options: KATEGORI_TIANG.map((key) => ({ key, count: key === 'JTM' ? jtm : jtr })),
            selected: kategori ? [kategori] : [],
            onToggle(key) {
              const dipilih = KATEGORI_TIANG.find((satu) => satu === key);
              if (dipilih) alih('kategori', dipilih);
            },
            onClear: () => ubah({ kategori: '' }),
          },
          {
            key: 'ulp',
            title: 'ULP',
            formatLabel: (key) => namaUlp({ perUlp }, key),
            options: perUlp.map(({ ulpKey, jumlah: count }) => ({ key: ulpKey, count })),
            selected: ulp ? [ulp] : [],
            onToggle: (key) => alih('ulp', key),
            onClear: () => ubah({ ulp: '' }),
          },
        ])
      }
    </LembarDimensi>
  );
}

const gambarKepala = ({ unit, jumlah }: SeksiUlp) => (
  <KepalaTanggal label={`ULP ${labelUlp(unit)}`} jumlah={jumlah} satuan="tiang" />
);
const gambarBaris = (tiang: AsetTiang) => <TiangCard t={tiang} />;

const TiangCard = memo(function TiangCard({ t }: { t: AsetTiang }) {
  const { id, nomorTiang, kodeTiang, kategori, jumlahTiang, jumlahSaluran, latitude, longitude } = t;
  const batang = jumlahTiang !== null && jumlahTiang > 1 && `${jumlahTiang} batang`;
  return (
    <KerangkaBaris onPress={() => bukaTiang(id)}>
      <LajurBaris
        kanan={
          !koordinatTerpakai(latitude, longitude) && <TeksStatus label="Tanpa koordinat" warna={WARNA_PERHATIAN} />
        }
      >
        <JudulBaris>{nomorTiang || '—'}</JudulBaris>
      </LajurBaris>
      <LajurBaris kanan={<TeksKecil>{rangkai([kategori, batang])}</TeksKecil>}>
        <TeksBaris>{ringkasTiang(t) || 'Jenis belum diisi'}</TeksBaris>
      </LajurBaris>
      <TeksKecil>
        {rangkai([jumlahSaluran > 0 ? `${jumlahSaluran} saluran` : 'belum dipakai saluran', kodeTiang])}
      </TeksKecil>
    </KerangkaBaris>
  );
});

const gaya = StyleSheet.create({
  tepi: { paddingHorizontal: TEPI },
  kabar: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: spacing.md },
  jumlah: { paddingHorizontal: spacing.xs, fontVariant: ['tabular-nums'] },
});
