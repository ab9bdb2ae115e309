import Camera from 'lucide-react-native/icons/camera';
import Check from 'lucide-react-native/icons/check';
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';

import { Keterangan, TandaWajib } from '@/components/form/FormSection';
import { UbinFoto, UKURAN_UBIN } from '@/components/form/foto/UbinFoto';
import { KolomTeks } from '@/components/form/KolomTeks';
import { PilihanSegmen } from '@/components/form/PilihanSegmen';
import { useBagianBernama } from '@/components/form/tuju-isian';
import { PhotoUploadEmpty } from '@/components/foto/PhotoUploadEmpty';
import { IsianUkur } from '@/features/inspeksi-rutin/bagian/ukur/IsianUkur';
import { KATA_UBIN } from '@/features/inspeksi-rutin/bagian/ukur/kata-ubin';
import { TemuanItemsSection } from '@/features/temuan/bagian/TemuanItemsSection';
import { klasifikasiDariItems } from '@/features/temuan/item';
import type { Form } from '@/shared/form/form';
import { isNewPhoto, photosAt } from '@/shared/form/photos';
import { useValue } from '@/shared/form/use-form';
import type { KomponenGardu } from '@/shared/master/komponen';
import { buatGaya } from '@/shared/ui/gaya';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';
import { potongTeks } from '@/shared/util/teks';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

import {
  bolehCentangKomponen,
  kondisiKomponenDraft,
  tempatFotoUkur,
  type DraftKomponen,
} from '../aturan/daftar-periksa';
import { denganTitikFoto, lengkapiItem, ubahKomponen, type IsianInspeksi } from '../form/isian';
import { bolehFoto } from '../form/periksa';
import {
  ALAT_PER_KOMPONEN,
  grupFotoKomponen,
  LABEL_KOMPONEN,
  LABEL_KONDISI_KOMPONEN,
  PERIKSA_KOMPONEN,
  type KondisiKomponen,
} from '../komponen';

const MAKS_HURUF_KETERANGAN = 500;
const TINGGI_AMBIL = 64;

interface BarisKomponenProps {
  form: Form<IsianInspeksi>;
  kode: KomponenGardu;
  pertama: boolean;
  onFotoKomponen: (kode: KomponenGardu) => void;
  onLihatFoto: (uri: string) => void;
}

interface BagianProps extends BarisKomponenProps {
  draft: DraftKomponen;
  kondisi: KondisiKomponen | null;
  bisaFoto: boolean;
  ubah: (ubah: (lama: DraftKomponen) => Partial<DraftKomponen>) => void;
}

/** One component of the checklist. Input in one row doesn't draw the others again. */
export const BarisKomponen = memo(function BarisKomponen(props: BarisKomponenProps) {
  const { form, kode, pertama } = props;
  const gaya = gayaKomponen(useWarna());
  const { tier, draft, kondisi, bisaFoto } = useValue(form, (isian) => ({
    tier: isian.tier,
    draft: isian.daftar[kode],
    kondisi: kondisiKomponenDraft(isian, isian.daftar[kode]),
    bisaFoto: bolehFoto(isian),
  }));
  const ubah = useFungsiStabil((cara: (lama: DraftKomponen) => Partial<DraftKomponen>) =>
    form.change(ubahKomponen(kode, cara)),
  );
  const bagian = { ...props, draft, kondisi, bisaFoto, ubah };
  // The verdicts tell this row from the substation that is inspected.
  const view = useBagianBernama(`${LABEL_KOMPONEN[kode]} Baik Temuan`);
  return (
    <View ref={view} role="group" aria-label={LABEL_KOMPONEN[kode]} style={!pertama && gaya.bergaris}>
      <Kepala {...bagian} tier={tier} />
      {draft.ada && (
        <View style={gaya.badan}>
          {tier === 1 ? <Visual {...bagian} /> : <Ukur {...bagian} />}
          <KeteranganKomponen {...bagian} />
          {kondisi === 'TEMUAN' && <ItemTemuan {...bagian} />}
        </View>
      )}
    </View>
  );
});

