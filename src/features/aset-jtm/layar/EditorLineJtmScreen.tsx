import { useQueryClient } from '@tanstack/react-query';
import { router, Stack } from 'expo-router';
import UtilityPole from 'lucide-react-native/icons/utility-pole';
import WifiOff from 'lucide-react-native/icons/wifi-off';
import { useEffect, useMemo, useState } from 'react';
import { StyleSheet, View, useWindowDimensions } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { useUnsavedGuard } from '@/components/form/use-unsaved-guard';
import { CLIPPED } from '@/platform/keyboard';
import { normalizeError } from '@/shared/api/client';
import { useTerhubung } from '@/shared/network/net';
import { showDialog } from '@/shared/ui/dialog/dialog';
import { hapticSuccess } from '@/shared/ui/haptics';
import { TINGGI_BILAH } from '@/shared/ui/header/tinggi';
import { KeadaanKosong, KeadaanMemuat } from '@/shared/ui/Keadaan';
import { radius, spacing } from '@/shared/ui/token';
import { Tombol } from '@/shared/ui/Tombol';
import { useSaatDiDepan } from '@/shared/ui/use-saat-di-depan';
import { gabungTeks } from '@/shared/util/teks';

import { alamatSegmen } from '../alamat';
import { AreaPeta } from '../bagian/editor/AreaPeta';
import { PanelEditor } from '../bagian/editor/PanelEditor';
import { useAsetJtmLines } from '../data/lines';
import { useLineMenurutId, useSegmenAwal, useWilayahTulisJtm } from '../data/segmen';
import { buatEditor, useEditor, yangAkanHilang, type Editor } from '../editor/keadaan';
import { simpanLine } from '../editor/kirim';
import { ukuranPanel } from '../editor/panel';
import { useLineTertinggal } from '../editor/tertinggal';
import type { JtmLine } from '../rekaman';

/** Opens the editor on a stored line, or with an empty id on a new one. */
export function EditorLineJtmScreen({ id }: { id: string }) {
  const { top } = useSafeAreaInsets();
  const terhubung = useTerhubung();
  const { lines } = useAsetJtmLines();
  const { data: awal, isLoading, error } = useSegmenAwal(id, useLineMenurutId(lines, id).kunci);

  // Only the opening needs a connection. An open editor stays open, so that a lost signal doesn't lose the picked poles.
  const [editor, setEditor] = useState<Editor | null>(null);
  if (!editor && (id ? awal : terhubung)) setEditor(buatEditor(awal ?? null));

  function isi() {
    if (editor) return <EditorLine editor={editor} lines={lines} />;
    if (!terhubung) {
      const pesan = 'Editor line JTM memakai tiang terbaru dari server. Sambungkan internet lalu buka lagi.';
      return <KeadaanKosong Icon={WifiOff} judul="Butuh koneksi" pesan={pesan} />;
    }
    if (!id || isLoading) return <KeadaanMemuat />;
    const pesan = error
      ? normalizeError(error).message
      : 'Line ini tidak ada di wilayah Anda — mungkin sudah diganti nama atau dihapus.';
    return <KeadaanKosong Icon={UtilityPole} judul="Line JTM tidak ditemukan" pesan={pesan} />;
  }

  const simpan = editor && <TombolSimpan editor={editor} />;
  return (
    <View style={[gaya.layar, { paddingTop: top + TINGGI_BILAH }]}>
      <Stack.Screen options={{ title: id ? 'Ubah Line JTM' : 'Tambah Line JTM', headerRight: () => simpan }} />
      {isi()}
    </View>
  );
}

function EditorLine({ editor, lines }: { editor: Editor; lines: readonly JtmLine[] }) {
  const { height } = useWindowDimensions();
  const { bottom } = useSafeAreaInsets();
  const panel = useMemo(() => ukuranPanel(height, bottom), [height, bottom]);

  useLineTertinggal(editor);
  const { data: daftarWilayah } = useWilayahTulisJtm();
  useEffect(() => {
    if (daftarWilayah) editor.ubah({ daftarWilayah });
  }, [editor, daftarWilayah]);

  return (
    <>
      <AreaPeta editor={editor} lines={lines} panel={panel} />
      <PanelEditor editor={editor} panel={panel} />
      <JalanKeluar editor={editor} />
    </>
  );
}

/** Asks before unsaved work is left, and leads to the line's detail once all of it is saved. */
function JalanKeluar({ editor }: { editor: Editor }) {
  const { hilang, busy, selesai, adaTiangBaru } = useEditor(editor, (keadaan) => ({
    hilang: yangAkanHilang(keadaan),
    adaTiangBaru: keadaan.dibuat.length > 0,
    busy: keadaan.berjalan.includes('simpan'),
    selesai: keadaan.selesai,
  }));
  const saatDiDepan = useSaatDiDepan();
  const { allowLeave } = useUnsavedGuard({
    dirty: hilang !== null,
    busy,
    title: 'Ada yang belum disimpan',
    message: gabungTeks(' ', [
      `Kalau keluar sekarang, ${hilang} hilang.`,
      adaTiangBaru && 'Tiang baru yang sudah dibuat tetap ada.',
    ]),
  });

  useEffect(() => {
    if (selesai === null) return;
    allowLeave();
    // The detail that opened the editor gets the new id, since a renamed line no longer has its old one.
    saatDiDepan(() => router.dismissTo(alamatSegmen(selesai)));
  }, [selesai, allowLeave, saatDiDepan]);
  return null;
}

function TombolSimpan({ editor }: { editor: Editor }) {
  const client = useQueryClient();
  const berjalan = useEditor(editor, (keadaan) => keadaan.berjalan);

  async function simpan(): Promise<void> {
    const id = await simpanLine(editor, client);
    if (id === undefined) return;
    hapticSuccess();
    // A pole or segment that is still being created will belong to the line too.
    const keadaan = editor.baca();
    if (yangAkanHilang(keadaan) === null && keadaan.berjalan.length === 0) return editor.ubah({ selesai: id });
    showDialog('Line JTM tersimpan', 'Perubahan yang Anda buat selagi menyimpan belum ikut. Ketuk Simpan sekali lagi.');
  }

  return (
    <Tombol
      label="Simpan"
      ukuran="kecil"
      sibuk={berjalan.includes('simpan')}
      disabled={berjalan.length > 0}
      style={gaya.simpan}
      onPress={simpan}
    />
  );
}

const gaya = StyleSheet.create({
  // The lowered panel reaches below the screen.
  layar: { flex: 1, ...CLIPPED },
  simpan: { paddingHorizontal: spacing.xl, borderRadius: radius.pill },
});
