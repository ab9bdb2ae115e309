import { router } from 'expo-router';
import Check from 'lucide-react-native/icons/check';
import ClipboardList from 'lucide-react-native/icons/clipboard-list';
import Clock from 'lucide-react-native/icons/clock';
import CloudDownload from 'lucide-react-native/icons/cloud-download';
import CloudUpload from 'lucide-react-native/icons/cloud-upload';
import MapPin from 'lucide-react-native/icons/map-pin';
import PenLine from 'lucide-react-native/icons/pen-line';
import User from 'lucide-react-native/icons/user';
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';

import { CachedImage } from '@/components/foto/CachedImage';
import { useFotoGagal } from '@/components/foto/use-foto-gagal';
import { Lencana } from '@/shared/ui/Chip';
import { buatGaya } from '@/shared/ui/gaya';
import type { Ikon } from '@/shared/ui/ikon';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { fontSize, radius, spacing } from '@/shared/ui/token';
import { useSekarang } from '@/shared/util/use-sekarang';

import { potongCatatan } from '../teks';
import type { ItemTugas } from '../tugas/item';
import { ruteDetailTugas, urlFotoMini } from '../tugas/rute';
import { labelStatusTampil } from '../tugas/status';
import { adaDrafLaporan, jenisPendekTugas, judulKartuTugas, labelPrioritasTugas, waktuKartuTugas } from '../tugas/teks';
import { chipStatusTema, warnaPrioritasKartu, warnaStatusTampil } from '../warna';

const TAHAN_MS = 350;
const PANJANG_CATATAN = 90;

/** What a screen where several tasks can be chosen tells each card. */
export interface PilihTugas {
  aktif: boolean;
  /** This task may be chosen. */
  bisa: boolean;
  terpilih: boolean;
  onToggle: () => void;
  /** Begins choosing, with this task. */
  onMulai: () => void;
}

interface KartuTugasDaftarProps {
  tugas: ItemTugas;
  /** The distance to the task, in words. */
  jarak?: string | null;
  /** Whoever watches others' work sees who does it, instead of how far it is. */
  pemantau?: boolean;
  tersimpanOffline?: boolean;
  pilih?: PilihTugas;
}

/** A task in the task box. */
export const KartuTugasDaftar = memo(function KartuTugasDaftar(props: KartuTugasDaftarProps) {
  const { tugas, pilih } = props;
  const palet = useWarna();
  const gaya = gayaKartu(palet);
  const status = chipStatusTema(warnaStatusTampil(tugas.statusTampil), palet.gelap);
  const labelStatus = labelStatusTampil(tugas.statusTampil);
  const catatan = potongCatatan(tugas.ringkasan, PANJANG_CATATAN);
  // Only while tasks are being chosen.
  const pilihan = pilih?.aktif ? pilih : null;

  return (
    <Sentuh
      role={pilihan ? 'checkbox' : 'button'}
      aria-label={`${tugas.jenisLabel} ${tugas.kode}, ${labelStatus}`}
      aria-checked={pilihan?.terpilih}
      disabled={pilihan?.bisa === false}
      delayLongPress={TAHAN_MS}
      onPress={pilihan ? pilihan.onToggle : () => router.push(ruteDetailTugas(tugas))}
      onLongPress={pilih?.bisa && !pilihan ? pilih.onMulai : undefined}
      gayaDitekan={gaya.ditekan}
      style={[gaya.kartu, tugas.terlambat && gaya.terlambat, pilihan?.terpilih && gaya.terpilih]}
    >
      <FotoTugas tugas={tugas} centang={pilihan?.bisa ? pilihan.terpilih : null} />
      <View style={gaya.isi}>
        <View style={gaya.baris}>
          <Text variant="subjudul" numberOfLines={1} style={gaya.judul}>
            {judulKartuTugas(tugas)}
          </Text>
          <Lencana
            label={labelStatus}
            awal={<View style={[gaya.titik, { backgroundColor: status.fg }]} />}
            warna={status.fg}
            style={[gaya.status, { backgroundColor: status.bg }]}
          />
        </View>
        <Text variant="keterangan" numberOfLines={1}>
          {`${tugas.kode} · ${jenisPendekTugas(tugas)}`}
        </Text>
        <BarisMeta {...props} />
        {catatan ? (
          <Text variant="keterangan" numberOfLines={1} style={gaya.catatan}>
            {catatan}
          </Text>
        ) : null}
      </View>
    </Sentuh>
  );
});

