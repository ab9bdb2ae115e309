import { replaceEqualDeep } from '@tanstack/react-query';
import FileText from 'lucide-react-native/icons/file-text';
import Navigation from 'lucide-react-native/icons/navigation';
import Play from 'lucide-react-native/icons/play';
import { useRef, useState, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { useLayarSempit } from '@/components/daftar/ukuran';
import { CachedImage } from '@/components/foto/CachedImage';
import { buatGaya } from '@/shared/ui/gaya';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';

import { TANPA_TENGGAT } from '../../antrean/teks';
import { sorotkan, useSorotFokus } from '../../sorot';
import { warnaFokusTema, warnaKeadaanTema, warnaPermukaanFokus } from '../../warna';
import { gayaFokus } from '../gaya';
import { useLaporIntip, usePerlihatkan } from '../lembar/konteks';

interface IsiBaris {
  /** Stands in the photo's place when there is none, or none can be loaded. */
  penanda: ReactNode;
  foto?: string | null;
  /** Above the title: that the work is more urgent than its place in the queue tells. */
  tanda?: ReactNode;
  judul: string;
  keadaan?: string | null;
  /** The state's colour in the light theme. */
  warnaKeadaan?: string | null;
  info?: string | null;
  baris3?: string | null;
  waktu?: string | null;
  jarak?: string | null;
  /** Shows the state as a dot with a coloured text. */
  pil?: boolean;
  /** Gives the state a line of its own, below the information. */
  keadaanDiBawah?: boolean;
}

interface AksiBaris {
  aksi: string;
  onAksi: () => void;
  aksiKedua?: { label: string; onPress: () => void } | null;
  onDetail?: () => void;
  onRute?: () => void;
}

export interface BarisAntreanProps extends IsiBaris, AksiBaris {
  /** The key by which the row and its marker are highlighted. */
  kunci: string;
  redup?: boolean;
  pertama: boolean;
  terakhir: boolean;
}

/**
 * Compares the props of a row for `memo`. Each answer puts the whole queue together anew, and a row that says the same as before
 * needn't be drawn again.
 */
export const barisSama = <Props,>(lama: Props, baru: Props): boolean => replaceEqualDeep(lama, baru) === lama;

/** One piece of work in the queue. A tap highlights it, and only then it shows its actions. */
export function BarisAntrean({ kunci, redup, pertama, terakhir, ...isi }: BarisAntreanProps) {
  const disorot = useSorotFokus((toko) => toko.kunci === kunci);
  const gaya = gayaFokus(useWarna());
  const laporIntip = useLaporIntip();
  const perlihatkan = usePerlihatkan();
  const kelompok = useRef<View>(null);
  const sempit = useLayarSempit();
  const { waktu, jarak } = isi;

  function ketuk(): void {
    sorotkan(disorot ? null : kunci);
    // By the next frame the row has grown by its actions, which may lie below the screen.
    if (!disorot) requestAnimationFrame(() => perlihatkan?.(kelompok));
  }
  return (
    <View
      ref={kelompok}
      onLayout={pertama ? laporIntip : undefined}
      style={[
        gaya.kelompok,
        pertama && gaya.kelompokAwal,
        terakhir && gaya.kelompokAkhir,
        disorot && gaya.barisDisorot,
        redup && gaya.barisRedup,
      ]}
    >
      <Sentuh
        testID="baris-antrean"
        aria-selected={disorot}
        onPress={ketuk}
        style={[gaya.baris, sempit && gaya.barisRapat]}
      >
        {isi.foto ? (
          <FotoBaris uri={isi.foto} penanda={isi.penanda} />
        ) : (
          <View style={gaya.tanpaFoto}>{isi.penanda}</View>
        )}
        <View style={gaya.teksBaris}>
          {isi.tanda}
          <Text variant="isi" numberOfLines={1} style={gaya.tebal}>
            {isi.judul}
          </Text>
          <KeadaanDanInfo {...isi} />
          {isi.baris3 ? <BarisKecil teks={isi.baris3} /> : null}
        </View>
        {waktu || jarak ? (
          <View style={gayaBaris.ujung}>
            {/* The day stands over its time, and leaves that room to the title. */}
            {waktu ? (
              <Text variant="keterangan" style={[gaya.angka, gayaBaris.waktu]}>
                {waktu.replace(/ (?=\S+$)/, '\n')}
              </Text>
            ) : null}
            {jarak ? <BarisKecil teks={jarak} angka /> : null}
          </View>
        ) : null}
      </Sentuh>
      {disorot && <BilahAksi {...isi} />}
      {!terakhir && <View style={gaya.pemisah} />}
    </View>
  );
}

/** The row's photo. While it can't be loaded, which is usual without a signal, its marker stands there. */
function FotoBaris({ uri, penanda }: { uri: string; penanda: ReactNode }) {
  const gaya = gayaFokus(useWarna());
  const [gagal, setGagal] = useState(false);
  return (
    <View>
      <CachedImage uri={uri} onError={() => setGagal(true)} onLoad={() => setGagal(false)} style={gaya.fotoBaris} />
      {gagal && <View style={[gaya.tanpaFoto, StyleSheet.absoluteFill]}>{penanda}</View>}
    </View>
  );
}

function BarisKecil({ teks, angka }: { teks: string; angka?: boolean }) {
  const gaya = gayaFokus(useWarna());
  return (
    <Text variant="keterangan" numberOfLines={1} style={angka && gaya.angka}>
      {teks}
    </Text>
  );
}

function KeadaanDanInfo({ keadaan, warnaKeadaan, info, pil, keadaanDiBawah }: IsiBaris) {
  const palet = useWarna();
  const gaya = gayaFokus(palet);
  const warna = warnaKeadaan ? warnaKeadaanTema(warnaKeadaan, palet) : null;
  const berwarna = warna ? [gaya.tebal, { color: warna }] : undefined;
  // A missing deadline isn't worth a mention.
  const disebut = keadaan && keadaan !== TANPA_TENGGAT ? keadaan : null;

  if (keadaanDiBawah) {
    return (
      <>
        {info ? <BarisKecil teks={info} /> : null}
        {disebut ? (
          <Text variant="keterangan" numberOfLines={1} style={berwarna}>
            {disebut}
          </Text>
        ) : null}
      </>
    );
  }
  if (pil) {
    const { abu } = warnaFokusTema(palet);
    return (
      <View style={gaya.barisKeadaan}>
        <View style={[gaya.statusTitik, { backgroundColor: warnaKeadaan ?? abu }]} />
        {/* One text, which is cut off at its end: "Tersimpan · menunggu sinyal" must not lose its second half. */}
        <Text variant="keterangan" numberOfLines={1} style={gaya.menyusut}>
          <Text style={[gaya.tebal, { color: warna ?? abu }]}>{keadaan}</Text>
          {info ? ` · ${info}` : null}
        </Text>
      </View>
    );
  }
  if (!disebut && !info) return null;
  return (
    <Text variant="keterangan" numberOfLines={1}>
      {disebut ? <Text style={berwarna}>{disebut}</Text> : null}
      {disebut && info ? ` · ${info}` : info}
    </Text>
  );
}

function BilahAksi({ aksi, onAksi, aksiKedua, onDetail, onRute }: AksiBaris) {
  const palet = useWarna();
  const gaya = gayaAksi(palet);
  const { biru, redup } = warnaFokusTema(palet);
  return (
    <View style={gaya.bilah}>
      <Sentuh onPress={onAksi} style={[gaya.tombol, gaya.lebar, gaya.utama]}>
        <Play size={13} color={palet.teksDiAksen} fill={palet.teksDiAksen} />
        <Label teks={aksi} warna={palet.teksDiAksen} />
      </Sentuh>
      {aksiKedua && (
        <Sentuh onPress={aksiKedua.onPress} style={[gaya.tombol, gaya.lebar, gaya.kedua]}>
          <Play size={13} color={biru} />
          <Label teks={aksiKedua.label} warna={biru} />
        </Sentuh>
      )}
      {onDetail && (
        <Sentuh
          aria-label="Detail"
          onPress={onDetail}
          style={[gaya.tombol, gaya.garis, aksiKedua ? gaya.ikon : gaya.detail]}
        >
          <FileText size={15} color={redup} />
          {!aksiKedua && <Label teks="Detail" warna={redup} />}
        </Sentuh>
      )}
      {onRute && (
        <Sentuh aria-label="Rute ke lokasi" onPress={onRute} style={[gaya.tombol, gaya.garis, gaya.ikon]}>
          <Navigation size={16} color={redup} />
        </Sentuh>
      )}
    </View>
  );
}

function Label({ teks, warna }: { teks: string; warna: string }) {
  return (
    <Text variant="label" numberOfLines={1} style={[gayaBaris.label, { color: warna }]}>
      {teks}
    </Text>
  );
}

const gayaBaris = StyleSheet.create({
  ujung: { alignItems: 'flex-end', gap: 1 },
  waktu: { textAlign: 'right' },
  label: { flexShrink: 1 },
});

const TINGGI_AKSI = 34;

const gayaAksi = buatGaya((palet) =>
  StyleSheet.create({
    bilah: { flexDirection: 'row', gap: spacing.md, paddingHorizontal: spacing.lg, paddingBottom: spacing.lg },
    tombol: {
      height: TINGGI_AKSI,
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'center',
      gap: spacing.sm,
      borderRadius: radius.md + 2,
    },
    lebar: { flex: 1, paddingHorizontal: spacing.md },
    utama: { backgroundColor: palet.aksenIsi },
    kedua: { borderWidth: 1, borderColor: warnaPermukaanFokus(palet).garisKedua },
    garis: { borderWidth: 1, borderColor: palet.slate[300] },
    detail: { paddingHorizontal: spacing.lg },
    ikon: { width: TINGGI_AKSI },
  }),
);