function Kepala({ form, kode, draft, kondisi, bisaFoto, ubah, tier }: BagianProps & { tier: IsianInspeksi['tier'] }) {
  const palet = useWarna();
  const gaya = gayaKomponen(palet);
  const { ada } = draft;
  const adaFotoLama = useValue(form, (isian) => photosAt(isian, grupFotoKomponen(kode)).length > 0);
  const bisa = bolehCentangKomponen({ tier, bolehFoto: bisaFoto, adaFotoLama }, draft);
  const tidakAda = bisa
    ? 'Tidak ada — centang bila komponen ini ada'
    : 'Tidak ada — hanya pembuat/Admin yang bisa menambah foto';
  return (
    <Sentuh
      role="checkbox"
      aria-checked={ada}
      aria-label={`${LABEL_KOMPONEN[kode]} ada`}
      disabled={!bisa}
      onPress={() => ubah((lama) => ({ ada: !lama.ada }))}
      style={gaya.kepala}
    >
      <View style={[gaya.centang, ada && gaya.tercentang]}>
        {ada && <Check size={15} strokeWidth={3} color={palet.teksDiAksen} />}
      </View>
      <View style={gaya.penuh}>
        <Text variant="subjudul" warna={ada ? 'teks' : 'redup'}>
          {LABEL_KOMPONEN[kode]}
        </Text>
        <Text variant="keterangan" numberOfLines={2}>
          {ada ? PERIKSA_KOMPONEN[kode] : tidakAda}
        </Text>
      </View>
      {(kondisi === 'BAIK' || kondisi === 'TEMUAN') && (
        <Text variant="label" style={{ color: kondisi === 'BAIK' ? palet.hijau[700] : palet.kuning[700] }}>
          {LABEL_KONDISI_KOMPONEN[kondisi]}
        </Text>
      )}
    </Sentuh>
  );
}

const PILIHAN = ['BAIK', 'TEMUAN'] as const;

function Visual({ form, kode, draft, kondisi, bisaFoto, ubah, onFotoKomponen, onLihatFoto }: BagianProps) {
  const { hijau, bahaya } = useWarna();
  const label = LABEL_KOMPONEN[kode];
  const foto = useValue(form, (isian) => photosAt(isian, grupFotoKomponen(kode))[0]);
  const petunjuk = !bisaFoto
    ? 'hanya pembuat / Admin yang bisa mengganti'
    : kondisi === 'TEMUAN'
      ? 'wajib — jadi foto temuan komponen ini'
      : 'wajib';
  return (
    <>
      <PilihanSegmen
        aria-label={`Kondisi ${label}`}
        lebar="100%"
        options={PILIHAN}
        value={draft.kondisi}
        renderLabel={(satu) => LABEL_KONDISI_KOMPONEN[satu]}
        warna={(satu) => (satu === 'BAIK' ? hijau[700] : bahaya)}
        onChange={(satu) => ubah(() => ({ kondisi: satu }))}
      />
      <View style={gayaTetap.rapat}>
        <Text variant="label" warna="sekunder">
          {`Foto ${label}`}
          <TandaWajib />
          <Text variant="keterangan" warna={foto ? undefined : 'bahaya'}>{`  ${petunjuk}`}</Text>
        </Text>
        <View style={gayaTetap.deret}>
          {foto && (
            <UbinFoto
              foto={foto}
              nama={`foto ${label}`}
              ukuran="persegi"
              kata={KATA_UBIN}
              onLihat={() => onLihatFoto(foto.uri)}
            />
          )}
          {bisaFoto && (
            <PhotoUploadEmpty
              {...(foto ? UKURAN_UBIN.persegi : { height: TINGGI_AMBIL, required: true })}
              compact
              Icon={Camera}
              label={foto ? 'Ganti' : 'Ambil foto'}
              aria-label={`${foto ? 'Ganti' : 'Ambil'} foto ${label}`}
              onPress={() => onFotoKomponen(kode)}
            />
          )}
        </View>
        {foto?.stage === 'waiting' && <Keterangan>Menstempel koordinat & waktu…</Keterangan>}
      </View>
    </>
  );
}

