import { useQueryClient } from '@tanstack/react-query';
import { StyleSheet, View } from 'react-native';

import { ChipSelect } from '@/components/form/ChipSelect';
import { FormField } from '@/components/form/FormSection';
import { PickerModal } from '@/components/form/PickerModal';
import type { Letak } from '@/shared/geo/koordinat';
import { Centang } from '@/shared/ui/Centang';
import { Kartu } from '@/shared/ui/Kartu';
import { warnaTransparan } from '@/shared/ui/kontras';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';
import { Tombol } from '@/shared/ui/Tombol';

import { useEditor, wilayahTiangBaru, type Editor } from '../../editor/keadaan';
import { buatTiang } from '../../editor/kirim';
import { JENIS_TIANG, JUMLAH_SIRKUIT, saringNomorTiang } from '../../editor/opsi';
import type { IsianTiangBaru } from '../../editor/tiang-baru';
import { KolomPanel } from './kendali';
import { TanpaWilayah } from './TanpaWilayah';

/** The fields of the pole that is to stand where the map was tapped. */
export function KartuTiangBaru({ editor, calon }: { editor: Editor; calon: Letak }) {
  const { ok } = useWarna();
  const client = useQueryClient();
  const { isian, daftarWilayah, wilayah, sibuk } = useEditor(editor, (keadaan) => ({
    isian: keadaan.tiangBaru,
    daftarWilayah: keadaan.daftarWilayah,
    wilayah: wilayahTiangBaru(keadaan),
    sibuk: keadaan.berjalan.includes('tiang'),
  }));
  const ubah = (ubahan: Partial<IsianTiangBaru>) =>
    editor.ubah(({ tiangBaru }) => ({ tiangBaru: { ...tiangBaru, ...ubahan } }));
  const alih = (nama: 'jenis' | 'sirkuit') => (nilai: string) => ubah({ [nama]: isian[nama] === nilai ? '' : nilai });

  return (
    <Kartu style={[gaya.kartu, { borderColor: warnaTransparan(ok, 0.4), backgroundColor: warnaTransparan(ok, 0.08) }]}>
      <View style={gaya.kepala}>
        <Text variant="subjudul" role="heading">
          Tiang baru
        </Text>
        <Text variant="keterangan">{`${calon.lat.toFixed(5)}, ${calon.lng.toFixed(5)}`}</Text>
      </View>
      {daftarWilayah.length > 1 && (
        <PickerModal
          label="ULP"
          topLabel="ULP"
          placeholder="Pilih"
          options={daftarWilayah.map(({ ulpKey }) => ulpKey)}
          value={wilayah?.ulpKey ?? null}
          onChange={(ulpKey) => ubah({ ulpKey })}
        />
      )}
      <View style={gaya.sejajar}>
        <View style={gaya.lebar}>
          <FormField label="Nomor" hint="Kosong = otomatis">
            <KolomPanel
              editor={editor}
              aria-label="Nomor"
              placeholder="Otomatis"
              keyboardType="number-pad"
              value={isian.nomor}
              onChangeText={(teks) => ubah({ nomor: saringNomorTiang(teks) })}
            />
          </FormField>
        </View>
        <View style={gaya.lebar}>
          <FormField label="Ukuran">
            <KolomPanel
              editor={editor}
              aria-label="Ukuran"
              placeholder="mis. 11/200"
              value={isian.ukuran}
              onChangeText={(ukuran) => ubah({ ukuran })}
            />
          </FormField>
        </View>
      </View>
      <FormField label="Jenis">
        <ChipSelect size="sm" fullWidth options={JENIS_TIANG} value={isian.jenis} onChange={alih('jenis')} />
      </FormField>
      <FormField label="Jumlah sirkuit">
        <ChipSelect size="sm" fullWidth options={JUMLAH_SIRKUIT} value={isian.sirkuit} onChange={alih('sirkuit')} />
      </FormField>
      <Centang aktif={isian.masukkan} label="Masukkan ke jalur" onPress={() => ubah({ masukkan: !isian.masukkan })} />
      {daftarWilayah.length === 0 && <TanpaWilayah />}
      <View style={[gaya.sejajar, gaya.kanan]}>
        <Tombol
          label="Batal"
          rupa="garis"
          nada="netral"
          disabled={sibuk}
          onPress={() => editor.ubah({ calon: null })}
        />
        <Tombol
          label={sibuk ? 'Menyimpan…' : 'Simpan tiang'}
          sibuk={sibuk}
          disabled={!wilayah}
          onPress={() => buatTiang(editor, client)}
        />
      </View>
    </Kartu>
  );
}

const gaya = StyleSheet.create({
  kartu: { gap: spacing.md, padding: spacing.lg, borderRadius: radius.lg },
  kepala: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  sejajar: { flexDirection: 'row', gap: spacing.md },
  kanan: { justifyContent: 'flex-end' },
  lebar: { flex: 1 },
});
