import { useLebarAplikasi } from '@/shared/ui/KolomAplikasi';
import { spacing } from '@/shared/ui/token';

/** From the screen's edge to the cards of both tabs. */
export const TEPI = spacing.lg;
/** Between the header and the first card, and between cards. */
export const JARAK = 10;
export const RADIUS_KARTU = 10;
/** The buttons in the header's row. */
export const TINGGI_TOMBOL_HEADER = 36;

/** True on the narrowest phones, where some texts fit only in a smaller type or with less room between them. */
export const useLayarSempit = () => useLebarAplikasi() < 380;
