/*
 * Draws menu entries in two forms, as tiles in a grid and as rows in a card. Both take the same
 * kind of item and share the heading, the icon and the info badge. Where an entry leads isn't
 * decided here, as a press goes to the caller's handler. A disabled entry turns grey and shows no
 * info.
 */
import ChevronRight from 'lucide-react-native/icons/chevron-right';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { usePembesaranMuat } from '@/components/daftar/ukuran';
import { BarisItem } from '@/shared/ui/BarisItem';
import { Lencana } from '@/shared/ui/Chip';
import { buatGaya } from '@/shared/ui/gaya';
import { Kartu } from '@/shared/ui/Kartu';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { fontSize, spacing } from '@/shared/ui/token';

import type { BagianMenu, ItemKisi } from '../../menu/kisi';
import { ikonModul, latarIkon, warnaBeranda } from '../../warna';

/** A titled section of tiles, three in a row. */
export function BagianKisi({ judul, items, onPress }: BagianMenu & { onPress: (item: ItemKisi) => void }) {
  const gaya = gayaKisi(useWarna());
  return (
    <View>
      <JudulBagian judul={judul} />
      <View style={gaya.kisi}>
        {items.map((item) => (
          <View key={item.key} style={gaya.sel}>
            <KartuModul item={item} onPress={() => onPress(item)} />
          </View>
        ))}
      </View>
    </View>
  );
}

/**
 * The tile draws the short name if there is one. Screen readers get the full title instead, with
 * the subtitle, which isn't drawn, as a hint.
 */
function KartuModul({ item, onPress }: { item: ItemKisi; onPress: () => void }) {
  const gaya = gayaKisi(useWarna());
  const { title, pendek, subtitle, disabled, info, infoLengkap } = item;
  // A disabled entry reads "Title, segera" whatever its info. With info "2 draft" an active one
  // reads "Title, 2 draft", unless infoLengkap is given and takes its place. Without info the
  // filter drops the empty part, so no comma trails the title.
  const label = [title, disabled ? 'segera' : info && (infoLengkap ?? info)].filter(Boolean).join(', ');
  return (
    <Kartu
      aria-label={label}
      accessibilityHint={subtitle}
      disabled={disabled}
      onPress={onPress}
      style={gaya.ubin}
      gayaDitekan={gaya.ditekan}
      gayaMati={gaya.mati}
    >
      <View style={gaya.atas}>
        <IkonModul item={item} />
        {!disabled && info ? <Info teks={info} /> : null}
      </View>
      <Text
        variant="label"
        warna={disabled ? 'redup' : 'teks'}
        numberOfLines={2}
        maxFontSizeMultiplier={usePembesaranMuat()}
        style={gaya.nama}
      >
        {pendek ?? title}
      </Text>
    </Kartu>
  );
}

/** A titled group of rows, for what a caller adds to a menu. */
export function KelompokModul({ judul, children }: { judul: string; children: ReactNode }) {
  const gaya = gayaKisi(useWarna());
  // The card has no padding and hides its overflow, so rows reach its edges and are clipped by its
  // round corners.
  return (
    <View>
      <JudulBagian judul={judul} />
      <Kartu style={gaya.kelompok}>{children}</Kartu>
    </View>
  );
}

interface BarisModulProps {
  /**
   * A row stands alone, so it asks for no key; a caller that lists several sets it on the element.
   */
  item: Omit<ItemKisi, 'key'>;
  /**
   * Leaves out the line beneath the row, which would otherwise double the card's edge.
   */
  terakhir: boolean;
  onPress: () => void;
  /**
   * The badge before the arrow. A row shows this one and not the info of its item.
   */
  info?: string;
}

export function BarisModul({ item, terakhir, onPress, info }: BarisModulProps) {
  const palet = useWarna();
  // The end of the row tells whether it can be pressed: "SEGERA" on a disabled row, otherwise an
  // arrow with the optional badge before it.
  const ujung = item.disabled ? (
    <Text variant="rubrik">SEGERA</Text>
  ) : (
    <>
      {info ? <Info teks={info} /> : null}
      <ChevronRight size={18} color={warnaBeranda(palet).panah} />
    </>
  );
  return (
    <BarisItem
      aria-label={`${item.title}, ${item.subtitle}`}
      awal={<IkonModul item={item} />}
      judul={item.title}
      keterangan={item.subtitle}
      ujung={ujung}
      disabled={item.disabled}
      onPress={onPress}
      style={!terakhir && gayaKisi(palet).pemisah}
    />
  );
}

/**
 * The heading role lets screen readers jump from section to section.
 */
function JudulBagian({ judul }: { judul: string }) {
  return (
    <Text variant="rubrik" role="heading" style={gayaKisi(useWarna()).judul}>
      {judul}
    </Text>
  );
}

/**
 * A disabled entry ignores its own colours and gets the greys of the palette, so it looks the same
 * in tiles and rows.
 */
function IkonModul({ item: { Icon, color, bg, disabled } }: Pick<BarisModulProps, 'item'>) {
  const palet = useWarna();
  return (
    <View style={[gayaKisi(palet).ikon, { backgroundColor: disabled ? palet.abu[100] : latarIkon(palet, color, bg) }]}>
      <Icon size={18} strokeWidth={2.2} color={disabled ? palet.pudar : ikonModul(palet, color)} />
    </View>
  );
}

/**
 * The badge may shrink, so that a long text doesn't push the icon of a tile aside.
 */
function Info({ teks }: { teks: string }) {
  const palet = useWarna();
  const gaya = gayaKisi(palet);
  return <Lencana label={teks} warna={palet.kuning[800]} style={gaya.info} gayaLabel={gaya.teksInfo} />;
}

/**
 * Each cell is padded by spacing.xs and the grid has a negative margin of the same size, so the
 * outer tiles line up with the heading. Three cells of 33.33% come to 99.99%, which keeps the
 * third from wrapping. A tile grows to the height of its cell, so the tiles of one row end level.
 */
const gayaKisi = buatGaya((palet) =>
  StyleSheet.create({
    judul: { marginBottom: spacing.md, letterSpacing: 0.8, textTransform: 'uppercase' },
    kisi: { flexDirection: 'row', flexWrap: 'wrap', margin: -spacing.xs },
    sel: { width: '33.33%', padding: spacing.xs },
    ubin: {
      flexGrow: 1,
      minHeight: 92,
      gap: spacing.md,
      padding: 9,
      borderWidth: StyleSheet.hairlineWidth,
      borderRadius: 14,
      borderColor: warnaBeranda(palet).tepiUbin,
    },
    ditekan: { backgroundColor: warnaBeranda(palet).ubinDitekan },
    mati: { opacity: 0.55 },
    atas: { flexDirection: 'row', alignItems: 'flex-start', justifyContent: 'space-between', gap: 2 },
    // "Penyeimbangan" has to fit into a third of a narrow phone.
    nama: { fontSize: fontSize.xs, lineHeight: 16 },
    ikon: { width: 34, height: 34, alignItems: 'center', justifyContent: 'center', borderRadius: 10 },
    info: { flexShrink: 1, paddingHorizontal: 5, backgroundColor: palet.kuning[100] },
    teksInfo: { fontSize: fontSize.badge, lineHeight: 14, fontWeight: '700' },
    kelompok: { padding: 0, borderRadius: 14, overflow: 'hidden' },
    pemisah: { borderBottomWidth: 0.5, borderBottomColor: palet.garis },
  }),
);
