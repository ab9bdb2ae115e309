import { LapisanFoto } from '@/components/form/foto/LapisanFoto';
import { LayarForm, type TeksForm } from '@/components/form/layar/LayarForm';
import { useKeluar } from '@/components/form/layar/use-keluar';
import { titikForm, titikTetap } from '@/components/form/titik/aturan';
import { useTitikDariFoto } from '@/components/form/titik/use-titik-dari-foto';
import { BagianCatatan } from '@/components/laporan/form/BagianCatatan';
import { BagianEksekutor } from '@/components/laporan/form/BagianEksekutor';
import { BagianWilayah } from '@/components/laporan/form/BagianWilayah';
import { KartuTanggal } from '@/components/laporan/form/KartuTanggal';
import { KartuItemPekerjaan } from '@/components/laporan/form/rincian/KartuItemPekerjaan';
import { KartuMaterial } from '@/components/laporan/form/rincian/KartuMaterial';
import { useMuatEditLaporan } from '@/components/laporan/form/use-muat-edit-laporan';
import { useUnitSendiri } from '@/components/laporan/form/use-unit-sendiri';
import { KabarTemuanDilaporkan } from '@/features/temuan/bagian/KabarTemuanDilaporkan';
import { TemuanReferenceCard } from '@/features/temuan/bagian/TemuanReferenceCard';
import { useAuth } from '@/shared/auth/store';
import { submittedFrom, type Opening } from '@/shared/form/opening';
import { useDraft } from '@/shared/form/use-draft';
import { useForm } from '@/shared/form/use-form';
import { useSubmit } from '@/shared/form/use-submit';
import { useSaranRiwayat } from '@/shared/form/use-suggestions';
import { usePenampungLokasi } from '@/shared/lokasi/penampung';
import { KATALOG_PEKERJAAN_JTM, useBarisMaterial } from '@/shared/master/opsi';
import { hariIniLokal } from '@/shared/util/hari';

import { KartuFotoDokumentasi, KartuFotoLokasi } from '../bagian/BagianFoto';
import { jtmrWilayahMemory, MODUL, pemeliharaanJtmrApi, RUTE } from '../data';
import { muatIsian } from '../form/dari-rekaman';
import { DRAF_JTMR } from '../form/draf';
import { fotoUtama, isianBaru, periksaIsian, titikJtmr } from '../form/isian';
import { useTemuanForm } from '../form/use-temuan-form';
import { createPemeliharaanJtmrV2, editPemeliharaanJtmr } from '../kirim';

const TEKS: TeksForm = { kirim: 'Simpan & Ajukan', judulEdit: 'Edit Laporan JTMR', alasanLangsung: true };
const TINGKAT_OPSIONAL = ['penyulang', 'zona', 'segmen'] as const;

interface Props {
  opening: Opening;
  /** The finding that a new report resolves; empty without one. */
  temuanId: string;
}

/** The form of a line's maintenance: new, from a draft or a finding, or as an edit. */
export function PemeliharaanJtmrCreate({ opening, temuanId }: Props) {
  const role = useAuth(({ user }) => user?.role);
  const form = useForm(opening, () => isianBaru(hariIniLokal(), temuanId || null));
  const baru = form.opening.kind !== 'edit';
  const muat = useMuatEditLaporan(form, pemeliharaanJtmrApi, muatIsian);
  const draf = useDraft(form, RUTE, DRAF_JTMR);
  const keluar = useKeluar(form, { rute: RUTE, draf });
  const { temuan, terbaca, dariTemuan, terkunci } = useTemuanForm(form);
  useUnitSendiri(form);

  const lokasi = usePenampungLokasi();
  const stempel = useTitikDariFoto(form, { lokasi, fotoUtama, aturan: terkunci.titik ? titikTetap : titikJtmr });

  const master = useBarisMaterial();
  const saran = useSaranRiwayat(MODUL);
  const kirim = useSubmit(form, {
    draft: draf,
    check: (isian) => periksaIsian(isian, { baru, dariTemuan, role }),
    save: (isian, asal) =>
      muat.asli
        ? editPemeliharaanJtmr({ isian, asal, master }, { asli: muat.asli, ajukanDari: submittedFrom(form.opening) })
        : createPemeliharaanJtmrV2({ isian, asal, master }, role),
    done(id, isian) {
      if (baru) void jtmrWilayahMemory.save(form.userId, isian);
      keluar.selesai('Laporan Pemeliharaan JTM/R tersimpan', () =>
        baru ? keluar.keDetailBaru(id, isian.tanggal) : keluar.kembali(),
      );
    },
  });

  const lapisan = <LapisanFoto form={form} lokasi={lokasi} titik={titikForm} />;
  return (
    <LayarForm
      form={form}
      draf={draf}
      muat={muat}
      kirim={kirim}
      keluar={keluar}
      lapisan={lapisan}
      modul={RUTE}
      teks={TEKS}
    >
      {temuan && baru && <KabarTemuanDilaporkan temuan={temuan} />}
      {temuan && <TemuanReferenceCard temuan={temuan} tanpaTautan={!terbaca} tetap={!baru} />}
      <KartuTanggal form={form}>
        <BagianEksekutor form={form} />
      </KartuTanggal>
      <KartuFotoLokasi form={form} lokasi={lokasi} stempel={stempel} lockedFromTemuan={terkunci.titik} />
      <BagianWilayah
        form={form}
        lokasi={lokasi}
        memory={baru ? jtmrWilayahMemory : undefined}
        terkunci={terkunci.wilayah ? 'Dari temuan' : undefined}
        opsional={TINGKAT_OPSIONAL}
        unitTetap
      />
      <KartuItemPekerjaan form={form} katalog={KATALOG_PEKERJAAN_JTM} saran={saran.pekerjaan} required />
      <KartuMaterial form={form} saran={saran.material} />
      <KartuFotoDokumentasi form={form} />
      <BagianCatatan form={form} judul="Keterangan" placeholder="Catatan tambahan…" />
    </LayarForm>
  );
}
