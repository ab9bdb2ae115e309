import { LapisanFoto } from '@/components/form/foto/LapisanFoto';
import { useCollageBuilder } from '@/components/form/foto/use-collage-builder';
import { LayarForm, type TeksForm } from '@/components/form/layar/LayarForm';
import { useKeluar } from '@/components/form/layar/use-keluar';
import { titikIkutFoto } from '@/components/form/titik/aturan';
import { useTitikDariFoto } from '@/components/form/titik/use-titik-dari-foto';
import { BagianCatatan } from '@/components/laporan/form/BagianCatatan';
import { BagianEksekutor } from '@/components/laporan/form/BagianEksekutor';
import { BagianKoordinat } from '@/components/laporan/form/BagianKoordinat';
import { BagianWilayah } from '@/components/laporan/form/BagianWilayah';
import { fotoSebelum } from '@/components/laporan/form/isian-vegetasi';
import { KartuTanggal } from '@/components/laporan/form/KartuTanggal';
import { useUnitSendiri } from '@/components/laporan/form/use-unit-sendiri';
import { KolomPadam, KondisiAwal } from '@/components/laporan/form/vegetasi';
import { useAuth } from '@/shared/auth/store';
import type { Opening } from '@/shared/form/opening';
import { useDraft } from '@/shared/form/use-draft';
import { useForm } from '@/shared/form/use-form';
import { useSubmit } from '@/shared/form/use-submit';
import { usePenampungLokasi } from '@/shared/lokasi/penampung';
import { todayWita } from '@/shared/util/wita';

import { TEMPAT_FOTO } from '../aturan';
import { CollageDokumentasi, Penebangan } from '../bagian/BagianForm';
import { extrWilayahMemory } from '../data';
import { DRAF_TEBANG } from '../form/draf';
import { aturanSubUlp, isianBaru, periksaBaru } from '../form/isian';
import { createPenebanganEkstraV2 } from '../kirim';

const TEKS: TeksForm = {
  kirim: 'Simpan & Kirim',
  awalanAlasan: 'Belum bisa dikirim: ',
  judulKabar: { galat: 'Gagal menyimpan', stempel: 'Watermark tidak terpasang' },
  judulDrafGagal: 'Gagal simpan draft',
};

/** The form of a new report of extra felling. Nothing in it waits for a signal. */
export function CreatePenebanganEkstraScreen({ opening }: { opening: Opening }) {
  const user = useAuth((state) => state.user);
  const subUlp = aturanSubUlp(user);
  const form = useForm(opening, () => isianBaru(todayWita()));
  const draf = useDraft(form, 'penebangan-ekstra', DRAF_TEBANG);
  const keluar = useKeluar(form, { rute: 'penebangan-ekstra', draf });
  useUnitSendiri(form, { denganSubUlp: subUlp === 'dari-akun' });

  const lokasi = usePenampungLokasi();
  const stempel = useTitikDariFoto(form, { lokasi, fotoUtama: fotoSebelum, aturan: titikIkutFoto });
  const kolase = useCollageBuilder(form, TEMPAT_FOTO);

  const kirim = useSubmit(form, {
    draft: draf,
    check: (isian) => periksaBaru(isian, user),
    save: (isian, asal) => createPenebanganEkstraV2({ isian, asal, kolase }, user),
    done(id, isian) {
      void extrWilayahMemory.save(form.userId, isian);
      keluar.selesai('Laporan Penebangan Ekstra tersimpan', () => keluar.dialogDibuat(id));
    },
  });

  return (
    <LayarForm
      form={form}
      draf={draf}
      kirim={kirim}
      keluar={keluar}
      modul="penebangan-ekstra"
      teks={TEKS}
      lapisan={<LapisanFoto form={form} lokasi={lokasi} />}
    >
      <KartuTanggal form={form}>
        <KolomPadam form={form} />
        <BagianEksekutor form={form} />
      </KartuTanggal>
      <KondisiAwal form={form}>
        <BagianKoordinat form={form} lokasi={lokasi} stempel={stempel} />
      </KondisiAwal>
      <BagianWilayah
        form={form}
        lokasi={lokasi}
        memory={extrWilayahMemory}
        subUlp={subUlp === 'opsional' || subUlp === 'wajib' ? subUlp : undefined}
      />
      <Penebangan form={form} />
      <BagianCatatan form={form} />
      <CollageDokumentasi form={form} kolase={kolase} />
    </LayarForm>
  );
}