function Ukur({ form, kode, draft, bisaFoto, ubah, onLihatFoto }: BagianProps) {
  const ambang = useValue(form, (isian) => isian.ambang);
  const fotoLama = useValue(form, (isian) => photosAt(isian, grupFotoKomponen(kode)).find((foto) => !isNewPhoto(foto)));
  return (
    <>
      <IsianUkur
        form={form}
        tempat={TEMPAT_FOTO[kode]}
        nilai={draft.ukur}
        onUbah={(cara) => ubah((lama) => ({ ukur: cara(lama.ukur) }))}
        alatTersedia={ALAT_PER_KOMPONEN[kode]}
        ambang={ambang}
        tersimpan={draft.ukurTersimpan}
        bolehFoto={bisaFoto}
        onFoto={(foto) => form.change(denganTitikFoto(foto))}
        bolehHapusFotoLama={false}
        catatanFotoLama="Foto tersimpan dipertahankan — tambah foto baru bila perlu."
        titikTetap
        selaluPilihAlat
        tanpaBingkai
      />
      {fotoLama && (
        <View style={gayaTetap.deret}>
          <UbinFoto
            foto={fotoLama}
            nama={`foto ${LABEL_KOMPONEN[kode]}`}
            ukuran="persegi"
            kata={KATA_UBIN}
            onLihat={() => onLihatFoto(fotoLama.uri)}
          />
          <Keterangan>Foto lama — Tier 2 memakai foto alat.</Keterangan>
        </View>
      )}
    </>
  );
}

const TEMPAT_FOTO = {
  GARDU: tempatFotoUkur('GARDU'),
  FCO: tempatFotoUkur('FCO'),
  ARRESTER: tempatFotoUkur('ARRESTER'),
  TRAFO: tempatFotoUkur('TRAFO'),
  PHBTR: tempatFotoUkur('PHBTR'),
};

function KeteranganKomponen({ kode, draft, ubah }: BagianProps) {
  const label = LABEL_KOMPONEN[kode];
  return (
    <View style={gayaTetap.rapat}>
      <Text variant="label" warna="sekunder">
        Keterangan
        <Text variant="keterangan"> (opsional)</Text>
      </Text>
      <KolomTeks
        aria-label={`Keterangan ${label}`}
        multiline
        placeholder={`Kondisi ${label} yang terlihat / terukur`}
        value={draft.keterangan}
        onChangeText={(teks) => ubah(() => ({ keterangan: potongTeks(teks, MAKS_HURUF_KETERANGAN) }))}
      />
    </View>
  );
}

function ItemTemuan({ form, kode, draft, ubah }: BagianProps) {
  return (
    <View style={gayaTetap.rapat}>
      <Text variant="label">
        {`Item temuan ${LABEL_KOMPONEN[kode]}`}
        <TandaWajib />
      </Text>
      <TemuanItemsSection
        items={draft.items}
        onChange={(items) => ubah(() => ({ items }))}
        onLengkap={(items) => form.fill(lengkapiItem(kode, items))}
        klasifikasi={klasifikasiDariItems(draft.items)}
        objek="GARDU"
        komponen={kode}
      />
    </View>
  );
}

const gayaTetap = StyleSheet.create({
  rapat: { gap: spacing.sm },
  deret: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
});

const gayaKomponen = buatGaya((palet) =>
  StyleSheet.create({
    bergaris: { borderTopWidth: 1, borderTopColor: palet.garisHalus },
    kepala: { flexDirection: 'row', alignItems: 'center', gap: spacing.lg, padding: spacing.lg },
    centang: {
      width: 24,
      height: 24,
      alignItems: 'center',
      justifyContent: 'center',
      borderWidth: 1.5,
      borderRadius: radius.md,
      borderColor: palet.redup,
    },
    tercentang: { borderColor: palet.aksenIsi, backgroundColor: palet.aksenIsi },
    penuh: { flex: 1 },
    badan: { gap: spacing.lg, paddingHorizontal: spacing.lg, paddingBottom: spacing.xl },
  }),
);
