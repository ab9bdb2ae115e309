import { useQueryClient } from '@tanstack/react-query';
import ArrowDown from 'lucide-react-native/icons/arrow-down';
import ArrowUp from 'lucide-react-native/icons/arrow-up';
import CornerDownRight from 'lucide-react-native/icons/corner-down-right';
import Trash2 from 'lucide-react-native/icons/trash-2';
import X from 'lucide-react-native/icons/x';
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';

import { oranye } from '@/components/detail/warna';
import { ChipSelect } from '@/components/form/ChipSelect';
import { Centang } from '@/shared/ui/Centang';
import { buatGaya } from '@/shared/ui/gaya';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';
import { TombolIkon } from '@/shared/ui/Tombol';

import { useOpsiKonstruksiPS } from '../../data/konstruksi';
import { bentangJanggal, uraianBaris, type JenisAwal, type TiangJalur } from '../../editor/isian';
import { useEditor, type Editor } from '../../editor/keadaan';
import { hapusTiangBaru } from '../../editor/kirim';
import { adaKonstruksi, JENIS_KONDUKTOR, ketukKategori, LUAS_PENAMPANG, NILAI_KATEGORI } from '../../editor/opsi';
import { buang, geser, ubahBaris } from '../../editor/susunan';
import { bacaIdSegmen, formatBentang } from '../../format';
import { latarAktif, WARNA_JTM } from '../../warna';
import { Pilih, Tautan } from './kendali';

interface BarisTiangProps {
  editor: Editor;
  tiang: TiangJalur;
  /** The pole's index in the line, and the number that the user sees. */
  ke: number;
  nomor: number;
  terakhir: boolean;
  /** For the first row, when another line shares its pole. */
  awal: JenisAwal | null;
  bentang: number | null;
}

export const BarisTiang = memo(function BarisTiang(props: BarisTiangProps) {
  const { editor, tiang, nomor, awal, bentang } = props;
  const palet = useWarna();
  const gaya = gayaBarisTiang(palet);
  const { disorot, terbuka, sisip } = useEditor(editor, (keadaan) => ({
    disorot: keadaan.sorot === tiang.tiangId,
    terbuka: keadaan.terbuka === tiang.tiangId,
    sisip: keadaan.sisipSetelah === tiang.tiangId,
  }));
  const teksBentang = !tiang.letak ? 'tanpa koordinat' : bentang === null ? '' : formatBentang(bentang);

  return (
    <View style={[gaya.baris, disorot && gaya.disorot, sisip && gaya.sisip]}>
      <Sentuh aria-expanded={terbuka} onPress={() => editor.ketukBaris(tiang)} style={gaya.utama}>
        <Text
          variant="label"
          style={[gaya.nomor, { color: awal === 'percabangan' ? palet.pudar : oranye(palet).teks }]}
        >
          {nomor}
        </Text>
        <Text variant="isi" style={gaya.tebal}>
          {tiang.nomorTiang}
        </Text>
        <Text variant="keterangan" numberOfLines={1} style={gaya.lebar}>
          {uraianBaris(tiang, awal)}
        </Text>
        <Text
          variant="keterangan"
          warna="sekunder"
          style={[gaya.angka, (!tiang.letak || bentangJanggal(bentang)) && gaya.janggal]}
        >
          {teksBentang}
        </Text>
      </Sentuh>
      {(disorot || terbuka) && <BilahAksi {...props} sisip={sisip} />}
      {terbuka && <IsianBaris key={tiang.tiangId} {...props} />}
    </View>
  );
});

function BilahAksi({ editor, tiang: { tiangId }, ke, terakhir, sisip }: BarisTiangProps & { sisip: boolean }) {
  const palet = useWarna();
  const gaya = gayaBarisTiang(palet);
  const tombol = { rupa: 'garis', ukuranIkon: 18, style: gaya.tombol } as const;
  const menyala = sisip && { warna: palet.teksDiAksen, style: [gaya.tombol, { backgroundColor: latarAktif(palet) }] };
  return (
    <View style={gaya.aksi}>
      <TombolIkon
        {...tombol}
        Icon={ArrowUp}
        label="Naikkan"
        disabled={ke === 0}
        onPress={() => editor.ubah((kini) => geser(kini, tiangId, -1))}
      />
      <TombolIkon
        {...tombol}
        Icon={ArrowDown}
        label="Turunkan"
        disabled={terakhir}
        onPress={() => editor.ubah((kini) => geser(kini, tiangId, 1))}
      />
      <TombolIkon
        {...tombol}
        {...menyala}
        Icon={CornerDownRight}
        label="Sisip setelah ini"
        aria-selected={sisip}
        onPress={() => editor.alihSisip(tiangId)}
      />
      <TombolIkon
        {...tombol}
        Icon={X}
        label="Keluarkan"
        nada="bahaya"
        style={[gaya.tombol, gaya.keluarkan]}
        onPress={() => editor.ubah((kini) => buang(kini, tiangId))}
      />
    </View>
  );
}

