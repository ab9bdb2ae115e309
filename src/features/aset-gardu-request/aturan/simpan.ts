import type { RequestStatus } from './model';

/** How a save reaches the server, by what the phone knows of the request. */
export interface RencanaSimpan {
  data:
    | 'buat'
    | 'ubah'
    /** Sends the refused request back first, since only then it can be changed. */
    | 'revisi';
  /** The request goes to the approver together with its data, or after the photos that must come before. */
  ajukan: 'bersama' | 'setelah-foto' | 'tidak';
}

interface Keadaan {
  /** Null for a request that doesn't exist yet. */
  status: RequestStatus | null;
  publish: boolean;
  fotoBaru: number;
}

export function rencanaSimpan({ status, publish, fotoBaru }: Keadaan): RencanaSimpan {
  if (status === 'REJECT') return { data: 'revisi', ajukan: 'tidak' };
  const data = status === null ? 'buat' : 'ubah';
  // What waits for an approver already isn't sent to him again.
  if (!publish || (status !== null && status !== 'DRAFT')) return { data, ajukan: 'tidak' };
  return { data, ajukan: fotoBaru > 0 ? 'setelah-foto' : 'bersama' };
}

export interface FotoGagal {
  jenis: string;
  /** Its place among the new photos of its kind. */
  index: number;
  message: string;
}

export interface SaveAsetGarduRequestResult {
  requestId: string;
  fotoErrors: FotoGagal[];
  /** How many photos weren't tried, since the request hadn't reached the server. */
  fotoDeferred: number;
  /** It was meant for the approver, and stays a draft until its photos are there. */
  tertahanDraf: boolean;
  outcome: 'applied' | 'queued';
}

interface Laporan extends Pick<SaveAsetGarduRequestResult, 'fotoErrors' | 'fotoDeferred' | 'tertahanDraf'> {
  /** The photos that haven't arrived follow by themselves, and are there when the request is opened before. */
  fotoDisimpan: boolean;
  /** The server can't be asked because the user's password is missing, and not for want of a signal. */
  tanpaPassword: boolean;
}

/** What the user is told of a save, beginning with the text that says how it went. */
export function kabarSimpan(pesan: string, laporan: Laporan): string[] {
  const { fotoErrors, fotoDeferred, tertahanDraf, fotoDisimpan, tanpaPassword } = laporan;
  const gagal = fotoErrors.map(({ jenis, index, message }) => `• ${jenis} #${index + 1}: ${message}`);
  const sebab = tanpaPassword ? 'sebelum Anda memasukkan password' : 'selagi tanpa sinyal';
  return [
    pesan,
    ...(tertahanDraf
      ? ['Belum dikirim untuk verifikasi karena foto wajib belum sampai ke server. Lengkapi fotonya lalu kirim lagi.']
      : []),
    ...(fotoDeferred > 0
      ? [
          `${fotoDeferred} foto belum bisa diunggah ${sebab}. ${
            !fotoDisimpan
              ? 'Buka lagi pengajuan ini saat online lalu tambahkan fotonya.'
              : tertahanDraf
                ? 'Fotonya tersimpan di perangkat. Buka lagi pengajuan ini saat online, lalu kirim.'
                : 'Fotonya tersimpan di perangkat dan menyusul otomatis.'
          }`,
        ]
      : []),
    ...(gagal.length > 0
      ? [`Beberapa foto gagal di-upload:\n${gagal.join('\n')}\n\nAnda bisa retry lewat edit draft.`]
      : []),
  ];
}
