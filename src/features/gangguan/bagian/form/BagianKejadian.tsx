import Tag from 'lucide-react-native/icons/tag';
import Zap from 'lucide-react-native/icons/zap';
import { StyleSheet, View } from 'react-native';

import { DatePicker } from '@/components/form/DatePicker';
import { FormField, FormSection, Keterangan } from '@/components/form/FormSection';
import { KolomTeks } from '@/components/form/KolomTeks';
import { PickerModal } from '@/components/form/PickerModal';
import { useMulaiHariIni } from '@/components/laporan/form/use-mulai-hari-ini';
import type { Form } from '@/shared/form/form';
import { useField, useValue } from '@/shared/form/use-form';
import { useMasterDropdownOptions } from '@/shared/master/dropdown';
import { KotakCentang } from '@/shared/ui/Centang';
import { cobaLagi } from '@/shared/ui/coba-lagi';
import { useSkalaHuruf } from '@/shared/ui/huruf';
import { KeadaanMemuat } from '@/shared/ui/Keadaan';
import { KotakPesan } from '@/shared/ui/KotakPesan';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { fontSize, radius, spacing, TARGET_SENTUH } from '@/shared/ui/token';
import { Tombol } from '@/shared/ui/Tombol';
import { gabungTeks } from '@/shared/util/teks';

import {
  alihIndikasi,
  bacaArus,
  FASA_ARUS_GANGGUAN,
  NAMA_DROPDOWN_INDIKASI,
  opsiIndikasi,
  TANPA_INDIKASI,
  wajibArus,
} from '../../aturan/dasar';
import { isianTeknisLengkap, pilihanKategori } from '../../aturan/isian';
import type { useKategoriGangguan } from '../../data/kategori';
import type { IsianGangguan } from '../../form/isian';
import type { KategoriGangguan } from '../../rekaman';
import { JamPicker } from './JamPicker';

interface BagianProps {
  form: Form<IsianGangguan>;
}

type DenganKategori = BagianProps & { sumber: ReturnType<typeof useKategoriGangguan> };

/** When it happened, why, and what the relays have measured. */
export function BagianKejadian({ form, sumber }: DenganKategori) {
  const [tanggal, ubahTanggal] = useField(form, 'tanggal');
  const [jam, ubahJam] = useField(form, 'jam');
  useMulaiHariIni(form, 'tanggal', 'jam');
  const belumLengkap = useValue(form, ({ dimuat }) => dimuat !== null && !isianTeknisLengkap(dimuat.baris));
  return (
    <FormSection Icon={Zap} title="Kejadian">
      <View style={gaya.waktu}>
        <View style={gaya.tanggal}>
          <FormField label="Tanggal" required>
            <DatePicker value={tanggal} onChange={ubahTanggal} maxDate="sekarang" />
          </FormField>
        </View>
        <View style={gaya.jam}>
          <FormField label="Jam" required>
            <JamPicker value={jam} onChange={ubahJam} />
          </FormField>
        </View>
      </View>
      <PilihanKategori form={form} sumber={sumber} />
      <RincianSebab form={form} sumber={sumber} />
      {belumLengkap && (
        <KotakPesan nada="pending" pesan="Kejadian ini dicatat sebelum isian indikasi & arus ada — wajib dilengkapi." />
      )}
      <Indikasi form={form} />
      <Arus form={form} />
    </FormSection>
  );
}

const teksKategori = ({ nama, aktif }: KategoriGangguan) => (aktif ? nama : `${nama} (nonaktif)`);

function PilihanKategori({ form, sumber }: DenganKategori) {
  const [kategoriId, ubah] = useField(form, 'kategoriId');
  // The server may have refused an outage for the very category that it has.
  const lamaId = useValue(form, ({ dimuat }) => (dimuat && !dimuat.ditolak ? dimuat.baris.kategoriId : null));
  const opsi = pilihanKategori(sumber.kategori, lamaId);
  const terpilih = opsi.find(({ id }) => id === kategoriId);
  return (
    <FormField label="Kategori" required>
      {opsi.length > 0 ? (
        <PickerModal
          variant="field"
          icon={Tag}
          label="Kategori gangguan"
          placeholder="Pilih kategori"
          value={terpilih ? teksKategori(terpilih) : null}
          options={opsi.map(teksKategori)}
          onChange={(teks) => ubah(opsi.find((satu) => teksKategori(satu) === teks)?.id ?? '')}
        />
      ) : sumber.mengambil ? (
        <KeadaanMemuat pesan="Memuat kategori…" />
      ) : (
        <>
          <Keterangan>Kategori belum tersedia di HP — sambungkan internet sekali untuk mengunduhnya.</Keterangan>
          <Tombol label="Coba muat lagi" rupa="garis" ukuran="kecil" onPress={() => cobaLagi(sumber.refetch)} />
        </>
      )}
    </FormField>
  );
}

