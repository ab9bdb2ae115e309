import { Stack } from 'expo-router';
import { createContext, use, useCallback, useEffect, useRef, useState, type ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { TombolSegarkan, useKontrolSegar, type Segar } from '@/components/daftar/segar';
import type { LightboxImage } from '@/components/foto/lightbox/jenis';
import { PhotoLightbox } from '@/components/foto/lightbox/PhotoLightbox';
import type { FotoMetaRef } from '@/shared/foto/foto-meta';
import { FotoMetaProvider } from '@/shared/foto/FotoMetaProvider';
import { useAuthToken } from '@/shared/foto/use-auth-token';
import { TINGGI_BILAH_DUA_BARIS } from '@/shared/ui/header/tinggi';
import { spacing } from '@/shared/ui/token';

import { ActionBar, type ButirBilah } from './ActionBar';

const TANPA: never[] = [];

type BukaFoto = (images: readonly LightboxImage[], index: number) => void;
const KonteksFoto = createContext<BukaFoto>(() => {});

/** Opens the lightbox of the detail screen around the caller, on one of these photos. */
export const useBukaFoto = (): BukaFoto => use(KonteksFoto);

/** One lightbox for all the photos inside it, which `useBukaFoto` opens. */
export function DenganLightbox({ children }: { children: ReactNode }) {
  const token = useAuthToken();
  const [tayang, setTayang] = useState<{ images: readonly LightboxImage[]; index: number } | null>(null);
  const bukaFoto = useCallback<BukaFoto>((images, index) => setTayang({ images, index }), []);
  return (
    <>
      <KonteksFoto value={bukaFoto}>{children}</KonteksFoto>
      <PhotoLightbox
        visible={tayang !== null}
        images={tayang?.images ?? TANPA}
        initialIndex={tayang?.index ?? 0}
        authToken={token}
        onClose={() => setTayang(null)}
      />
    </>
  );
}

interface LayarDetailProps {
  /** It is shown in the header instead of the route's title. */
  judul?: ReactNode;
  kanan?: ReactNode;
  /** The buttons at the foot. Without any there is no bar. */
  bilah?: readonly ButirBilah[];
  sibuk?: boolean;
  /** Why an action has failed. It heads the page, which scrolls up to it. */
  galat?: ReactNode;
  /** The stored photos of the page, which get blurred previews. */
  foto?: readonly FotoMetaRef[];
  /** Lets the user read the record again: by pulling down, or with a mouse by a button in the header. */
  segar?: Segar;
  children: ReactNode;
}

/** The page of one record: a column of cards under the stack's header, an action bar, and one lightbox for all its photos. */
export function LayarDetail({
  judul,
  kanan,
  bilah = TANPA,
  sibuk = false,
  galat,
  foto = TANPA,
  segar,
  children,
}: LayarDetailProps) {
  const { top, bottom } = useSafeAreaInsets();
  const token = useAuthToken();

  const gulir = useRef<ScrollView>(null);
  const adaGalat = !!galat;
  useEffect(() => {
    if (adaGalat) gulir.current?.scrollTo({ y: 0 });
  }, [adaGalat]);

  const tinggiHeader = top + TINGGI_BILAH_DUA_BARIS;
  const kontrolSegar = useKontrolSegar(segar, tinggiHeader);
  const tombolKanan = segar ? (
    <View style={gaya.kanan}>
      <TombolSegarkan segar={segar} />
      {kanan}
    </View>
  ) : (
    kanan
  );

  const tepi = {
    paddingTop: tinggiHeader + spacing.lg,
    paddingBottom: spacing.xl + (bilah.length > 0 ? 0 : bottom),
  };
  return (
    <FotoMetaProvider records={foto} authToken={token}>
      <Stack.Screen options={{ headerTitle: judul ? () => judul : undefined, headerRight: () => tombolKanan }} />
      <DenganLightbox>
        <View style={gaya.layar}>
          {/* A card may hold a sheet with a text field. Its buttons must work while the keyboard is up. */}
          <ScrollView
            ref={gulir}
            keyboardShouldPersistTaps="handled"
            refreshControl={kontrolSegar}
            contentContainerStyle={[gaya.kolom, tepi]}
          >
            {galat}
            {children}
          </ScrollView>
          {bilah.length > 0 && <ActionBar butir={bilah} sibuk={sibuk} />}
        </View>
      </DenganLightbox>
    </FotoMetaProvider>
  );
}

const gaya = StyleSheet.create({
  layar: { flex: 1 },
  kanan: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  kolom: { flexGrow: 1, gap: spacing.md, paddingHorizontal: spacing.lg },
});
