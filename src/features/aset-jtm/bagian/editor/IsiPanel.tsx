import { FlashList, type FlashListRef } from '@shopify/flash-list';
import UtilityPole from 'lucide-react-native/icons/utility-pole';
import { memo, useEffect, useMemo, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { BARIS_BERUBAH } from '@/components/daftar/baris-berubah';
import { EmptyState } from '@/components/daftar/EmptyState';
import { FormField } from '@/components/form/FormSection';
import { PilihanSegmen } from '@/components/form/PilihanSegmen';
import { useTerhubung } from '@/shared/network/net';
import { spacing } from '@/shared/ui/token';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

import {
  JENIS_AWAL,
  jenisAwalEfektif,
  peringatanLine,
  ukurBentang,
  type JenisAwal,
  type TiangJalur,
} from '../../editor/isian';
import { galatEditor, useEditor, type Editor } from '../../editor/keadaan';
import { indeksTiang } from '../../editor/susunan';
import { BarisTiang } from './BarisTiang';
import { Identitas } from './Identitas';
import { KartuTiangBaru } from './KartuTiangBaru';
import { Peringatan } from './kendali';
import { TanpaWilayah } from './TanpaWilayah';

const kunciBaris = ({ tiangId }: TiangJalur) => tiangId;

/** The scrolling content of the panel. `ruangBawah` is room at its end, for the part of the panel that is off the screen. */
export const IsiPanel = memo(function IsiPanel({ editor, ruangBawah }: { editor: Editor; ruangBawah: number }) {
  const daftar = useRef<FlashListRef<TiangJalur>>(null);
  const { jalur, gulirKe, awal } = useEditor(editor, (keadaan) => ({
    jalur: keadaan.jalur,
    gulirKe: keadaan.gulirKe,
    awal: jenisAwalEfektif(keadaan),
  }));
  const bentang = useMemo(() => ukurBentang(jalur), [jalur]);

  // The card of a new pole stands below the choice of the start kind, where the line has one.
  const [tinggiPilihanAwal, setTinggiPilihanAwal] = useState(0);
  const gulir = useFungsiStabil((tiangId: string | null) => {
    const index = indeksTiang(jalur, tiangId);
    if (index >= 0) void daftar.current?.scrollToIndex({ index });
    else daftar.current?.scrollToOffset({ offset: awal ? tinggiPilihanAwal : 0, skipFirstItemOffset: true });
  });
  useEffect(() => {
    if (gulirKe) gulir(gulirKe.tiangId ?? null);
  }, [gulir, gulirKe]);

  const tetap = useMemo(
    () => ({
      ListHeaderComponent: <SebelumDaftar editor={editor} onTinggiPilihanAwal={setTinggiPilihanAwal} />,
      ListFooterComponent: <PesanLine editor={editor} />,
      contentContainerStyle: { paddingBottom: ruangBawah },
    }),
    [editor, ruangBawah],
  );

  return (
    <FlashList
      {...tetap}
      ref={daftar}
      data={jalur}
      keyExtractor={kunciBaris}
      renderItem={({ item, index }) => (
        <BarisTiang
          editor={editor}
          tiang={item}
          ke={index}
          nomor={awal === 'percabangan' ? index : index + 1}
          terakhir={index === jalur.length - 1}
          awal={index === 0 ? awal : null}
          bentang={bentang[index] ?? null}
        />
      )}
      ListEmptyComponent={JalurKosong}
      {...BARIS_BERUBAH}
      keyboardShouldPersistTaps="handled"
    />
  );
});

function JalurKosong() {
  return (
    <EmptyState
      variant="compact"
      Icon={UtilityPole}
      title="Jalur masih kosong"
      subtitle="Ketuk tiang di peta, mulai dari pangkal saluran. Urutan ketuk menjadi urutan tiang."
    />
  );
}

const PENJELASAN_AWAL: Record<JenisAwal, string> = {
  percabangan: 'Cabang dari tengah saluran lain: tiang awal milik saluran induk, bernomor 0 dan tidak dihitung.',
  rise_pole:
    'Awal penyulang dari GI/gardu, dipakai bersama penyulang lain: bernomor 1 dan dihitung sebagai tiang saluran ini.',
};

interface SebelumDaftarProps {
  editor: Editor;
  onTinggiPilihanAwal: (tinggi: number) => void;
}

function SebelumDaftar({ editor, onTinggiPilihanAwal }: SebelumDaftarProps) {
  const awal = useEditor(editor, jenisAwalEfektif);
  const calon = useEditor(editor, (keadaan) => keadaan.calon);
  return (
    <View style={gaya.bagian}>
      {awal && (
        <View onLayout={({ nativeEvent }) => onTinggiPilihanAwal(nativeEvent.layout.height + spacing.md)}>
          <FormField label="Tiang awal dipakai saluran lain" hint={PENJELASAN_AWAL[awal]}>
            <PilihanSegmen
              options={JENIS_AWAL}
              value={awal}
              lebar="100%"
              renderLabel={(jenis) => (jenis === 'rise_pole' ? 'Rise pole' : 'Percabangan')}
              onChange={(jenisAwal) => editor.ubah({ jenisAwal })}
            />
          </FormField>
        </View>
      )}
      {calon && <KartuTiangBaru editor={editor} calon={calon} />}
      <Identitas editor={editor} />
    </View>
  );
}

function PesanLine({ editor }: { editor: Editor }) {
  const terhubung = useTerhubung();
  const galat = useEditor(editor, (keadaan) =>
    keadaan.jalur.length > 0 || keadaan.dicoba ? galatEditor(keadaan) : [],
  );
  const { jalur, baruTanpaWilayah } = useEditor(editor, ({ jalur, tersimpan, daftarWilayah }) => ({
    jalur,
    // A stored line stays in its own ULP.
    baruTanpaWilayah: tersimpan.kunci === null && daftarWilayah.length === 0,
  }));
  const peringatan = useMemo(() => peringatanLine(jalur), [jalur]);
  return (
    <View style={gaya.pesan}>
      {!terhubung && <Peringatan merah teks="Tidak ada koneksi — simpan menunggu sinyal." />}
      {terhubung && baruTanpaWilayah && <TanpaWilayah />}
      {galat.map((teks) => (
        <Peringatan key={teks} merah teks={teks} />
      ))}
      {peringatan.map((teks) => (
        <Peringatan key={teks} teks={teks} />
      ))}
    </View>
  );
}

const gaya = StyleSheet.create({
  bagian: { gap: spacing.md, paddingHorizontal: spacing.lg, paddingVertical: spacing.md },
  pesan: { gap: spacing.sm, padding: spacing.lg },
});
