import { useSkalaHuruf } from '@/shared/ui/huruf';
import { useLebarAplikasi } from '@/shared/ui/KolomAplikasi';
import { spacing } from '@/shared/ui/token';

/** From the screen's edge to the cards of both tabs. */
export const TEPI = spacing.lg;
/** Between the header and the first card, and between cards. */
export const JARAK = 10;
export const RADIUS_KARTU = 10;
/** The buttons in the header's row. */
export const TINGGI_TOMBOL_HEADER = 36;

const LEBAR_TERSEMPIT = 360;

/** The width to lay texts out for: on a phone with enlarged letters, as many fit beside each other as on a narrower one. */
export const useLebarTeks = () => useLebarAplikasi() / useSkalaHuruf();

/** How far letters may grow where they just fit the narrowest phones: as far as the screen is wider than those. */
export const usePembesaranMuat = () => Math.max(1, useLebarAplikasi() / LEBAR_TERSEMPIT);

/** True on the narrowest phones, where some texts fit only in a smaller type or with less room between them. */
export const useLayarSempit = () => useLebarTeks() < 380;
