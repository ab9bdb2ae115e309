import ClipboardList from 'lucide-react-native/icons/clipboard-list';
import MapPin from 'lucide-react-native/icons/map-pin';
import Save from 'lucide-react-native/icons/save';
import UtilityPole from 'lucide-react-native/icons/utility-pole';
import WifiOff from 'lucide-react-native/icons/wifi-off';
import type { ReactNode } from 'react';
import { Keyboard, StyleSheet, View } from 'react-native';

import { ChipSelect } from '@/components/form/ChipSelect';
import { FormField, FormSection } from '@/components/form/FormSection';
import { Kolom } from '@/components/form/Kolom';
import { KolomTeks, type KolomTeksProps } from '@/components/form/KolomTeks';
import { BadanForm } from '@/components/form/layar/BadanForm';
import { PickerModal } from '@/components/form/PickerModal';
import { SumberLokasi } from '@/components/form/SumberLokasi';
import { BagianKoordinat } from '@/components/laporan/form/BagianKoordinat';
import { TanpaWilayah } from '@/features/aset-jtm/bagian/editor/TanpaWilayah';
import { denganNilai, JENIS_TIANG, JUMLAH_SIRKUIT } from '@/features/aset-jtm/editor/opsi';
import { labelUlp } from '@/features/aset-jtm/format';
import type { WilayahTulis } from '@/features/aset-jtm/rekaman-segmen';
import type { Form } from '@/shared/form/form';
import { useFormState } from '@/shared/form/use-form';
import { usePenampungLokasi } from '@/shared/lokasi/penampung';
import { useTerhubung } from '@/shared/network/net';
import { KotakPesan } from '@/shared/ui/KotakPesan';
import { spacing } from '@/shared/ui/token';
import { Tombol } from '@/shared/ui/Tombol';

import type { IsianTiang } from '../../form/isian';
import { KATEGORI_TIANG, type DetailTiang } from '../../rekaman';

interface FormTiangProps {
  form: Form<IsianTiang>;
  /** The stored pole of a change. Its category and unit stay as they are. */
  asli?: DetailTiang;
  /** The units that a new pole may stand in; undefined until they are known. */
  wilayah?: readonly WilayahTulis[];
  onSimpan: () => void;
  /** Stands under the sections. */
  children?: ReactNode;
}

export function FormTiang({ form, asli, wilayah, onSimpan, children }: FormTiangProps) {
  const lokasi = usePenampungLokasi();
  return (
    <>
      <SumberLokasi penampung={lokasi} />
      <BadanForm form={form} kaki={<Kaki form={form} onSimpan={onSimpan} />}>
        <FormSection
          Icon={UtilityPole}
          title="Tiang"
          description={asli && `${asli.kodeTiang} · Tiang ${asli.kategori} · ULP ${labelUlp(asli)}`}
        >
          {!asli && <Tempat form={form} wilayah={wilayah} />}
          <View style={gaya.sejajar}>
            <View style={gaya.lebar}>
              <Teks
                form={form}
                nama="nomorTiang"
                label="Nomor tiang"
                hint={asli ? undefined : 'Kosong = nomor berikutnya'}
                placeholder="mis. 00001"
                keyboardType="number-pad"
              />
            </View>
            <View style={gaya.lebar}>
              <Teks form={form} nama="jumlahTiang" label="Jumlah tiang" placeholder="1" keyboardType="number-pad" />
            </View>
          </View>
          <Pilihan form={form} nama="jenis" label="Jenis" opsi={JENIS_TIANG} />
          <Teks form={form} nama="ukuranTiang" label="Ukuran" placeholder="mis. 11/200" />
          <Pilihan form={form} nama="jumlahSirkuit" label="Jumlah sirkuit" opsi={JUMLAH_SIRKUIT} />
        </FormSection>
        <FormSection Icon={MapPin} title="Lokasi">
          <BagianKoordinat form={form} lokasi={lokasi} />
        </FormSection>
        <FormSection Icon={ClipboardList} title="Pencatatan">
          <Teks form={form} nama="ssotNumberEam" label="SSOT EAM" />
          <Teks form={form} nama="assetNumberEam" label="Aset EAM" />
          <Teks form={form} nama="keterangan" label="Keterangan" numberOfLines={3} />
        </FormSection>
        {children}
      </BadanForm>
    </>
  );
}

function Tempat({ form, wilayah }: Pick<FormTiangProps, 'form' | 'wilayah'>) {
  return (
    <>
      <FormField label="Kategori" required>
        <Kolom form={form} nama="kategori">
          {(kategori, ganti) => (
            <ChipSelect
              fullWidth
              options={KATEGORI_TIANG}
              value={kategori}
              onChange={ganti}
              renderLabel={(satu) => `Tiang ${satu}`}
            />
          )}
        </Kolom>
      </FormField>
      <FormField label="ULP" required>
        {wilayah?.length ? (
          <Kolom form={form} nama="ulpKey">
            {(ulpKey, ganti) => (
              <PickerModal
                variant="field"
                label="ULP"
                placeholder="Pilih ULP"
                options={wilayah.map((unit) => unit.ulpKey)}
                value={ulpKey || null}
                onChange={ganti}
              />
            )}
          </Kolom>
        ) : (
          <TanpaWilayah />
        )}
      </FormField>
    </>
  );
}

type NamaTeks = Exclude<keyof IsianTiang, 'kategori' | 'koordinatSource' | 'ocrStatus' | 'ocrTerakhir'>;

interface IsianProps {
  form: Form<IsianTiang>;
  nama: NamaTeks;
  label: string;
}

function Teks({ form, nama, label, hint, ...masukan }: IsianProps & KolomTeksProps & { hint?: string }) {
  return (
    <FormField label={label} hint={hint}>
      <Kolom form={form} nama={nama}>
        {(teks, ganti) => <KolomTeks aria-label={label} {...masukan} value={teks} onChangeText={ganti} />}
      </Kolom>
    </FormField>
  );
}

/** A tap on the chosen option takes it back. */
function Pilihan({ form, nama, label, opsi }: IsianProps & { opsi: readonly string[] }) {
  return (
    <FormField label={label}>
      <Kolom form={form} nama={nama}>
        {(nilai, ganti) => (
          <ChipSelect
            fullWidth
            options={denganNilai(opsi, nilai)}
            value={nilai}
            onChange={(dipilih) => ganti(dipilih === nilai ? '' : dipilih)}
          />
        )}
      </Kolom>
    </FormField>
  );
}

function Kaki({ form, onSimpan }: Pick<FormTiangProps, 'form' | 'onSimpan'>) {
  const terhubung = useTerhubung();
  const sibuk = useFormState(form, ({ status }) => status === 'saving' || status === 'done');
  return (
    <>
      {!terhubung && (
        <KotakPesan
          nada="pending"
          Icon={WifiOff}
          pesan="Menyimpan tiang butuh koneksi internet. Isian Anda tetap di layar ini."
        />
      )}
      <Tombol
        label={sibuk ? 'Menyimpan...' : 'Simpan'}
        Icon={Save}
        sibuk={sibuk}
        disabled={!terhubung}
        onPress={() => {
          Keyboard.dismiss();
          onSimpan();
        }}
      />
    </>
  );
}

const gaya = StyleSheet.create({
  sejajar: { flexDirection: 'row', gap: spacing.md },
  lebar: { flex: 1 },
});