function IsianBaris({ editor, tiang, ke, awal }: BarisTiangProps) {
  const gaya = gayaBarisTiang(useWarna());
  const client = useQueryClient();
  const { perKategori } = useOpsiKonstruksiPS();
  const berjalan = useEditor(editor, (keadaan) => keadaan.berjalan);
  const { tiangId, kategori, konstruksi, khusus, saluranLain } = tiang;
  const ubah = (ubahan: Partial<TiangJalur>) => editor.ubah((kini) => ubahBaris(kini, tiangId, ubahan));

  function alihKhusus(): void {
    const { kondJenis, kondLuas } = editor.baca();
    ubah({ khusus: khusus ? null : { jenis: kondJenis, luas: kondLuas } });
  }

  return (
    <View style={gaya.isian}>
      <ChipSelect
        size="sm"
        fullWidth
        options={NILAI_KATEGORI}
        value={kategori}
        onChange={(diketuk) => ubah(ketukKategori(tiang, diketuk, perKategori))}
      />
      <Pilih
        label="Tipe konstruksi"
        topLabel="Tipe konstruksi"
        placeholder={kategori ? 'Pilih tipe' : 'Pilih kategori dulu'}
        disabled={!adaKonstruksi(tiang)}
        options={perKategori.get(kategori) ?? []}
        value={konstruksi}
        onChange={(tipe) => ubah({ konstruksi: tipe })}
      />
      <Text variant="keterangan">{`Tiang: ${tiang.bahan || '—'}`}</Text>
      {ke > 0 && <Centang aktif={!!khusus} label="Konduktor bentang ini berbeda" onPress={alihKhusus} />}
      {khusus && (
        <View style={gaya.sejajar}>
          <View style={gaya.lebar}>
            <Pilih
              label="Jenis"
              topLabel="Jenis"
              options={JENIS_KONDUKTOR}
              value={khusus.jenis}
              onChange={(jenis) => ubah({ khusus: { ...khusus, jenis } })}
            />
          </View>
          <View style={gaya.lebar}>
            <Pilih
              label="mm²"
              topLabel="mm²"
              searchable={false}
              options={LUAS_PENAMPANG}
              value={khusus.luas}
              onChange={(luas) => ubah({ khusus: { ...khusus, luas } })}
            />
          </View>
        </View>
      )}
      {saluranLain.length > 0 && awal !== 'percabangan' && (
        <Text variant="keterangan">{`Juga dipakai ${saluranLain.map(bacaIdSegmen).join(', ')}.`}</Text>
      )}
      {tiang.baru && (
        <Tautan
          label="Hapus tiang ini (salah taruh)"
          Icon={Trash2}
          nada="bahaya"
          sibuk={berjalan.includes('hapus')}
          disabled={berjalan.includes('simpan')}
          style={gaya.hapus}
          onPress={() => hapusTiangBaru(editor, client, tiangId)}
        />
      )}
    </View>
  );
}

const gayaBarisTiang = buatGaya((palet) =>
  StyleSheet.create({
    baris: { paddingHorizontal: spacing.lg, borderTopWidth: 1, borderTopColor: palet.garisHalus },
    disorot: { backgroundColor: palet.kepala },
    sisip: { borderBottomWidth: 2, borderBottomColor: WARNA_JTM },
    utama: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
    nomor: { minWidth: 26, textAlign: 'right', fontWeight: '700', fontVariant: ['tabular-nums'] },
    tebal: { fontWeight: '700', fontVariant: ['tabular-nums'] },
    lebar: { flex: 1 },
    angka: { fontVariant: ['tabular-nums'] },
    janggal: { fontWeight: '700', color: palet.kuning[700] },
    aksi: { flexDirection: 'row', gap: spacing.md, paddingBottom: 10 },
    tombol: { height: 40, borderRadius: radius.md, backgroundColor: palet.permukaan },
    keluarkan: { marginLeft: 'auto', borderColor: palet.bahayaGaris, backgroundColor: palet.bahayaTintMuda },
    isian: { gap: spacing.md, paddingBottom: spacing.lg },
    sejajar: { flexDirection: 'row', gap: spacing.md },
    hapus: { alignSelf: 'flex-start' },
  }),
);
