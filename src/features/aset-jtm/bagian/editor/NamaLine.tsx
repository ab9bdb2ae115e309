import { useQueryClient } from '@tanstack/react-query';
import Plus from 'lucide-react-native/icons/plus';
import { useMemo } from 'react';
import { StyleSheet, View } from 'react-native';

import { WilayahPickerGroup } from '@/components/form/BarisForm';
import { CariSegmen } from '@/components/form/CariSegmen';
import { FormField } from '@/components/form/FormSection';
import { useMasterPenyulangPS } from '@/shared/master/data';
import { barisSama, teksUnik } from '@/shared/master/saring';
import { spacing } from '@/shared/ui/token';
import { Tombol } from '@/shared/ui/Tombol';
import { kunciWilayah } from '@/shared/util/kunci-wilayah';

import { useEditor, wilayahLine, type Editor } from '../../editor/keadaan';
import { tambahSegmen } from '../../editor/kirim';
import { masterDalam, opsiIdentitas } from '../../editor/opsi';
import { tanpaSebutanZona } from '../../format';
import { KolomPanel, Pilih, Tautan } from './kendali';

/** The unit, feeder, zone and segment of the line, from the master data. */
export function NamaLine({ editor }: { editor: Editor }) {
  const master = useMasterPenyulangPS().data.penyulang;
  const { daftarWilayah, wilayah, penyulang, zona, segmen, mengetik } = useEditor(editor, (keadaan) => ({
    daftarWilayah: keadaan.daftarWilayah,
    wilayah: wilayahLine(keadaan),
    penyulang: keadaan.penyulang,
    zona: keadaan.zona,
    segmen: keadaan.segmen,
    mengetik: keadaan.segmenBaru !== null,
  }));
  const baris = useMemo(
    () => masterDalam(master, wilayah ? [wilayah] : daftarWilayah),
    [master, wilayah, daftarWilayah],
  );
  const opsi = useMemo(() => opsiIdentitas(baris, penyulang, zona), [baris, penyulang, zona]);
  const diBawahPenyulang = {
    variant: 'row',
    placeholder: penyulang ? 'Pilih' : 'Penyulang dulu',
    disabled: !penyulang,
  } as const;

  function pilihPenyulang(nama: string): void {
    editor.pilihTingkat('penyulang', nama);
    // A feeder that only one ULP has says which ULP is meant.
    const [ulp, ...lain] = teksUnik(barisSama(baris, 'penyulang', nama), 'ulp');
    if (!wilayah && ulp && lain.length === 0) editor.ubah({ ulpKey: kunciWilayah(ulp, 'ULP') });
  }

  return (
    <>
      <CariSegmen
        batasUlp={daftarWilayah.length === 1 ? daftarWilayah[0]!.ulpKey : null}
        onPick={editor.pilihDariCari}
      />
      <WilayahPickerGroup>
        {daftarWilayah.length > 1 && (
          <Pilih
            variant="row"
            label="ULP"
            placeholder="Semua ULP"
            options={daftarWilayah.map(({ ulpKey }) => ulpKey)}
            value={wilayah?.ulpKey ?? ''}
            onChange={(ulpKey) => editor.pilihTingkat('ulpKey', ulpKey)}
          />
        )}
        <Pilih
          variant="row"
          label="Penyulang"
          required
          searchable
          placeholder={opsi.penyulang.length > 0 ? 'Pilih' : 'Master kosong'}
          options={opsi.penyulang}
          value={penyulang}
          onChange={pilihPenyulang}
        />
        <Pilih
          {...diBawahPenyulang}
          label="Zona"
          options={opsi.zona}
          value={zona}
          onChange={(nama) => editor.pilihTingkat('zona', nama)}
        />
        {!mengetik && (
          <Pilih
            {...diBawahPenyulang}
            label="Segmen"
            required
            searchable
            options={opsi.segmen}
            value={segmen}
            onChange={(nama) => editor.ubah({ segmen: nama })}
          />
        )}
      </WilayahPickerGroup>
      {mengetik ? (
        <SegmenBaru
          editor={editor}
          tempat={`ULP ${wilayah ? (wilayah.ulp ?? wilayah.ulpKey) : '—'} · ${penyulang.trim()} · ${teksZona(zona)}`}
        />
      ) : (
        <Tautan
          label="Segmen baru"
          Icon={Plus}
          disabled={!penyulang}
          style={gaya.kanan}
          onPress={() => editor.ubah({ segmenBaru: '' })}
        />
      )}
    </>
  );
}

const teksZona = (zona: string) => (zona.trim() ? `zona ${tanpaSebutanZona(zona)}` : 'tanpa zona');

function SegmenBaru({ editor, tempat }: { editor: Editor; tempat: string }) {
  const client = useQueryClient();
  const { nama, sibuk } = useEditor(editor, ({ segmenBaru, berjalan }) => ({
    nama: segmenBaru ?? '',
    sibuk: berjalan.includes('segmen'),
  }));
  const kirim = () => tambahSegmen(editor, client);
  return (
    <>
      <FormField label="Segmen baru" hint={`Ditambahkan ke master penyulang: ${tempat}`}>
        <KolomPanel
          editor={editor}
          aria-label="Segmen baru"
          placeholder="mis. FCO PASAR - UJUNG"
          autoFocus
          autoCapitalize="characters"
          value={nama}
          onChangeText={(segmenBaru) => editor.ubah({ segmenBaru })}
          onSubmitEditing={kirim}
        />
      </FormField>
      <View style={[gaya.tombol, gaya.kanan]}>
        <Tombol label="Tambah" ukuran="kecil" sibuk={sibuk} disabled={!nama.trim()} onPress={kirim} />
        <Tombol
          label="Batal"
          ukuran="kecil"
          rupa="garis"
          nada="netral"
          onPress={() => editor.ubah({ segmenBaru: null })}
        />
      </View>
    </>
  );
}

const gaya = StyleSheet.create({
  kanan: { alignSelf: 'flex-end' },
  tombol: { flexDirection: 'row', gap: spacing.md },
});
