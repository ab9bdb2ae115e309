import Target from 'lucide-react-native/icons/target';
import X from 'lucide-react-native/icons/x';
import { useState } from 'react';
import { ActivityIndicator, StyleSheet, useWindowDimensions, View, type GestureResponderEvent } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { Image } from '@/platform/image';
import type { Koordinat } from '@/shared/geo/koordinat';
import { failureMessage, log } from '@/shared/monitoring/log';
import type { OcrCoordinateResult } from '@/shared/ocr/types';
import { useLebarAplikasi } from '@/shared/ui/KolomAplikasi';
import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';
import { TombolIkon } from '@/shared/ui/Tombol';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';
import { useTerpasang } from '@/shared/util/use-terpasang';

import { kotakFoto, pitaDiSekitar, type Pita, type TitikKetuk } from './area-ketuk';
import { LapisanHitam } from './LapisanHitam';
import { WARNA_KAMERA } from './warna';

interface TapToOcrProps {
  onClose: () => void;
  imageUri: string;
  /** Only the shape counts. */
  imageWidth?: number;
  imageHeight?: number;
  deviceGps?: Koordinat;
  onFound: (result: OcrCoordinateResult) => void;
  /** The band that is read around a tap, as fractions of the photo. */
  regionWidthPct?: number;
  regionHeightPct?: number;
}

type Keadaan =
  | { status: 'diam' }
  | { status: 'membaca' | 'tidak-ada'; titik: TitikKetuk }
  | { status: 'gagal'; titik: TitikKetuk; pesan: string };

/** For a stamp that the reader didn't find by itself: the user points at it. */
export function TapToOcrModal({ visible, ...props }: TapToOcrProps & { visible: boolean }) {
  return (
    <LapisanHitam visible={visible} onClose={props.onClose}>
      <PilihArea key={props.imageUri} {...props} />
    </LapisanHitam>
  );
}

function PilihArea(props: TapToOcrProps) {
  const { onClose, imageUri, imageWidth, imageHeight, regionWidthPct = 0.75, regionHeightPct = 0.22 } = props;
  const { top, bottom } = useSafeAreaInsets();
  const jendela = { width: useLebarAplikasi(), height: useWindowDimensions().height };
  const kotak = kotakFoto({ width: imageWidth ?? 0, height: imageHeight ?? 0 }, jendela);
  const pita = (titik: TitikKetuk) => pitaDiSekitar(titik, { widthPct: regionWidthPct, heightPct: regionHeightPct });
  const { keadaan, baca } = useBacaArea(props);

  const ketuk = ({ nativeEvent }: GestureResponderEvent) => {
    const titik = { xPct: nativeEvent.locationX / kotak.width, yPct: nativeEvent.locationY / kotak.height };
    const diDalam = Object.values(titik).every((bagian) => bagian >= 0 && bagian <= 1);
    if (diDalam && keadaan.status !== 'membaca') void baca(titik, pita(titik));
  };

  return (
    <>
      <View style={[gaya.kepala, { paddingTop: top + spacing.md }]}>
        <TombolIkon label="Tutup" Icon={X} ukuranIkon={24} warna={WARNA_KAMERA.teks} onPress={onClose} />
        <View style={gaya.lentur}>
          <Text variant="subjudul" role="heading">
            Tap area watermark koordinat
          </Text>
          <Text variant="keterangan" numberOfLines={2} mengecil>
            Sentuh area di foto tempat teks koordinat berada. Kami OCR area kecil sekitar tap kamu.
          </Text>
        </View>
      </View>
      <View style={gaya.tengah}>
        <View style={[gaya.foto, kotak]}>
          <Image uri={imageUri} contentFit="contain" style={kotak} />
          {keadaan.status !== 'diam' && <Tanda titik={keadaan.titik} pita={pita(keadaan.titik)} />}
          {/* Not a button: only a responder tells where it was touched, in a browser too. */}
          <View
            accessible
            role="img"
            aria-label="Foto yang dibaca"
            style={StyleSheet.absoluteFill}
            onStartShouldSetResponder={() => true}
            onResponderRelease={ketuk}
          />
        </View>
      </View>
      <View role="status" aria-live="polite" style={[gaya.kaki, { marginBottom: Math.max(bottom, spacing['2xl']) }]}>
        <BarisPesan keadaan={keadaan} />
      </View>
    </>
  );
}

