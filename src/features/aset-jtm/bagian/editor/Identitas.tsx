import { StyleSheet, View } from 'react-native';

import { WilayahPickerGroup } from '@/components/form/BarisForm';
import { FormField } from '@/components/form/FormSection';
import { BarisPilihan } from '@/components/form/PilihanSegmen';
import { Sentuh } from '@/shared/ui/Sentuh';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';

import { useOpsiKonstruksiPS } from '../../data/konstruksi';
import { STATUS_OPERASI } from '../../editor/isian';
import { useEditor, type Editor } from '../../editor/keadaan';
import { adaKonstruksi, JENIS_KONDUKTOR, ketukKategori, LUAS_PENAMPANG, NILAI_KATEGORI } from '../../editor/opsi';
import { labelJenisJalur, labelKonduktor, labelStatusOperasi, rangkai } from '../../format';
import { JENIS_JALUR_JTM } from '../../rekaman';
import { Pilih, Tautan } from './kendali';
import { NamaLine } from './NamaLine';

/** The section with the line's name, status and usual conductor. It can be folded into one row. */
export function Identitas({ editor }: { editor: Editor }) {
  const { terbuka, segmen, ringkasan } = useEditor(editor, (keadaan) => ({
    terbuka: keadaan.identitasTerbuka,
    segmen: keadaan.segmen.trim(),
    ringkasan: rangkai([
      keadaan.penyulang,
      keadaan.zona,
      labelStatusOperasi(keadaan.statusOperasi),
      labelJenisJalur(keadaan.jenisJalur),
      labelKonduktor(keadaan.kondJenis, keadaan.kondLuas),
    ]),
  }));
  const alih = () => editor.ubah(terbuka ? { identitasTerbuka: false } : { identitasTerbuka: true, snap: 'penuh' });

  return (
    <>
      <Sentuh aria-expanded={terbuka} onPress={alih} style={gaya.baris}>
        <View style={gaya.lebar}>
          <Text variant="subjudul" warna={terbuka || segmen ? 'teks' : 'bahaya'} numberOfLines={1}>
            {terbuka ? 'Identitas line' : segmen || 'Segmen belum dipilih'}
          </Text>
          {!terbuka && (
            <Text variant="keterangan" numberOfLines={1}>
              {ringkasan}
            </Text>
          )}
        </View>
        <Text variant="label" warna="aksen">
          {terbuka ? 'Lipat' : 'Ubah'}
        </Text>
      </Sentuh>
      {terbuka && (
        <>
          <NamaLine editor={editor} />
          <SifatLine editor={editor} />
          <KonstruksiBawaan editor={editor} />
          <KonduktorBawaan editor={editor} />
        </>
      )}
    </>
  );
}

function SifatLine({ editor }: { editor: Editor }) {
  const { statusOperasi, jenisJalur } = useEditor(editor, ({ statusOperasi, jenisJalur }) => ({
    statusOperasi,
    jenisJalur,
  }));
  return (
    <WilayahPickerGroup>
      <BarisPilihan
        label="Status"
        options={STATUS_OPERASI}
        value={statusOperasi}
        renderLabel={labelStatusOperasi}
        onChange={(nilai) => editor.ubah({ statusOperasi: nilai })}
      />
      <BarisPilihan
        label="Jenis jalur"
        options={JENIS_JALUR_JTM}
        value={jenisJalur}
        renderLabel={labelJenisJalur}
        onChange={(nilai) => editor.ubah({ jenisJalur: nilai })}
      />
    </WilayahPickerGroup>
  );
}

function KonstruksiBawaan({ editor }: { editor: Editor }) {
  const { perKategori } = useOpsiKonstruksiPS();
  const { bawaan, adaTiang } = useEditor(editor, ({ bawaan, jalur }) => ({ bawaan, adaTiang: jalur.length > 0 }));
  return (
    <FormField
      label="Konstruksi bawaan"
      hint="Untuk tiang yang ditambahkan sesudah ini. Tiang yang sudah ada diatur di barisnya."
      aksi={
        <Tautan
          label="Terapkan ke semua"
          disabled={!adaTiang || !adaKonstruksi(bawaan)}
          onPress={editor.terapkanBawaan}
        />
      }
    >
      <WilayahPickerGroup>
        <BarisPilihan
          label="Kategori"
          options={NILAI_KATEGORI}
          value={bawaan.kategori}
          onChange={(diketuk) => editor.ubah({ bawaan: ketukKategori(bawaan, diketuk, perKategori) })}
        />
        <Pilih
          variant="row"
          label="Tipe"
          placeholder={bawaan.kategori ? 'Pilih' : 'Kategori dulu'}
          disabled={!adaKonstruksi(bawaan)}
          options={perKategori.get(bawaan.kategori) ?? []}
          value={bawaan.konstruksi}
          onChange={(konstruksi) => editor.ubah({ bawaan: { ...bawaan, konstruksi } })}
        />
      </WilayahPickerGroup>
    </FormField>
  );
}

const denganSatuan = (luas: string) => labelKonduktor(null, luas);

function KonduktorBawaan({ editor }: { editor: Editor }) {
  const { kondJenis, kondLuas } = useEditor(editor, ({ kondJenis, kondLuas }) => ({ kondJenis, kondLuas }));
  return (
    <FormField label="Konduktor" hint="Berlaku untuk semua bentang. Bentang yang berbeda diatur di barisnya.">
      <WilayahPickerGroup>
        <Pilih
          variant="row"
          label="Jenis"
          options={JENIS_KONDUKTOR}
          value={kondJenis}
          onChange={(nilai) => editor.ubah({ kondJenis: nilai })}
        />
        <Pilih
          variant="row"
          label="Penampang"
          searchable={false}
          options={LUAS_PENAMPANG.map(denganSatuan)}
          value={denganSatuan(kondLuas)}
          onChange={(nilai) => editor.ubah({ kondLuas: nilai.replace(/\s*mm²$/, '') })}
        />
      </WilayahPickerGroup>
    </FormField>
  );
}

const gaya = StyleSheet.create({
  baris: { flexDirection: 'row', alignItems: 'center', gap: spacing.lg },
  lebar: { flex: 1 },
});
