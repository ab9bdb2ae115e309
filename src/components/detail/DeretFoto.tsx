import ImageIcon from 'lucide-react-native/icons/image';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { CachedImage, type CachedImageProps } from '@/components/foto/CachedImage';
import { fotoKecil } from '@/shared/foto/foto-kecil';
import { buatGaya } from '@/shared/ui/gaya';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';
import { PUTIH } from '@/shared/ui/warna';
import { gabungTeks } from '@/shared/util/teks';

import { LATAR_LABEL_FOTO } from './warna';

const LEBAR_UBIN = 200;

export interface UbinFoto {
  label: string;
  uri: string | null | undefined;
  /** What an empty place says. */
  kosong?: string;
  onOpen: () => void;
}

interface DeretFotoProps extends Pick<CachedImageProps, 'headers'> {
  foto: readonly UbinFoto[];
  /** Width to height, until a photo has loaded. */
  rasioAwal?: number;
}

/** One row of photos. All tiles have the shape of the tallest photo, so that an upright one isn't cut. */
export function DeretFoto({ foto, headers, rasioAwal = 0.75 }: DeretFotoProps) {
  const palet = useWarna();
  const gaya = gayaDeret(palet);
  const [rasio, setRasio] = useState<Record<string, number>>({});
  const termuat = Object.values(rasio);
  const ubin = [gaya.ubin, { aspectRatio: termuat.length > 0 ? Math.min(...termuat) : rasioAwal }];

  function catatRasio(label: string, { width, height }: { width: number; height: number }): void {
    if (width > 0 && height > 0) setRasio((lama) => ({ ...lama, [label]: width / height }));
  }

  return (
    <View style={gaya.deret}>
      {foto.map(({ label, uri, kosong, onOpen }, nomor) => (
        <Sentuh
          key={nomor}
          aria-label={gabungTeks(': ', [`Foto ${label}`, !uri && kosong])}
          disabled={!uri}
          gayaMati={gaya.utuh}
          onPress={onOpen}
          style={ubin}
        >
          {uri ? (
            <CachedImage
              uri={fotoKecil(uri, LEBAR_UBIN)}
              headers={headers}
              onLoad={({ source }) => catatRasio(label, source)}
              style={StyleSheet.absoluteFill}
            />
          ) : (
            <>
              <ImageIcon size={20} color={palet.redup} />
              {kosong && (
                <Text variant="keterangan" style={gaya.kosong}>
                  {kosong}
                </Text>
              )}
            </>
          )}
          <Text variant="keterangan" numberOfLines={1} style={[gaya.label, uri ? gaya.pil : null]}>
            {label}
          </Text>
        </Sentuh>
      ))}
    </View>
  );
}

const gayaDeret = buatGaya((palet) =>
  StyleSheet.create({
    deret: { flexDirection: 'row', gap: spacing.sm },
    ubin: {
      flex: 1,
      alignItems: 'center',
      justifyContent: 'center',
      overflow: 'hidden',
      borderRadius: radius.lg,
      backgroundColor: palet.permukaanMuda,
    },
    utuh: { opacity: 1 },
    kosong: { textAlign: 'center' },
    label: {
      position: 'absolute',
      top: spacing.sm,
      left: spacing.sm,
      paddingHorizontal: spacing.md,
      fontWeight: '600',
    },
    pil: { paddingVertical: 1, borderRadius: radius.pill, color: PUTIH, backgroundColor: LATAR_LABEL_FOTO },
  }),
);