/** How urgent the task is, whose or how far, and what the phone has of it. */
function BarisMeta({ tugas, jarak, pemantau, tersimpanOffline }: KartuTugasDaftarProps) {
  const palet = useWarna();
  const gaya = gayaKartu(palet);
  const waktu = waktuKartuTugas(tugas, useSekarang());
  const prioritas = labelPrioritasTugas(tugas);
  const warnaPrioritas = warnaPrioritasKartu(tugas.prioritas, palet);
  return (
    <View style={gaya.meta}>
      {prioritas && warnaPrioritas && (
        <Lencana label={prioritas} warna={warnaPrioritas.fg} style={{ backgroundColor: warnaPrioritas.bg }} />
      )}
      {waktu && (
        <Meta Icon={Clock} teks={waktu} warna={tugas.terlambat ? palet.bahaya : palet.redup} tebal={tugas.terlambat} />
      )}
      {pemantau
        ? tugas.peran && <Meta Icon={User} teks={tugas.peran.replaceAll('_', ' ')} warna={palet.redup} />
        : jarak && <Meta Icon={MapPin} teks={jarak} warna={palet.aksen} />}
      {tugas.dilaporkan && <Meta Icon={CloudUpload} teks="Laporan belum terkirim" warna={palet.redup} />}
      {adaDrafLaporan(tugas) && <Meta Icon={PenLine} teks="Ada draft laporan" warna={palet.info} />}
      {tersimpanOffline && <Meta Icon={CloudDownload} teks="Siap offline" warna={palet.okTeks} />}
    </View>
  );
}

function Meta({ Icon, teks, warna, tebal }: { Icon: Ikon; teks: string; warna: string; tebal?: boolean }) {
  const gaya = gayaKartu(useWarna());
  return (
    <View style={gaya.butir}>
      <Icon size={12} color={warna} />
      <Text variant="keterangan" style={[gaya.teksButir, { color: warna }, tebal && gaya.tebal]}>
        {teks}
      </Text>
    </View>
  );
}

/** The task's photo with the tick over it, or an icon where there is no photo. */
function FotoTugas({ tugas, centang }: { tugas: ItemTugas; centang: boolean | null }) {
  const palet = useWarna();
  const gaya = gayaKartu(palet);
  const uri = urlFotoMini(tugas);
  const [gagal, saatGagal] = useFotoGagal(uri);
  return (
    <View style={gaya.foto}>
      {uri && !gagal ? (
        <CachedImage uri={uri} onError={saatGagal} style={StyleSheet.absoluteFill} />
      ) : (
        <ClipboardList size={24} color={palet.pudar} />
      )}
      {centang !== null && (
        <View style={[gaya.centang, centang && gaya.tercentang]}>
          {centang && <Check size={14} color={palet.teksDiAksen} />}
        </View>
      )}
    </View>
  );
}

const gayaKartu = buatGaya((palet) =>
  StyleSheet.create({
    kartu: {
      flexDirection: 'row',
      gap: spacing.lg,
      padding: spacing.lg,
      borderWidth: 1,
      borderRadius: radius.xl,
      borderColor: palet.garisKartu,
      backgroundColor: palet.permukaan,
    },
    terlambat: { borderColor: palet.bahaya },
    terpilih: { borderWidth: 2, borderColor: palet.aksen, backgroundColor: palet.aksenTintPilih },
    ditekan: { opacity: 0.85 },
    isi: { flex: 1, gap: 3 },
    baris: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
    judul: { flex: 1, fontSize: fontSize.sm },
    // Half of the row is enough for the code of a substation, which a long status would cut short.
    status: { maxWidth: '50%' },
    titik: { width: 6, height: 6, borderRadius: 3 },
    meta: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: spacing.md, rowGap: 3 },
    butir: { maxWidth: '100%', flexDirection: 'row', alignItems: 'center', gap: 3 },
    teksButir: { flexShrink: 1 },
    tebal: { fontWeight: '700' },
    catatan: { fontStyle: 'italic' },
    foto: {
      width: 68,
      height: 68,
      alignItems: 'center',
      justifyContent: 'center',
      overflow: 'hidden',
      borderRadius: radius.lg,
      backgroundColor: palet.permukaanMuda,
    },
    centang: {
      position: 'absolute',
      top: spacing.xs,
      left: spacing.xs,
      width: 22,
      height: 22,
      alignItems: 'center',
      justifyContent: 'center',
      borderWidth: 2,
      borderRadius: radius.full,
      borderColor: palet.kontrol,
      backgroundColor: palet.permukaan,
    },
    tercentang: { borderColor: palet.aksenIsi, backgroundColor: palet.aksenIsi },
  }),
);
