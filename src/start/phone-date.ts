import { openDateSettings } from '@/platform/date-settings';
import { startPhoneClock, usePhoneClock } from '@/shared/network/phone-clock';
import { queueDialog, withdrawDialog, type Dialog } from '@/shared/ui/dialog/dialog';
import { formatTanggalLengkap } from '@/shared/util/wita';

const tellDate = (): Dialog => ({
  title: 'Tanggal HP salah',
  message: `HP ini menunjukkan ${formatTanggalLengkap(new Date())}. Betulkan di pengaturan HP, supaya laporan, foto, dan patroli tercatat pada hari yang benar.`,
  buttons: openDateSettings
    ? [
        { label: 'Nanti', kind: 'cancel' },
        { label: 'Buka Pengaturan', onPress: () => void openDateSettings?.().catch(() => {}) },
      ]
    : [{ label: 'OK', kind: 'cancel' }],
});

/** Tells the user to put the phone's date right, and stops as soon as it is. Returns the function that ends it. */
export function watchPhoneDate(): () => void {
  let shown: Dialog | null = null;
  const stops = [
    usePhoneClock.subscribe(({ isWrong }) => {
      if (shown) withdrawDialog(shown);
      shown = isWrong ? tellDate() : null;
      if (shown) queueDialog(shown);
    }),
    startPhoneClock(),
  ];
  return () => stops.forEach((stop) => stop());
}
