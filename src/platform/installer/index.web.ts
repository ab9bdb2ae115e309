import type { Installer } from './types';

const refuse = () => Promise.reject(new Error("A browser can't install a package."));

export const installer: Installer = { isAvailable: () => false, transfer: refuse, open: refuse };
