import MousePointer2 from 'lucide-react-native/icons/mouse-pointer-2';
import Plus from 'lucide-react-native/icons/plus';
import { useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { MapTypeToggle } from '@/components/map/MapTypeToggle';
import type { LatLng } from '@/shared/geo/koordinat';
import { useJenisPeta } from '@/shared/map/use-jenis-peta';
import { Chip } from '@/shared/ui/Chip';
import type { Ikon } from '@/shared/ui/ikon';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';
import { BAYANGAN_MENGAMBANG, PUTIH } from '@/shared/ui/warna';

import { useTiangBingkaiJtm } from '../../data/segmen';
import { useEditor, type Editor } from '../../editor/keadaan';
import type { UkuranPanel } from '../../editor/panel';
import { linesDalam, ZOOM_TIANG, type BingkaiPeta } from '../../editor/peta';
import { idDariKunci } from '../../format';
import { kotakSekitar } from '../../jalur-peta';
import type { JtmLine } from '../../rekaman';
import { latarAktif, latarDiPeta, WARNA_PETA } from '../../warna';
import { EditorJalurMap } from './EditorJalurMap';

const KUNCI_JENIS_PETA = 'dorirur.asetJtm.editor.mapType';

/** The poles in view. Those that this editor created or deleted since the server answered are added or left out. */
function useTiangTerlihat(editor: Editor, bingkai: BingkaiPeta | null) {
  const terlaluJauh = bingkai !== null && bingkai.zoom < ZOOM_TIANG;
  const { data, isFetching, isPlaceholderData, isError } = useTiangBingkaiJtm(terlaluJauh ? null : bingkai);
  // The cache drops the previous frame's answer when the new one fails.
  const [terakhir, setTerakhir] = useState(data);
  if (data && data !== terakhir) setTerakhir(data);

  const { dibuat, dihapus } = useEditor(editor, ({ dibuat, dihapus }) => ({ dibuat, dihapus }));
  const tiang = useMemo(() => {
    if (terlaluJauh) return [];
    const perId = new Map([...dibuat, ...(terakhir?.tiang ?? [])].map((satu) => [satu.id, satu]));
    return [...perId.values()].filter(({ id }) => !dihapus.includes(id));
  }, [terlaluJauh, terakhir, dibuat, dihapus]);

  const terjawab = !!data && !isPlaceholderData;
  return {
    tiang,
    terlaluJauh,
    jawaban: terakhir,
    memuat: isFetching && !terjawab,
    kosong: terjawab && tiang.length === 0,
    gagal: isError,
  };
}

/** The points of the first view: those of the edited line, or the corners of the user's network when it has none. */
function titikPertama(editor: Editor, lines: readonly JtmLine[]): LatLng[] {
  const titik = editor.baca().jalur.flatMap(({ letak }): LatLng[] => (letak ? [[letak.lat, letak.lng]] : []));
  const kotak = titik.length === 0 && kotakSekitar(lines.map(({ coords }) => coords));
  return kotak
    ? [
        [kotak[1], kotak[0]],
        [kotak[3], kotak[2]],
      ]
    : titik;
}

interface AreaPetaProps {
  editor: Editor;
  lines: readonly JtmLine[];
  panel: UkuranPanel;
}

/** The map with what floats over it. */
export function AreaPeta({ editor, lines, panel }: AreaPetaProps) {
  const [mapType, pilihMapType] = useJenisPeta(KUNCI_JENIS_PETA);
  const bingkaiAwal = useMemo(() => titikPertama(editor, lines), [editor, lines]);
  const [bingkai, setBingkai] = useState<BingkaiPeta | null>(null);
  const { tiang, ...kabar } = useTiangTerlihat(editor, bingkai);
  const { mode, snap, kunci } = useEditor(editor, ({ mode, snap, tersimpan }) => ({
    mode,
    snap,
    kunci: tersimpan.kunci,
  }));

  const garisLain = useMemo(() => {
    const lineId = kunci && idDariKunci(kunci);
    return bingkai ? linesDalam(lines, bingkai).filter(({ id }) => id !== lineId) : [];
  }, [lines, bingkai, kunci]);

  return (
    <View style={gaya.penuh}>
      <EditorJalurMap
        editor={editor}
        tiang={tiang}
        garisLain={garisLain}
        bingkaiAwal={bingkaiAwal}
        padBawah={panel.tinggi - panel.geser[snap]}
        mapType={mapType}
        onBingkai={setBingkai}
      />
      <View style={gaya.mengambang}>
        <View style={gaya.bilah}>
          <TombolMode
            aktif={mode === 'pilih'}
            Icon={MousePointer2}
            label="Pilih tiang"
            onPress={() => editor.ubah({ mode: 'pilih', calon: null })}
          />
          <TombolMode
            aktif={mode === 'tambah'}
            Icon={Plus}
            label="Tiang baru"
            onPress={() => editor.ubah({ mode: 'tambah' })}
          />
          <View style={gaya.ujung}>
            <MapTypeToggle inline value={mapType} onChange={pilihMapType} />
          </View>
        </View>
        <KabarPeta editor={editor} {...kabar} />
      </View>
    </View>
  );
}

function TombolMode({ aktif, ...chip }: { aktif: boolean; Icon: Ikon; label: string; onPress: () => void }) {
  const palet = useWarna();
  const isi = latarAktif(palet);
  const rupa = aktif
    ? { backgroundColor: isi, borderColor: isi }
    : { backgroundColor: latarDiPeta(palet), borderColor: palet.gelap ? palet.pudar : palet.garis };
  return <Chip {...chip} terpilih={aktif} warna={aktif ? palet.teksDiAksen : palet.teks} style={[gaya.mode, rupa]} />;
}

type KabarPetaProps = Omit<ReturnType<typeof useTiangTerlihat>, 'tiang'> & { editor: Editor };

function KabarPeta({ editor, terlaluJauh, jawaban, memuat, kosong, gagal }: KabarPetaProps) {
  const { menungguKetukan, sisip } = useEditor(editor, ({ mode, calon, jalur, sisipSetelah }) => ({
    menungguKetukan: mode === 'tambah' && !calon,
    sisip: jalur.find(({ tiangId }) => tiangId === sisipSetelah),
  }));

  function utama() {
    if (terlaluJauh) return <Kabar rupa="gelap" teks="Perbesar peta untuk menampilkan tiang" />;
    if (jawaban && jawaban.count < jawaban.total) {
      return (
        <Kabar
          rupa="gelap"
          teks={`Menampilkan ${jawaban.count} dari ${jawaban.total} tiang — perbesar untuk melihat semua`}
        />
      );
    }
    if (memuat) return <Kabar teks="Memuat tiang…" />;
    if (kosong) return <Kabar teks="Belum ada tiang JTM di area ini — pakai “Tiang baru”" />;
    return menungguKetukan && <Kabar teks="Ketuk lokasi di peta untuk menaruh tiang baru" />;
  }

  return (
    <View aria-live="polite" style={gaya.semuaKabar}>
      {utama()}
      {gagal && <Kabar rupa="merah" teks="Tiang gagal dimuat — geser peta untuk mencoba lagi" />}
      {sisip && <Kabar rupa="gelap" teks={`Menyisipkan setelah tiang ${sisip.nomorTiang}`} />}
    </View>
  );
}

/** A badge over the map. Its text may need two lines. */
function Kabar({ teks, rupa = 'terang' }: { teks: string; rupa?: 'terang' | 'gelap' | 'merah' }) {
  const palet = useWarna();
  const warna = {
    terang: { backgroundColor: latarDiPeta(palet), color: palet.teks },
    gelap: { backgroundColor: WARNA_PETA.lencanaGelap, color: PUTIH },
    merah: { backgroundColor: palet.bahayaTint, color: palet.bahayaTeks },
  };
  return (
    <Text variant="keterangan" style={[gaya.kabar, warna[rupa]]}>
      {teks}
    </Text>
  );
}

const gaya = StyleSheet.create({
  penuh: { flex: 1 },
  mengambang: {
    position: 'absolute',
    top: 10,
    left: spacing.lg,
    right: spacing.lg,
    gap: spacing.md,
    pointerEvents: 'box-none',
  },
  bilah: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm, pointerEvents: 'box-none' },
  mode: { boxShadow: BAYANGAN_MENGAMBANG },
  ujung: { marginLeft: 'auto' },
  semuaKabar: { alignItems: 'flex-start', gap: spacing.xs, pointerEvents: 'none' },
  kabar: { overflow: 'hidden', paddingHorizontal: 10, paddingVertical: 5, borderRadius: radius.md, fontWeight: '600' },
});
