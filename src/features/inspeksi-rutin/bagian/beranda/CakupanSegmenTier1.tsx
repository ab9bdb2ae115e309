import { useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { KartuDasbor, KartuDashboard } from '@/components/dasbor/KartuDashboard';
import { PerluTindakan } from '@/components/dasbor/status';
import { BilahKemajuan } from '@/shared/ui/BilahKemajuan';
import { KeadaanMemuat } from '@/shared/ui/Keadaan';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';
import { Tombol } from '@/shared/ui/Tombol';
import { persen } from '@/shared/util/angka';
import { gabungTeks } from '@/shared/util/teks';
import { useHariIniWita } from '@/shared/util/use-hari-ini-wita';

import {
  BATAS_TERLAMBAT_HARI,
  kategoriSegmen,
  ringkasCakupan,
  TARGET_HARI,
  type KategoriCakupan,
  type UmurSegmen,
} from '../../aturan/cakupan';
import type { SegmenSemesta } from '../../aturan/segmen';
import { useSemestaSegmen } from '../../data/semesta';
import type { KunjunganSegmen } from '../../rekaman-server';
import { KATEGORI_UMUR } from '../../warna';

const MAKS_BARIS = 50;

const KARTU = (
  [
    ['TERLAMBAT', `> ${BATAS_TERLAMBAT_HARI} hari tidak disusuri`],
    ['JATUH_TEMPO', `${TARGET_HARI + 1}–${BATAS_TERLAMBAT_HARI} hari`],
    ['BELUM_PERNAH', 'Belum ada kunjungan'],
  ] as const
).map(([key, keterangan]) => ({ key, keterangan, ...KATEGORI_UMUR[key] }));

interface CakupanSegmenTier1Props {
  /** When each segment was last patrolled. Undefined until that is known. */
  cakupan: readonly KunjunganSegmen[] | undefined;
  memuat: boolean;
}

/** Which segments of the area are due for a patrol, and how many are within their target. */
export function CakupanSegmenTier1({ cakupan, memuat }: CakupanSegmenTier1Props) {
  const hariIni = useHariIniWita();
  const semesta = useSemestaSegmen();
  const ids = useMemo(() => semesta?.map(({ id }) => id) ?? [], [semesta]);
  const segmen = useMemo(
    () => (cakupan && ids.length > 0 ? kategoriSegmen(ids, cakupan, hariIni) : null),
    [ids, cakupan, hariIni],
  );
  const [dipilih, setDipilih] = useState<KategoriCakupan | null>(null);
  if (!cakupan || !semesta || !segmen) return memuat || !semesta ? <KeadaanMemuat style={gaya.memuat} /> : null;

  const milik = (kategori: KategoriCakupan) => segmen.filter((satu) => satu.kategori === kategori);
  const kartu = KARTU.find(({ key }) => key === dipilih);
  return (
    <>
      <PerluTindakan
        kartu={KARTU}
        jumlah={KARTU.map(({ key }) => milik(key).length)}
        aktif={kartu?.key}
        onPilih={(key) => setDipilih(key === dipilih ? null : (key as KategoriCakupan))}
      />
      {kartu && (
        <DaftarSegmen judul={kartu.label} rows={milik(kartu.key)} semesta={semesta} onTutup={() => setDipilih(null)} />
      )}
      <KartuTargetTriwulan ids={ids} cakupan={cakupan} />
    </>
  );
}

interface DaftarSegmenProps {
  judul: string;
  rows: readonly UmurSegmen[];
  semesta: readonly SegmenSemesta[];
  onTutup: () => void;
}

/** The segments of one class, the longest unvisited first. */
function DaftarSegmen({ judul, rows, semesta, onTutup }: DaftarSegmenProps) {
  const { garisHalus } = useWarna();
  const infoSegmen = useMemo(() => new Map(semesta.map((satu) => [satu.id, satu])), [semesta]);
  const lebih = rows.length - MAKS_BARIS;
  return (
    <KartuDashboard
      judul={`Segmen ${judul} · ${rows.length}`}
      kanan={<Tombol label="Tutup" rupa="polos" ukuran="kecil" onPress={onTutup} style={gaya.tutup} />}
    >
      <View>
        {rows.slice(0, MAKS_BARIS).map(({ id, umur }, ke) => {
          const info = infoSegmen.get(id);
          return (
            <View key={id} style={[gaya.baris, ke > 0 && { borderTopWidth: 1, borderTopColor: garisHalus }]}>
              <Text variant="label" style={gaya.nama}>
                {info ? gabungTeks(' · ', [info.penyulang, info.zona, info.segmen]) : id}
                {info?.tergambar === false && (
                  <Text variant="keterangan" style={gaya.biasa}>
                    {'  belum digambar'}
                  </Text>
                )}
              </Text>
              <Text variant="keterangan" style={gaya.angka}>
                {umur === null ? 'belum pernah' : `${umur} hari`}
              </Text>
            </View>
          );
        })}
      </View>
      {lebih > 0 && <Text variant="keterangan">{`+${lebih} segmen lain — daftar lengkap di peta cakupan web.`}</Text>}
    </KartuDashboard>
  );
}

interface KartuTargetTriwulanProps {
  ids: readonly string[];
  cakupan: readonly KunjunganSegmen[];
}

/** How many of the area's segments were patrolled within the target. */
function KartuTargetTriwulan({ ids, cakupan }: KartuTargetTriwulanProps) {
  const hariIni = useHariIniWita();
  const ringkas = useMemo(() => ringkasCakupan(ids, cakupan, hariIni), [ids, cakupan, hariIni]);
  const { total, dalamTarget, jatuhTempo, terlambat, belumPernah } = ringkas;
  return (
    <KartuDasbor>
      <View style={gaya.kepala}>
        <Text variant="subjudul" style={gaya.nama}>
          Target triwulan wilayah
        </Text>
        <Text variant="subjudul" warna="aksen" style={gaya.angka}>
          {persen(dalamTarget, total)}
        </Text>
      </View>
      <BilahKemajuan bagian={dalamTarget / total} />
      <Text variant="keterangan">
        {gabungTeks(' · ', [
          `${dalamTarget} dari ${total} segmen disusuri ≤ ${TARGET_HARI} hari`,
          jatuhTempo > 0 && `${jatuhTempo} lewat jatuh tempo`,
          terlambat > 0 && `${terlambat} terlambat`,
          belumPernah > 0 && `${belumPernah} belum pernah`,
        ])}
      </Text>
    </KartuDasbor>
  );
}

const gaya = StyleSheet.create({
  memuat: { flexGrow: 0 },
  tutup: { marginVertical: -spacing.md, paddingHorizontal: spacing.sm },
  baris: { minHeight: 40, flexDirection: 'row', alignItems: 'center', gap: spacing.md, paddingVertical: spacing.sm },
  nama: { flex: 1 },
  biasa: { fontWeight: '400' },
  angka: { fontVariant: ['tabular-nums'] },
  kepala: { flexDirection: 'row', alignItems: 'baseline', gap: spacing.md },
});
