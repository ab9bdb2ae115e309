import { createStore } from 'zustand/vanilla';

import { geolocation } from '@/platform/location';
import type { Accuracy, DeviceLocation } from '@/platform/location/types';
import { haversineDistanceMeters } from '@/shared/geo/jarak';
import { log } from '@/shared/monitoring/log';
import { MINUTE_MS } from '@/shared/util/durasi';
import { samaDangkal } from '@/shared/util/pembanding';

export interface KeadaanLokasi {
  /** The last position that was taken over. */
  location: DeviceLocation | null;
  /** The platform's last answer; only "granted" counts. Null until it was asked. */
  permissionStatus: string | null;
  /** The phone looks for the position, by itself or because somebody has asked. */
  isLoading: boolean;
  /** Somebody has asked for the position, and waits for it. */
  isRequested: boolean;
  error: string | null;
}

export interface OpsiPengamat {
  accuracy?: Accuracy;
  intervalMs?: number;
  distanceMeters?: number;
  /** Smaller moves are dropped, unless the position became clearly more accurate. */
  minMoveMeters?: number;
  /** Stops while another screen covers this one, and while the app is in the background. */
  pauseWhenBlurred?: boolean;
  /** Gives the position up once it may be that of an earlier place, as photos and reports need it. */
  hanyaKini?: boolean;
}

const SEGAR_MS = MINUTE_MS;
/** So long a position holds while the phone looks for a new one in vain, as under a roof. */
const BERLAKU_MS = 5 * MINUTE_MS;
const LEBIH_TELITI_METER = 5;

/** Once refused twice, Android doesn't ask again. */
const DITOLAK = `Akses lokasi ditolak. Izinkan lokasi untuk Dorirur ${geolocation.permissionPlace}`;

const pesanGagal = (gagal: unknown) => (gagal instanceof Error && gagal.message) || 'Gagal ambil lokasi';

function bergeser(lama: DeviceLocation, baru: DeviceLocation, minMoveMeters: number): boolean {
  const lebihTeliti = baru.accuracy !== null && (lama.accuracy ?? Infinity) - baru.accuracy >= LEBIH_TELITI_METER;
  return lebihTeliti || haversineDistanceMeters(lama, baru) >= minMoveMeters;
}

/** What the phone knew a moment ago. An older position may be that of the last job, and nobody would notice. */
const yangDiingat = () => geolocation.lastKnown({ maxAgeMs: SEGAR_MS, accuracyMeters: 100 }).catch(() => null);

