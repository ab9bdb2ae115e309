import CircleAlert from 'lucide-react-native/icons/circle-alert';
import HardDrive from 'lucide-react-native/icons/hard-drive';
import { useEffect, useState } from 'react';
import { StyleSheet } from 'react-native';

import { secureStore } from '@/shared/secure/storage';
import { useWarna } from '@/shared/ui/tema';
import { radius, spacing } from '@/shared/ui/token';
import { Tombol } from '@/shared/ui/Tombol';
import { HOUR_MS } from '@/shared/util/durasi';
import { useSekarang } from '@/shared/util/use-sekarang';

import { teksSisaRuang } from '../../aturan/ukuran-berkas';
import { useDeviceStorage } from '../../data/device-storage';
import { WARNA_PIL } from '../../warna';
import { IsiPil, Pil } from './Pil';

const KUNCI_DITUNDA = 'dorirur.storageBanner.dismissedLowUntil';
const LAMA_TUNDA_MS = 6 * HOUR_MS;

/** Warns when the phone's storage runs low. That can be put away for some hours, until it becomes critical. */
export function GlobalStorageBanner() {
  const { merah, kuning, permukaan } = useWarna();
  const { level, freeBytes } = useDeviceStorage();
  const sekarang = useSekarang();
  const [ditundaSampai, setDitundaSampai] = useState(0);
  useEffect(() => {
    void secureStore.get(KUNCI_DITUNDA).then((teks) => setDitundaSampai(Number.parseInt(teks ?? '', 10) || 0));
  }, []);

  function tunda(): void {
    const sampai = Date.now() + LAMA_TUNDA_MS;
    secureStore.set(KUNCI_DITUNDA, String(sampai)).then(
      () => setDitundaSampai(sampai),
      // The warning then stays.
      () => {},
    );
  }

  const sisa = teksSisaRuang(freeBytes);
  if (level === 'critical') {
    return (
      <Pil warna={WARNA_PIL.critical}>
        <IsiPil Icon={CircleAlert} teks={`Storage kritis · sisa ${sisa}`} warna={merah[900]} />
      </Pil>
    );
  }
  if (level === null || (sekarang < ditundaSampai && ditundaSampai <= sekarang + LAMA_TUNDA_MS)) return null;
  return (
    <Pil warna={WARNA_PIL.low}>
      <IsiPil Icon={HardDrive} teks={`Storage rendah · sisa ${sisa}`} warna={kuning[900]} />
      <Tombol
        label="OK"
        ukuran="kecil"
        warna={kuning[900]}
        style={[gaya.ok, { backgroundColor: permukaan }]}
        onPress={tunda}
      />
    </Pil>
  );
}

const gaya = StyleSheet.create({
  ok: {
    minHeight: 24,
    paddingHorizontal: spacing.md,
    marginLeft: -spacing.sm,
    marginRight: spacing.xs,
    borderRadius: radius.pill,
  },
});
