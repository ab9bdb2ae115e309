import History from 'lucide-react-native/icons/history';
import { StyleSheet, View } from 'react-native';

import { Keterangan } from '@/components/form/FormSection';
import type { Form } from '@/shared/form/form';
import { useValue } from '@/shared/form/use-form';
import { showDialog } from '@/shared/ui/dialog/dialog';
import { KotakPesan } from '@/shared/ui/KotakPesan';
import { spacing } from '@/shared/ui/token';
import { Tombol } from '@/shared/ui/Tombol';

import type { UsulanSeimbang } from '../aturan/usulan';
import { jurusanAdaIsian, terapkanUsulan, type IsianSeimbang } from '../form/isian';

/** Offers the last measurement as the readings before the work, and afterwards says where they came from. */
export function KotakUsulan({ form }: { form: Form<IsianSeimbang> }) {
  const usulan = useValue(form, (isian) => isian.usulan);
  const dipakai = useValue(form, (isian) => isian.modeUkur === 'JURUSAN' && isian.usulanDipakai);

  const onAbaikanUsulan = () => form.fill({ usulan: null });

  function onTerapkanUsulan(dipilih: UsulanSeimbang): void {
    // The second half of a double tap would ask whether to replace what the first has filled in.
    if (form.read().usulan !== dipilih) return;
    const terapkan = () => form.change((isian) => terapkanUsulan(dipilih, isian));
    if (!jurusanAdaIsian(form.read())) return terapkan();
    showDialog(
      'Ganti isian jurusan?',
      'Angka & foto jurusan yang sudah diisi akan diganti dengan jurusan dari pengukuran terakhir.',
      [
        { label: 'Batal', kind: 'cancel' },
        { label: 'Ganti', kind: 'destructive', onPress: terapkan },
      ],
    );
  }

  return (
    <>
      {usulan && (
        <KotakPesan
          nada="aksen"
          Icon={History}
          judul={`Isi dari pengukuran ${usulan.label}`}
          pesan={`${usulan.jurusan.length} jurusan · angka SEBELUM terisi otomatis. Foto sebelum tetap wajib diambil ulang.`}
        >
          <View style={gaya.baris}>
            <Tombol label="Abaikan" rupa="garis" onPress={onAbaikanUsulan} style={gaya.tombol} />
            <Tombol label="Isi otomatis" onPress={() => onTerapkanUsulan(usulan)} style={gaya.tombol} />
          </View>
        </KotakPesan>
      )}
      {dipakai ? (
        <Keterangan>
          {`Angka sebelum diisi dari pengukuran ${dipakai}. Periksa ulang di lokasi dan ambil foto sebelum tiap jurusan.`}
        </Keterangan>
      ) : null}
    </>
  );
}

const gaya = StyleSheet.create({
  baris: { flexDirection: 'row', gap: spacing.md, marginTop: spacing.sm },
  tombol: { flex: 1, paddingHorizontal: spacing.md },
});