/** Follows the phone's position for one screen. The options are asked for at each use. */
export function buatPengamat(opsi: () => OpsiPengamat) {
  const keadaan = createStore<KeadaanLokasi>(() => {
    return { location: null, permissionStatus: null, isLoading: false, isRequested: false, error: null };
  });
  let terpasang = false;
  let terlihat = false;
  let otomatis = false;
  /** Somebody has asked for the position, and so it's followed without `otomatis` too. */
  let diminta = false;
  let sedangMulai = false;
  let akhiriAmatan: (() => void) | null = null;
  /** Since when the screen can't be seen, by the clock: timers stand still while the phone sleeps. */
  let tertutupSejak: number | null = null;
  let berhentiMenjaga = () => {};
  /** Raised by every start and stop: a watch that the platform only then has ready is one too many. */
  let giliran = 0;

  function tampilkan(perubahan: Partial<KeadaanLokasi>): void {
    const lama = keadaan.getState();
    const baru = { ...lama, ...perubahan };
    // What the phone has found meanwhile by itself doesn't end the search that somebody waits for.
    baru.isLoading ||= baru.isRequested;
    if (terpasang && !samaDangkal(lama, baru)) keadaan.setState(baru);
  }

  const lupakan = () => tampilkan({ location: null });

  /**
   * Measures anew: a phone that stands still reports no position by itself. Forgets the last one when that can't be done,
   * because the location is off, or the screen is covered or gone.
   */
  async function pastikan(): Promise<void> {
    if (!terpasang || !terlihat || !(await geolocation.isOn())) return lupakan();
    await geolocation.current('high', { silent: true }).then(terima, () => {});
  }

  /** Watches over the age of the position from now on. */
  function jagaUmur(): void {
    berhentiMenjaga();
    if (!opsi().hanyaKini) return;
    const tiapMenit = setInterval(() => void pastikan(), SEGAR_MS);
    const habis = setTimeout(lupakan, BERLAKU_MS);
    berhentiMenjaga = () => {
      clearInterval(tiapMenit);
      clearTimeout(habis);
    };
  }

  function terima(location: DeviceLocation): void {
    if (!terpasang) return;
    jagaUmur();
    const lama = keadaan.getState().location;
    const { minMoveMeters = 0 } = opsi();
    const dipakai = !lama || bergeser(lama, location, minMoveMeters);
    tampilkan({ isLoading: false, ...(dipakai && { location }) });
  }

  function berhenti(): void {
    giliran += 1;
    akhiriAmatan?.();
    akhiriAmatan = null;
  }

  /** Follows the phone from now on, if the screen can be seen and wants it. */
  async function amati(): Promise<void> {
    if (!terpasang || !terlihat || !(otomatis || diminta)) return;
    giliran += 1;
    const giliranIni = giliran;
    const { accuracy = 'high', intervalMs = 5000, distanceMeters = 3 } = opsi();
    try {
      const akhiri = await geolocation.watch({ accuracy, intervalMs, distanceMeters }, terima);
      if (giliranIni !== giliran) return akhiri();
      // The old one ends last: left without a watch for a moment, the satellite receiver may begin its search anew.
      akhiriAmatan?.();
      akhiriAmatan = akhiri;
    } catch (gagal) {
      log.warn('watchPosition failed', { error: gagal });
    }
  }

  function catatIzin(permissionStatus: string): boolean {
    const boleh = permissionStatus === 'granted';
    tampilkan({ permissionStatus, ...(!boleh && { error: DITOLAK }) });
    return boleh;
  }

  const mintaIzin = async () => catatIzin(await geolocation.askPermission());

  /** The question itself sends the app to the background and back, which starts anew: asked once, then only looked up. */
  async function izinUntukMulai(): Promise<boolean> {
    const { permissionStatus } = keadaan.getState();
    const ditolak = permissionStatus !== null && permissionStatus !== 'granted';
    return ditolak ? catatIzin(await geolocation.permission()) : mintaIzin();
  }

  /** Takes over about where the phone is, unless the watch has found more by then. */
  async function perkirakan(): Promise<void> {
    const { location: semula } = keadaan.getState();
    try {
      const perkiraan = await geolocation.current('balanced');
      if (keadaan.getState().location === semula) terima(perkiraan);
    } catch (gagal) {
      log.warn('getCurrentPosition Balanced failed', { error: gagal });
      // Without a signal only the satellites know the place, and a rough watch makes no use of them.
      if (!keadaan.getState().location) await pastikan();
      // Under a roof, the last place holds until the phone finds a new one.
      else if (!(await geolocation.isOn())) lupakan();
    }
  }

  async function mulai(): Promise<void> {
    // Back from the camera, for instance, while the first measurement still runs.
    if (sedangMulai) return amati();
    sedangMulai = true;
    tampilkan({ isLoading: true, error: null });
    try {
      if (!(await izinUntukMulai())) return;
      const ingatan = await yangDiingat();
      if (ingatan) terima(ingatan);
      // Without a signal, the estimate takes half a minute to fail.
      await Promise.all([perkirakan(), amati()]);
      // Only the estimate finds out that a phone has no Google services, and needs another kind of watch.
      await amati();
    } catch (gagal) {
      tampilkan({ error: pesanGagal(gagal) });
      log.warn('location start gagal', { error: gagal });
    } finally {
      sedangMulai = false;
      tampilkan({ isLoading: false });
    }
  }

  /** What somebody asked for is shown however little it moved, and followed from there once the screen can be seen. */
  async function pakai(location: DeviceLocation): Promise<void> {
    if (!terpasang) return;
    diminta = true;
    jagaUmur();
    tampilkan({ location, isLoading: false, isRequested: false });
    await amati();
  }

  /** Registers a mounted screen. Returns the function to call when it unmounts. */
  function pasang(): () => void {
    terpasang = true;
    return () => {
      terpasang = false;
      berhentiMenjaga();
    };
  }

  /** Follows the position while the screen can be seen. Returns the function to call before the next answer. */
  function ikuti(keadaanLayar: { terlihat: boolean; otomatis: boolean }): () => void {
    ({ terlihat, otomatis } = keadaanLayar);
    const lama = tertutupSejak !== null && Math.abs(Date.now() - tertutupSejak) >= SEGAR_MS;
    tertutupSejak = terlihat ? null : (tertutupSejak ?? Date.now());
    if (lama && opsi().hanyaKini) lupakan();
    const { pauseWhenBlurred = true } = opsi();
    const segar = !lama && keadaan.getState().location !== null;
    if (terlihat && otomatis && !(pauseWhenBlurred && segar)) void mulai();
    else void amati();
    return berhenti;
  }

  async function requestPermission(): Promise<boolean> {
    try {
      return await mintaIzin();
    } catch (gagal) {
      tampilkan({ error: pesanGagal(gagal) });
      return false;
    }
  }

  async function refetch(): Promise<void> {
    if (!terpasang) return;
    tampilkan({ isRequested: true, error: null });
    try {
      if (await mintaIzin()) await pakai(await geolocation.current('high'));
    } catch (gagal) {
      const ingatan = await yangDiingat();
      if (ingatan) return await pakai(ingatan);
      tampilkan({ error: pesanGagal(gagal) });
      log.warn('location refetch gagal', { error: gagal });
    } finally {
      tampilkan({ isLoading: false, isRequested: false });
    }
  }

  return { keadaan, pasang, ikuti, requestPermission, refetch };
}
