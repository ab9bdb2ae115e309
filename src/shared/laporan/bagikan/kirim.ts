import { sharing } from '@/platform/sharing';
import type { ShareContent, ShareOutcome, ShareTarget } from '@/platform/sharing/types';

export const NAMA_APLIKASI: Record<ShareTarget, string> = {
  whatsapp: 'WhatsApp',
  'whatsapp-business': 'WhatsApp Business',
};

const APLIKASI: readonly ShareTarget[] = ['whatsapp', 'whatsapp-business'];

/** The installed apps, the preferred one first. A check that fails counts as not installed. */
export async function bacaKeadaanWa(): Promise<ShareTarget[]> {
  const terpasang = await Promise.all(APLIKASI.map((app) => sharing.isInstalled(app).catch(() => false)));
  return APLIKASI.filter((_, urutan) => terpasang[urutan]);
}

/** Hands a message to the app, or without one to the system's sheet. The user picks the chat there. */
export function kirimKeWa(aplikasi: ShareTarget | undefined, isi: ShareContent): Promise<ShareOutcome> {
  return aplikasi ? sharing.shareWith(aplikasi, isi) : sharing.share(isi);
}
