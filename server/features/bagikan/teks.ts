import { type BarisLaporan } from '../laporan/laporan';

/** The lines of a message in their order. A record gets those whose field it has filled. */
const BARIS: [medan: string, label: string, satuan?: string][] = [
  ['status', 'Status'],
  ['tanggal', 'Tanggal'],
  ['tanggalTemuan', 'Tanggal'],
  ['ulp', 'ULP'],
  ['penyulang', 'Penyulang'],
  ['zona', 'Zona'],
  ['segmen', 'Segmen'],
  ['kodeGardu', 'Gardu'],
  ['eksekusi', 'Eksekusi'],
  ['jenisPohon', 'Jenis pohon'],
  ['diameter', 'Diameter'],
  ['jumlah', 'Jumlah', 'pohon'],
  ['jumlahPohon', 'Jumlah', 'pohon'],
  ['rencanaKms', 'Rencana', 'km'],
  ['realisasiKms', 'Realisasi', 'km'],
  ['waktu', 'Waktu ukur'],
  ['kvaTotal', 'Beban', 'kVA'],
  ['kvaSebelum', 'Beban sebelum', 'kVA'],
  ['kvaSesudah', 'Beban sesudah', 'kVA'],
  ['statusPadam', 'Status padam'],
  ['eksekutor', 'Eksekutor'],
  ['pelaksana', 'Pelaksana'],
  ['deskripsi', 'Deskripsi'],
  ['catatan', 'Catatan'],
  ['keterangan', 'Keterangan'],
  ['createdByName', 'Petugas'],
];

/** The message about a record, with WhatsApp's marks for bold text. */
export function teksBagikan(judul: string, rekaman: BarisLaporan): string {
  const { idLaporan, latitude, longitude } = rekaman;
  const baris = BARIS.filter(([medan]) => tulis(rekaman[medan])).map(([medan, label, satuan]) =>
    gabung(`${label}:`, rekaman[medan], satuan),
  );
  if (typeof latitude === 'number' && typeof longitude === 'number') {
    baris.push(`Koordinat: ${latitude.toFixed(6)}, ${longitude.toFixed(6)}`);
  }
  const bagian = [
    `*${judul.toUpperCase()}*\n${tulis(idLaporan)}`,
    baris.join('\n'),
    daftar('Rincian', rekaman.items),
    daftar('Material', rekaman.materials),
  ];
  return bagian.filter(Boolean).join('\n\n');
}

function daftar(judul: string, isi: unknown): string {
  const baris = ((isi ?? []) as BarisLaporan[]).map(({ tindakan, item, jenis, jumlah, satuan }) =>
    gabung('•', tindakan, item ?? jenis, `(${gabung(jumlah, satuan)})`),
  );
  return baris.length > 0 ? `*${judul}*\n${baris.join('\n')}` : '';
}

const gabung = (...isi: unknown[]) => isi.map(tulis).filter(Boolean).join(' ');

function tulis(nilai: unknown): string {
  if (typeof nilai === 'number') return nilai.toLocaleString('id-ID', { maximumFractionDigits: 2 });
  return typeof nilai === 'string' ? nilai : '';
}