function RincianSebab({ form, sumber }: DenganKategori) {
  const [rincian, ubah] = useField(form, 'rincianSebab');
  const kategoriId = useValue(form, (isian) => isian.kategoriId);
  const kategori = sumber.kategori.find(({ id }) => id === kategoriId);
  const wajib = kategori?.wajibRincian === true;
  return (
    <FormField label="Rincian sebab" required={wajib}>
      <KolomTeks
        aria-label="Rincian sebab"
        multiline
        maxLength={1000}
        placeholder={wajib ? `Wajib untuk kategori "${kategori.nama}"` : 'Opsional, mis. layang-layang di JTM'}
        value={rincian}
        onChangeText={ubah}
      />
    </FormField>
  );
}

function Indikasi({ form }: BagianProps) {
  const [dipilih, ubah] = useField(form, 'indikasi');
  const { options } = useMasterDropdownOptions(NAMA_DROPDOWN_INDIKASI);
  const { aksen, aksenTint, garis } = useWarna();
  return (
    <FormField label="Indikasi relay" required hint={`Boleh lebih dari satu, kecuali ${TANPA_INDIKASI}.`}>
      <View style={gaya.kisi}>
        {opsiIndikasi(options, dipilih).map((nama) => {
          const aktif = dipilih.includes(nama);
          return (
            <Sentuh
              key={nama}
              role="checkbox"
              aria-label={nama}
              aria-checked={aktif}
              onPress={() => ubah(alihIndikasi(dipilih, nama))}
              style={[gaya.ubin, { borderColor: garis }, aktif && { borderColor: aksen, backgroundColor: aksenTint }]}
            >
              <KotakCentang aktif={aktif} />
              <Text variant="label" numberOfLines={1} style={[gaya.namaUbin, aktif && gaya.tebal]}>
                {nama}
              </Text>
            </Sentuh>
          );
        })}
      </View>
    </FormField>
  );
}

function Arus({ form }: BagianProps) {
  const [arus, ubah] = useField(form, 'arus');
  const wajib = useValue(form, ({ indikasi }) => wajibArus(indikasi));
  const { bahaya } = useWarna();
  // Four beside each other hold "1877,5 A" on a narrow phone, but only with letters of the usual size.
  const flexBasis = useSkalaHuruf() > 1 ? '40%' : 0;
  const galat = FASA_ARUS_GANGGUAN.map((fasa) => {
    const salah = bacaArus(arus[fasa]).galat;
    return salah && `Fasa ${fasa} ${salah}`;
  });
  return (
    <FormField
      label="Arus gangguan"
      required={wajib}
      error={gabungTeks(' · ', galat)}
      hint={wajib ? 'Ampere per fasa. Isi 0 bila tidak ada arus.' : 'Ampere per fasa. Boleh kosong.'}
    >
      <View style={gaya.arus}>
        {FASA_ARUS_GANGGUAN.map((fasa, ke) => (
          <View key={fasa} style={[gaya.fasa, { flexBasis }]}>
            <Text variant="keterangan">{fasa}</Text>
            <KolomTeks
              aria-label={`Arus fasa ${fasa} (Ampere)`}
              placeholder="0"
              keyboardType="decimal-pad"
              maxLength={10}
              value={arus[fasa]}
              onChangeText={(teks) => ubah({ ...arus, [fasa]: teks })}
              ujung={<Text variant="keterangan">A</Text>}
              gayaKotak={[gaya.kotakArus, galat[ke] ? { borderColor: bahaya } : null]}
              style={gaya.angka}
            />
          </View>
        ))}
      </View>
    </FormField>
  );
}

const gaya = StyleSheet.create({
  // On a phone the time moves under the date, which would otherwise be cut.
  waktu: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.md },
  tanggal: { flexGrow: 3, flexBasis: 250 },
  jam: { flexGrow: 2, flexBasis: 130 },
  kisi: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  ubin: {
    flexGrow: 1,
    flexBasis: '46%',
    minHeight: TARGET_SENTUH,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    paddingHorizontal: spacing.md,
    borderWidth: 1,
    borderRadius: radius.md,
  },
  namaUbin: { flexShrink: 1 },
  tebal: { fontWeight: '700' },
  arus: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.xs },
  fasa: { flexGrow: 1, gap: 2 },
  kotakArus: { gap: 2, paddingHorizontal: spacing.xs },
  angka: { minWidth: 0, fontSize: fontSize.name, textAlign: 'right', fontVariant: ['tabular-nums'] },
});
