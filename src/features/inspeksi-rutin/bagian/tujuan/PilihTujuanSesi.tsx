import { useEffect, useMemo } from 'react';
import { StyleSheet, View } from 'react-native';

import { PickerModal } from '@/components/form/PickerModal';
import { keyValueStore } from '@/platform/key-value';
import { useAuth } from '@/shared/auth/store';
import { useMasterPenyulang } from '@/shared/master/data';
import { isiDaftar } from '@/shared/master/saring';
import { KotakPesan } from '@/shared/ui/KotakPesan';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';
import { Tombol } from '@/shared/ui/Tombol';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

import { akunTingkatUp3, namaWilayah, type AkunWilayah } from '../../aturan/susulan';
import { gantiPenyulang, TUJUAN_KOSONG, type TujuanSesi } from '../../aturan/tujuan';
import { denganWilayahPasti, diUlp, labelUlpTujuan, opsiUlpTujuan } from '../../aturan/tujuan-ulp';
import { useSumberTujuan } from '../../data/sumber-tujuan';
import { PilihPenyulangZonaSegmen } from './PilihPenyulangZonaSegmen';

interface PilihTujuanSesiProps {
  akun: AkunWilayah;
  nilai: TujuanSesi;
  /** Is also called without a tap, when the area follows from the account or from the last choice. */
  onChange: (nilai: TujuanSesi) => void;
}

const kunciUlpTerakhir = (userId: string) => `inspeksi-rutin.ulp-terakhir.${userId}`;

/** The area of a patrol, and what it is aimed at. */
export function PilihTujuanSesi({ akun, nilai, onChange }: PilihTujuanSesiProps) {
  const { opsi, pilihUlp } = useUlpSesi({ akun, nilai, onChange });
  const sumber = useSumberTujuan(nilai);
  return (
    <View style={gaya.kolom}>
      {akunTingkatUp3(akun) ? (
        <PickerModal
          topLabel="ULP sesi"
          label="ULP"
          required
          placeholder="Pilih ULP"
          value={labelUlpTujuan(opsi, nilai.ulp) ?? nilai.ulp}
          options={[...opsi.keys()]}
          emptyText="Master penyulang belum tersedia"
          onChange={pilihUlp}
        />
      ) : (
        <WilayahAkun up3={namaWilayah(akun.up3, 'UP3')} ulp={namaWilayah(akun.ulp, 'ULP')} />
      )}
      <PilihPenyulangZonaSegmen sumber={sumber} nilai={nilai} onChange={onChange} />
      {nilai.penyulang ? (
        <TombolTanpaTujuan onPress={() => onChange(gantiPenyulang(nilai, null))} />
      ) : (
        <Text variant="keterangan">Tujuan opsional: pilih penyulang, lalu zona dan segmen bila perlu.</Text>
      )}
    </View>
  );
}

/** The ULPs to choose from. The area is set by itself when the picker appears or the account or the options change. */
function useUlpSesi({ akun: { role, up3, ulp }, nilai, onChange }: PilihTujuanSesiProps) {
  const master = isiDaftar(useMasterPenyulang().data?.penyulang);
  const userId = useAuth((state) => state.user?.id ?? '');
  const akun = useMemo(() => ({ role, up3, ulp }), [role, up3, ulp]);
  const opsi = useMemo(() => opsiUlpTujuan(master, akun), [master, akun]);

  const isiWilayah = useFungsiStabil(() => {
    const pasti = denganWilayahPasti(nilai, akun, opsi);
    if (pasti) onChange(pasti);
    return !pasti && !nilai.ulp && akunTingkatUp3(akun) && opsi.size > 1;
  });
  const pakaiTerakhir = useFungsiStabil((label: string | null) => {
    const terakhir = opsi.get(label ?? '');
    // The officer may have chosen while the last choice was being read.
    if (terakhir && !nilai.ulp) onChange(diUlp(nilai, terakhir));
  });
  useEffect(() => {
    if (!isiWilayah()) return;
    let diinginkan = true;
    keyValueStore.get(kunciUlpTerakhir(userId)).then(
      (label) => diinginkan && pakaiTerakhir(label),
      () => {},
    );
    return () => {
      diinginkan = false;
    };
  }, [akun, opsi, userId, isiWilayah, pakaiTerakhir]);

  function pilihUlp(label: string): void {
    const dipilih = opsi.get(label);
    if (!dipilih) return;
    onChange({ ...TUJUAN_KOSONG, ...dipilih });
    keyValueStore.set(kunciUlpTerakhir(userId), label).catch(() => {});
  }
  return { opsi, pilihUlp };
}

/** The only area of an account. Every patrol is recorded under a UP3, so an account without one can't record any. */
function WilayahAkun({ up3, ulp }: { up3: string; ulp: string }) {
  return (
    <>
      <Text variant="isi">
        {'Wilayah: '}
        <Text style={gaya.tebal}>{`ULP ${ulp}`}</Text>
        {up3 ? ` · UP3 ${up3}` : ''}
      </Text>
      {!up3 && (
        <KotakPesan
          nada="pending"
          pesan="Akun Anda belum punya UP3, jadi patroli belum bisa dicatat. Minta admin melengkapinya."
        />
      )}
    </>
  );
}

/** Clears the target and keeps the area. */
export function TombolTanpaTujuan({ disabled, onPress }: { disabled?: boolean; onPress: () => void }) {
  return (
    <Tombol
      label="Tanpa tujuan"
      rupa="polos"
      ukuran="kecil"
      disabled={disabled}
      onPress={onPress}
      style={gaya.tautan}
    />
  );
}

const gaya = StyleSheet.create({
  kolom: { gap: spacing.md },
  tebal: { fontWeight: '700' },
  tautan: { alignSelf: 'flex-start', paddingHorizontal: 0 },
});
