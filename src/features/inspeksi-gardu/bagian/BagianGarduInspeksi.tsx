import Lock from 'lucide-react-native/icons/lock';
import MapPin from 'lucide-react-native/icons/map-pin';
import Zap from 'lucide-react-native/icons/zap';
import { useMemo, useState } from 'react';
import { StyleSheet } from 'react-native';

import { FormSection } from '@/components/form/FormSection';
import { posisiPasti } from '@/components/lokasi/pemilih/aturan';
import { CoordPickerModal } from '@/components/lokasi/pemilih/CoordPickerModal';
import { AsetGarduPickerSheet } from '@/features/gardu/bagian/AsetGarduPickerSheet';
import { PencarianGardu } from '@/features/gardu/bagian/PencarianGardu';
import { RingkasanGardu } from '@/features/gardu/bagian/RingkasanGardu';
import { useLapisanGardu } from '@/features/gardu/data/lapisan-peta';
import type { LingkupGardu } from '@/features/gardu/data/pilihan';
import { lingkupUnit } from '@/features/gardu/form/isian';
import type { AsetGardu } from '@/features/gardu/rekaman';
import { useAuth } from '@/shared/auth/store';
import type { Form } from '@/shared/form/form';
import { useValue } from '@/shared/form/use-form';
import { useKeadaanLokasi, type PenampungLokasi } from '@/shared/lokasi/penampung';
import { saranLokasiAkurat } from '@/shared/lokasi/perkiraan';
import { KotakPesan } from '@/shared/ui/KotakPesan';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';
import { Tombol } from '@/shared/ui/Tombol';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';
import { useHariIniWita } from '@/shared/util/use-hari-ini-wita';
import { akunDi } from '@/shared/wilayah/scope';

import { teksJarakGardu } from '../aturan/laporan';
import { useKembarLaporanGardu } from '../data/kembar';
import { denganGardu, jarakGardu, titikGardu, type GarduIsian, type IsianInspeksi } from '../form/isian';
import { temuanPengunci } from '../form/periksa';
import { AMBANG_BUKTI_METER } from '../rekaman';
import { WARNA_PETA_GARDU } from '../warna';

/**
 * Whoever works for a whole UP3 may choose any of its substations, and the administrator any at all. A correction stays in the unit of
 * its inspection.
 */
function useLingkupInspeksi(form: Form<IsianInspeksi>): LingkupGardu {
  const user = useAuth((state) => state.user);
  const laporan = useValue(form, ({ koreksi }) => koreksi?.laporan);
  return useMemo(() => lingkupUnit(akunDi(user ?? {}, laporan ?? {})), [user, laporan]);
}

interface BagianProps {
  form: Form<IsianInspeksi>;
  lokasi: PenampungLokasi;
}

/** The section in which the substation is chosen, from suggestions, the register or the map. */
export function BagianGarduInspeksi({ form, lokasi }: BagianProps) {
  const lingkup = useLingkupInspeksi(form);
  const { gardu, pengunci } = useValue(form, (isian) => ({ gardu: isian.gardu, pengunci: temuanPengunci(isian) }));
  const [mengubah, setMengubah] = useState(false);
  const [dibuka, setDibuka] = useState<'register' | 'peta' | null>(null);
  const { location, isLoading } = useKeadaanLokasi(lokasi);

  const pilih = useFungsiStabil((dipilih: AsetGardu) => {
    form.change(denganGardu(dipilih));
    setDibuka(null);
    setMengubah(false);
  });
  const tutup = useFungsiStabil(() => setDibuka(null));

  return (
    <>
      <FormSection
        Icon={pengunci ? Lock : Zap}
        title="Gardu"
        required
        description={
          pengunci
            ? `Temuan ${pengunci.idLaporan} sudah ditindaklanjuti — gardu tidak bisa diganti.`
            : 'Penyulang, wilayah, dan titik diambil dari aset gardu. Bertemuan → Temuan Gardu.'
        }
      >
        {gardu && (pengunci || !mengubah) ? (
          <Terpilih form={form} lokasi={lokasi} gardu={gardu} terkunci={!!pengunci} onUbah={() => setMengubah(true)} />
        ) : (
          <PencarianGardu
            lingkup={lingkup}
            titik={location}
            mencariTitik={isLoading}
            sumber="dari lokasi Anda"
            sumberKosong="dari lokasi Anda"
            garduAktifId={gardu?.id ?? null}
            onPilih={pilih}
            onCari={() => setDibuka('register')}
            onBatal={() => setMengubah(false)}
          >
            <Tombol
              rupa="lembut"
              Icon={MapPin}
              label="Dari peta"
              onPress={() => setDibuka('peta')}
              style={gaya.penuh}
            />
          </PencarianGardu>
        )}
        {gardu && <Kembar form={form} gardu={gardu} />}
      </FormSection>
      <AsetGarduPickerSheet {...lingkup} visible={dibuka === 'register'} onClose={tutup} onSelect={pilih} />
      <PetaGardu
        lingkup={lingkup}
        gardu={gardu}
        lokasi={lokasi}
        terbuka={dibuka === 'peta'}
        onTutup={tutup}
        onPilih={pilih}
      />
    </>
  );
}

