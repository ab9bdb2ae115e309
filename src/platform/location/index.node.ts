import { createFaults } from '../test-faults';
import type { Address, DeviceLocation, Geolocation, WatchOptions } from './types';
import { within } from './within';

interface Watch extends WatchOptions {
  listener: (location: DeviceLocation) => void;
}

/** The phone's side: tests set the user's answer and the position, and read what the app has asked for. */
export const receiver = {
  permission: 'undetermined',
  /** What the user says when asked. */
  answer: 'granted',
  isApproximate: false,
  timesAsked: 0,
  /** Also what the phone remembers. Null while its location is switched off. */
  position: null as DeviceLocation | null,
  addresses: [] as Address[],
  /** How long the phone takes to begin watching. */
  delayMs: 0,
  /** How long one measurement takes. */
  measureMs: 0,
  watches: new Set<Watch>(),
  /** Sets a new position and tells the watchers. */
  moveTo(position: DeviceLocation): void {
    receiver.position = position;
    receiver.watches.forEach(({ listener }) => listener(position));
  },
};

/** Matched against the name of a function of the contract, for `current` with its accuracy: "current high". */
export const locationFaults = createFaults();

export const geolocation: Geolocation = {
  permissionPlace: 'di pengaturan HP',

  permission: () => Promise.resolve(receiver.permission),

  async askPermission() {
    await locationFaults.check('askPermission');
    receiver.timesAsked += 1;
    receiver.permission = receiver.answer;
    return receiver.permission;
  },

  isApproximate: () => receiver.isApproximate,

  isOn: () => Promise.resolve(receiver.position !== null),

  async lastKnown(limits) {
    await locationFaults.check('lastKnown');
    return receiver.position && within(limits, receiver.position);
  },

  async current(accuracy) {
    await locationFaults.check(`current ${accuracy}`);
    if (receiver.measureMs > 0) await new Promise((resolve) => setTimeout(resolve, receiver.measureMs));
    if (!receiver.position) throw new Error('Lokasi belum didapat.');
    return receiver.position;
  },

  async watch(options, listener) {
    await locationFaults.check('watch');
    const watch = { ...options, listener };
    if (receiver.delayMs > 0) await new Promise((resolve) => setTimeout(resolve, receiver.delayMs));
    receiver.watches.add(watch);
    return () => receiver.watches.delete(watch);
  },

  async reverseGeocode() {
    await locationFaults.check('reverseGeocode');
    return receiver.addresses;
  },
};
