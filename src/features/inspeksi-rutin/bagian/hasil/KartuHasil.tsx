import ChevronRight from 'lucide-react-native/icons/chevron-right';
import CircleCheck from 'lucide-react-native/icons/circle-check';
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';

import { CachedImage } from '@/components/foto/CachedImage';
import { fotoKecil } from '@/shared/foto/foto-kecil';
import { KeadaanKosong } from '@/shared/ui/Keadaan';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';
import { useHariIniWita } from '@/shared/util/use-hari-ini-wita';

import type { StatusKirim } from '../../aturan/status-kirim';
import { rincianHasil, ringkasUkurBaris, TEKS_HASIL_KOSONG, terlaluJauh, waktuHasil } from '../../aturan/teks-hasil';
import { LABEL_TINGKAT, tingkatTerburuk } from '../../aturan/ukur';
import type { HasilInspeksi } from '../../rekaman';
import { warnaTingkat } from '../../warna';
import { LencanaKirim, sudahTerkirim } from './LencanaKirim';

const SISI_FOTO = 36;

export interface KartuHasilProps {
  h: HasilInspeksi;
  /** How far the result has got, by `statusHasil`. Without it the card says nothing about that. */
  status?: StatusKirim | null;
  /** The first of its block has no line above it. */
  pertama?: boolean;
  onBuka?: (h: HasilInspeksi) => void;
}

/** One checked point as a row. */
export const KartuHasil = memo(function KartuHasil({ h, status, pertama = true, onBuka }: KartuHasilProps) {
  const { garisHalus, permukaanMuda, pudar } = useWarna();
  const { pengukuran } = h;
  const foto = h.fotoUrl || h.fotoUri;
  const rincian = rincianHasil(h);
  return (
    <Sentuh
      aria-label={`Detail hasil ${h.kondisi === 'TEMUAN' ? 'temuan' : 'baik'}`}
      disabled={!onBuka}
      gayaMati={gaya.utuh}
      onPress={() => onBuka?.(h)}
      style={[gaya.kartu, !pertama && { borderTopWidth: 1, borderTopColor: garisHalus }]}
    >
      {foto ? (
        <CachedImage uri={fotoKecil(foto, SISI_FOTO)} style={gaya.foto} />
      ) : (
        <View style={[gaya.foto, { backgroundColor: permukaanMuda }]} />
      )}
      <View style={gaya.isi}>
        <BarisJudul h={h} terkirim={status !== undefined && sudahTerkirim(status)} />
        {pengukuran?.length ? (
          <Text variant="keterangan" warna="sekunder" numberOfLines={1} style={gaya.angka}>
            {ringkasUkurBaris(pengukuran)}
          </Text>
        ) : null}
        {rincian ? (
          <Text variant="keterangan" numberOfLines={2}>
            {rincian}
          </Text>
        ) : null}
        {status && !sudahTerkirim(status) ? <LencanaKirim status={status} /> : null}
      </View>
      {onBuka && <ChevronRight size={16} color={pudar} />}
    </Sentuh>
  );
});

function BarisJudul({ h, terkirim }: { h: HasilInspeksi; terkirim: boolean }) {
  const { kuning, ok } = useWarna();
  const { objek, kodeGardu, kodeTiang, jarakTiangM } = h;
  return (
    <View style={gaya.judul}>
      <Text variant="label" numberOfLines={1} style={gaya.susut}>
        <Putusan h={h} />
        {objek === 'GARDU' && kodeGardu ? (
          <Text style={[gaya.kode, terlaluJauh(h) && { color: kuning[700] }]}>{`  Gardu ${kodeGardu}`}</Text>
        ) : null}
        {kodeTiang ? <Text style={gaya.kode}>{`  ${kodeTiang}`}</Text> : null}
        {kodeTiang && jarakTiangM !== null ? (
          <Text variant="keterangan" style={gaya.biasa}>{` · ${jarakTiangM} m`}</Text>
        ) : null}
      </Text>
      {terkirim && (
        <View accessible role="img" aria-label="Terkirim">
          <CircleCheck size={13} color={ok} />
        </View>
      )}
      <Text variant="keterangan" numberOfLines={1} style={gaya.waktu}>
        {waktuHasil(h, useHariIniWita())}
      </Text>
    </View>
  );
}

/** The worst level of the measurements, or else what the officer saw. */
function Putusan({ h: { pengukuran, kondisi } }: { h: HasilInspeksi }) {
  const { gelap } = useWarna();
  if (!pengukuran?.length) return <KondisiHasil kondisi={kondisi} />;
  const terburuk = tingkatTerburuk(pengukuran.map(({ tingkat }) => tingkat));
  return <Text style={[gaya.tebal, { color: warnaTingkat(terburuk, gelap) }]}>{LABEL_TINGKAT[terburuk]}</Text>;
}

export function KondisiHasil({ kondisi }: Pick<HasilInspeksi, 'kondisi'>) {
  const { bahaya, hijau } = useWarna();
  const temuan = kondisi === 'TEMUAN';
  return <Text style={[gaya.tebal, { color: temuan ? bahaya : hijau[700] }]}>{temuan ? 'Temuan' : 'Baik'}</Text>;
}

export function KosongHasil() {
  return <KeadaanKosong pesan={TEKS_HASIL_KOSONG} />;
}

const gaya = StyleSheet.create({
  kartu: {
    minHeight: 56,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.lg,
    paddingVertical: spacing.md,
    paddingHorizontal: spacing.lg,
  },
  utuh: { opacity: 1 },
  foto: { width: SISI_FOTO, height: SISI_FOTO, borderRadius: radius.md },
  isi: { flex: 1, gap: 2 },
  // A full date moves below the pole's code, rather than cutting it short on a narrow phone.
  judul: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: spacing.sm },
  susut: { flexShrink: 1 },
  tebal: { fontWeight: '700' },
  kode: { fontWeight: '600' },
  angka: { fontVariant: ['tabular-nums'] },
  biasa: { fontWeight: '400' },
  waktu: { flexShrink: 0, marginLeft: 'auto', fontVariant: ['tabular-nums'] },
});