interface TerpilihProps extends BagianProps {
  gardu: GarduIsian;
  terkunci: boolean;
  onUbah: () => void;
}

function Terpilih({ form, lokasi, gardu, terkunci, onUbah }: TerpilihProps) {
  const hariIni = useHariIniWita();
  const { titikFoto, baru, mundur } = useValue(form, (isian) => ({
    titikFoto: isian.titikFoto,
    baru: isian.koreksi === null,
    mundur: isian.tanggalInspeksi < hariIni,
  }));
  const { terakhir, error } = useKeadaanLokasi(lokasi);
  const jarak = jarakGardu(gardu, titikFoto ?? terakhir);
  const sebab = jarak === null ? error && ` ${error}` : !posisiPasti(terakhir) && saranLokasiAkurat();
  const { merah } = useWarna();
  return (
    <>
      <RingkasanGardu
        gardu={gardu}
        jarakMeter={jarak}
        terkunci={terkunci ? 'Terkunci' : undefined}
        onUbah={terkunci ? undefined : onUbah}
      />
      {!titikGardu(gardu) ? (
        <Text variant="keterangan" style={{ color: merah[700] }}>
          {`Gardu ${gardu.kodeGardu} belum berkoordinat — lengkapi di Kelola Aset Gardu.`}
        </Text>
      ) : (
        baru && <BuktiHadir jarak={jarak} mundur={mundur} sebab={sebab} />
      )}
    </>
  );
}

interface BuktiHadirProps {
  jarak: number | null;
  mundur: boolean;
  /** Why the phone doesn't know the distance, or not well. */
  sebab: string | false | null;
}

/** Tells ahead what the server will make of the distance. */
function BuktiHadir({ jarak, mundur, sebab }: BuktiHadirProps) {
  const { hijau, kuning } = useWarna();
  const hadir = !mundur && jarak !== null && jarak <= AMBANG_BUKTI_METER;
  return (
    <Text variant="keterangan" aria-live="polite" style={{ color: hadir ? hijau[700] : kuning[700] }}>
      {teksHadir(jarak, mundur)}
      {!hadir && !mundur && sebab}
    </Text>
  );
}

function teksHadir(jarak: number | null, mundur: boolean): string {
  if (mundur) return 'Tanggal mundur — tercatat susulan (tetap dihitung penuh).';
  if (jarak === null) return 'GPS belum didapat — tanpa GPS laporan tercatat susulan.';
  const anda = `Anda ±${teksJarakGardu(jarak)} dari gardu`;
  return jarak <= AMBANG_BUKTI_METER
    ? `${anda} — bukti hadir di lokasi.`
    : `${anda} (> ${AMBANG_BUKTI_METER} m) — tercatat susulan.`;
}

/** Warns of another inspection of the same substation on that day. It may well be a second visit. */
function Kembar({ form, gardu }: { form: Form<IsianInspeksi>; gardu: GarduIsian }) {
  const { tanggal, tier, tetap } = useValue(form, ({ koreksi, tanggalInspeksi, tier: tierIni }) => ({
    tanggal: tanggalInspeksi,
    tier: tierIni,
    tetap: koreksi?.laporan.asetGarduId === gardu.id && koreksi.laporan.tanggalInspeksi === tanggalInspeksi,
  }));
  const kembar = useKembarLaporanGardu({ asetGarduId: gardu.id, tanggal, tier, kecuali: form.getState().recordId });
  if (tetap || kembar.length === 0) return null;
  const nama = kembar.map(({ idLaporan, petugas }) => (idLaporan || 'laporan') + (petugas ? ` (${petugas})` : ''));
  return (
    <KotakPesan
      nada="pending"
      pesan={`Gardu ${gardu.kodeGardu} sudah diinspeksi Tier ${tier} pada tanggal ini: ${nama.join(', ')}. Kalau memang kunjungan kedua, simpan saja.`}
    />
  );
}

interface PetaGarduProps extends Pick<BagianProps, 'lokasi'> {
  lingkup: LingkupGardu;
  gardu: GarduIsian | null;
  terbuka: boolean;
  onTutup: () => void;
  onPilih: (gardu: AsetGardu) => void;
}

/** The register on a map. Only a substation can be chosen there, not a point. */
function PetaGardu({ lingkup, gardu, lokasi, terbuka, onTutup, onPilih }: PetaGarduProps) {
  const aset = useLapisanGardu(lingkup, { terbuka, warna: WARNA_PETA_GARDU, onPilih });
  const awal = titikGardu(gardu) ?? posisiPasti(lokasi.get().location);
  return (
    <CoordPickerModal
      visible={terbuka}
      onClose={onTutup}
      onConfirm={onTutup}
      initialLat={awal?.latitude ?? null}
      initialLng={awal?.longitude ?? null}
      garisJtm={false}
      aset={aset}
    />
  );
}

const gaya = StyleSheet.create({ penuh: { flexGrow: 1, flexShrink: 1, paddingHorizontal: spacing.md } });