function useBacaArea({ imageUri, deviceGps, onFound, onClose }: TapToOcrProps) {
  const [keadaan, setKeadaan] = useState<Keadaan>({ status: 'diam' });
  const terbuka = useTerpasang();

  const ditemukan = useFungsiStabil((hasil: OcrCoordinateResult) => {
    log.info('[TapToOcr] Found', { lat: hasil.latitude, lng: hasil.longitude, score: hasil.score });
    setKeadaan({ status: 'diam' });
    onFound(hasil);
    onClose();
  });

  async function baca(titik: TitikKetuk, pita: Pita): Promise<void> {
    setKeadaan({ status: 'membaca', titik });
    try {
      const { ocrCoordinateFromRegion } = await import('@/shared/ocr/coordinate-ocr');
      const hasil = await ocrCoordinateFromRegion(imageUri, pita, deviceGps);
      // The form may have another photo by now.
      if (!terbuka.current) return;
      if (hasil) ditemukan(hasil);
      else setKeadaan({ status: 'tidak-ada', titik });
    } catch (gagal) {
      setKeadaan({ status: 'gagal', titik, pesan: failureMessage(gagal) || 'Unknown error' });
    }
  }

  return { keadaan, baca };
}

const persen = (bagian: number) => `${bagian * 100}%` as const;

function Tanda({ titik, pita }: { titik: TitikKetuk; pita: Pita }) {
  const letakPita = {
    left: persen(pita.originXPct),
    top: persen(pita.originYPct),
    width: persen(pita.widthPct),
    height: persen(pita.heightPct),
  };
  return (
    <>
      <View style={[gaya.pita, letakPita]} />
      <View style={[gaya.silang, { left: persen(titik.xPct), top: persen(titik.yPct) }]}>
        <View style={[gaya.palang, { width: SILANG, height: 4 }]} />
        <View style={[gaya.palang, { width: 4, height: SILANG }]} />
        <View style={gaya.cincin} />
      </View>
    </>
  );
}

function BarisPesan({ keadaan }: { keadaan: Keadaan }) {
  switch (keadaan.status) {
    case 'diam':
      return (
        <View style={gaya.pesan}>
          <Target size={20} color={WARNA_KAMERA.aktif} />
          <Text variant="label" numberOfLines={2} mengecil style={gaya.lentur}>
            Tap sekali di area watermark. Jangan ke tengah foto — arahkan ke tulisan koordinat.
          </Text>
        </View>
      );
    case 'membaca':
      return (
        <View style={gaya.pesan}>
          <ActivityIndicator color={WARNA_KAMERA.biru} />
          <Text variant="label">Membaca koordinat...</Text>
        </View>
      );
    case 'tidak-ada':
      return (
        <PesanGagal teks="Tidak ada koordinat di area itu. Coba tap area lain (biasanya di baris angka lat/lng)." />
      );
    case 'gagal':
      return <PesanGagal teks={`Error: ${keadaan.pesan}`} numberOfLines={2} />;
    default:
      return keadaan satisfies never;
  }
}

function PesanGagal({ teks, numberOfLines }: { teks: string; numberOfLines?: number }) {
  return (
    <View style={[gaya.pesan, gaya.gagal]}>
      <Text variant="label" numberOfLines={numberOfLines} style={[gaya.lentur, gaya.teksGagal]}>
        {teks}
      </Text>
    </View>
  );
}

const SILANG = 40;

const gaya = StyleSheet.create({
  kepala: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.xs,
    paddingLeft: spacing.md,
    paddingRight: spacing.xl,
  },
  lentur: { flex: 1 },
  tengah: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  foto: { overflow: 'hidden', borderRadius: radius.lg },
  pita: {
    position: 'absolute',
    borderWidth: 2,
    borderStyle: 'dashed',
    borderRadius: radius.sm,
    borderColor: WARNA_KAMERA.tanda,
  },
  silang: {
    position: 'absolute',
    width: SILANG,
    height: SILANG,
    margin: -SILANG / 2,
    alignItems: 'center',
    justifyContent: 'center',
  },
  palang: { position: 'absolute', borderRadius: 2, backgroundColor: WARNA_KAMERA.tanda },
  cincin: {
    width: 16,
    height: 16,
    borderRadius: radius.full,
    borderWidth: 2,
    borderColor: WARNA_KAMERA.tanda,
    backgroundColor: WARNA_KAMERA.isiTanda,
  },
  kaki: { paddingHorizontal: spacing.lg },
  pesan: {
    minHeight: 60,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.lg,
    padding: spacing.lg,
    borderRadius: radius.lg,
    backgroundColor: WARNA_KAMERA.tombol,
  },
  gagal: { backgroundColor: WARNA_KAMERA.tintGagal },
  teksGagal: { color: WARNA_KAMERA.teksGagal },
});
