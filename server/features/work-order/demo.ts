import { type Seed } from '../../core/state';
import { fixedId } from '../../demo/ids';
import { HARI, iso, saatKerja, tanggalWita } from '../../demo/waktu';
import { DAFTAR_ULP } from '../../demo/wilayah';
import { tambahLangkah } from '../laporan/riwayat';
import { type WorkOrder } from './work-order';

const CONTOH: (Pick<WorkOrder, 'modul' | 'catatan'> & Partial<WorkOrder>)[] = [
  {
    modul: 'pemeliharaan_gardu',
    catatan: 'NH fuse jurusan 2 panas saat beban puncak. Ganti, lalu tambah minyak trafo sampai batas.',
    prioritas: 'TINGGI',
    pekerjaan: [
      { kategoriPkr: 'PHBTR', jenisPkr: 'Isi lemari', item: 'NH fuse', tindakan: 'Ganti', jumlah: 3, satuan: 'bh' },
      {
        kategoriPkr: 'Trafo',
        jenisPkr: 'Minyak',
        item: 'Minyak trafo',
        tindakan: 'Tambah',
        jumlah: 12.5,
        satuan: 'ltr',
      },
    ],
  },
  { modul: 'pengukuran_gardu', catatan: 'Ukur beban puncak tiap jurusan.', waktuUkur: 'MALAM', modeUkur: 'JURUSAN' },
  { modul: 'penyeimbangan_gardu', catatan: 'Fasa R jauh lebih berat dari S dan T.', modeUkur: 'INDUK' },
  { modul: 'pemeliharaan_gardu', catatan: 'Pemeliharaan rutin enam bulanan.' },
];

/** A few open work orders on three-phase substations, in the ULP where most demo accounts work. */
export function buatWorkOrder({ state, startedAt }: Seed): WorkOrder[] {
  const pemimpin = [...state.accounts.values()].find(({ role }) => role === 'TL_ULP')!;
  const unit = DAFTAR_ULP[0]!;
  const calon = [...state.gardu.values()].filter(({ ulp, fasa }) => ulp === unit.ulp && fasa === 3);

  return CONTOH.slice(0, calon.length).map((contoh, urutan) => {
    const { id, kodeGardu, alamat, up3, ulp, subUlp, penyulang, zona, segmen, latitude, longitude } = calon[urutan]!;
    const saat = saatKerja(startedAt, 1 + urutan, 0.2);
    const wo: WorkOrder = {
      id: fixedId('work-order', String(urutan)),
      kode: `WO-${unit.kode}-${String(CONTOH.length - urutan).padStart(4, '0')}`,
      status: 'DELEGASI',
      asetGarduId: id,
      kodeGardu,
      namaGardu: alamat,
      up3,
      ulp,
      subUlp,
      penyulang,
      zona,
      segmen,
      latitude,
      longitude,
      peranPenerima: 'HAR_KONSTRUKSI',
      prioritas: 'NORMAL',
      tenggat: tanggalWita(saat + 7 * HARI),
      pekerjaan: [],
      fotoRujukanUrls: [],
      createdByName: pemimpin.name,
      createdAt: iso(saat),
      updatedAt: '',
      workflowHistory: [],
      ...contoh,
    };
    tambahLangkah(wo, { action: 'create', via: 'mobile' }, { oleh: pemimpin, saat });
    return wo;
  });
}
