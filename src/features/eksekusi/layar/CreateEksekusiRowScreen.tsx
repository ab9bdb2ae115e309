/*
 * Lets an officer fill in a new ROW or P0 report and queues it for sending. One form store, made
 * from the opening, is shared by the hooks and the sections, so a change in one section is seen by
 * the draft, the checks and the others. A report that answers a finding gets cards about it, and
 * the finding may lock the point, the area and the tree type. Submitting goes through the checks
 * to kirimEksekusi, whose id then reaches the closing dialog.
 */
import { LapisanFoto } from '@/components/form/foto/LapisanFoto';
import { useCollageBuilder } from '@/components/form/foto/use-collage-builder';
import { LayarForm, type TeksForm } from '@/components/form/layar/LayarForm';
import { useKeluar } from '@/components/form/layar/use-keluar';
import { titikIkutFoto, titikTetap } from '@/components/form/titik/aturan';
import { useTitikDariFoto } from '@/components/form/titik/use-titik-dari-foto';
import { BagianCatatan } from '@/components/laporan/form/BagianCatatan';
import { BagianKoordinat } from '@/components/laporan/form/BagianKoordinat';
import { BagianWilayah } from '@/components/laporan/form/BagianWilayah';
import { fotoSebelum } from '@/components/laporan/form/isian-vegetasi';
import { KartuTanggal } from '@/components/laporan/form/KartuTanggal';
import { useUnitSendiri } from '@/components/laporan/form/use-unit-sendiri';
import { KolomPadam, KondisiAwal } from '@/components/laporan/form/vegetasi';
import { KabarTemuanDilaporkan } from '@/features/temuan/bagian/KabarTemuanDilaporkan';
import { TemuanReferenceCard } from '@/features/temuan/bagian/TemuanReferenceCard';
import type { Opening } from '@/shared/form/opening';
import { newPhotoAt } from '@/shared/form/photos';
import { useDraft } from '@/shared/form/use-draft';
import { useForm, useValue } from '@/shared/form/use-form';
import { useSubmit } from '@/shared/form/use-submit';
import { usePenampungLokasi } from '@/shared/lokasi/penampung';
import { logOcrTelemetry } from '@/shared/ocr/telemetry';
import { todayWita } from '@/shared/util/wita';
import { wilayahMemory } from '@/shared/wilayah/wilayah-memory';

import { FotoCollage, Pekerjaan } from '../bagian/BagianForm';
import { KetukStempel } from '../bagian/KetukStempel';
import { DRAF_EKSEKUSI } from '../form/draf';
import { isianBaru, periksaBaru, periksaKolom, TEMPAT_FOTO } from '../form/isian';
import { asalKoordinat } from '../form/telemetri';
import { useTemuanForm } from '../form/use-temuan-form';
import { kirimEksekusi } from '../kirim';
import type { VarianEksekusi } from '../varian';

const TEKS: TeksForm = { kirim: 'Simpan & Kirim' };

interface Props {
  varian: VarianEksekusi;
  opening: Opening;
  /** The finding that the report answers; empty without one. */
  temuanId: string;
}

/** The form of a new ROW or P0 report. Nothing in it waits for a signal. */
export function CreateEksekusiRowScreen({ varian, opening, temuanId }: Props) {
  // An empty temuanId becomes null here, and headerEksekusi later leaves a falsy one out of the
  // header, so a report without a finding sends no such column.
  const form = useForm(opening, () => isianBaru(todayWita(), temuanId || null));
  const draf = useDraft(form, varian.rute, DRAF_EKSEKUSI);
  const keluar = useKeluar(form, { rute: varian.rute, draf });
  const { temuan, terbaca, terkunci } = useTemuanForm(form);
  useUnitSendiri(form, varian);

  const lokasi = usePenampungLokasi();
  // A point locked by the finding swaps the rule by which photos set the point. The same lock is
  // passed to the coordinate section and takes away KetukStempel, so the three must stay in step.
  const aturan = terkunci.titik ? titikTetap : titikIkutFoto;
  const stempel = useTitikDariFoto(form, { lokasi, fotoUtama: fotoSebelum, aturan });
  const kolase = useCollageBuilder(form, TEMPAT_FOTO);
  // True once each slot in TEMPAT_FOTO holds a new photo; one empty slot keeps the collage section
  // hidden.
  const fotoLengkap = useValue(form, (isian) => TEMPAT_FOTO.every((tempat) => newPhotoAt(isian, tempat)));

  const kirim = useSubmit(form, {
    draft: draf,
    onPress(isian) {
      // For P0 lacakKoordinat is false, so neither the field check nor the log runs. For ROW the
      // log waits until periksaKolom returns null; it doesn't ask for what periksaBaru checks on
      // top.
      if (varian.lacakKoordinat && periksaKolom(varian, isian) === null) logOcrTelemetry(asalKoordinat(isian));
    },
    check: (isian) => periksaBaru(varian, isian),
    // The collage is built inside the save, before the photo slots are prepared, so the report is
    // queued only after both have succeeded. A rejection in either leaves nothing queued by this
    // call.
    save: (isian, asal) => kirimEksekusi(varian, { isian, asal, kolase }),
    done(id, isian) {
      // Not awaited, so leaving the form doesn't wait for this write. It is the same store that
      // BagianWilayah gets as its memory.
      void wilayahMemory.save(form.userId, isian);
      keluar.selesai(`Laporan Eksekusi ${varian.nama} tersimpan`, () => keluar.dialogDibuat(id));
    },
  });

  return (
    <LayarForm
      form={form}
      draf={draf}
      kirim={kirim}
      keluar={keluar}
      modul={varian.rute}
      teks={TEKS}
      lapisan={<LapisanFoto form={form} lokasi={lokasi} />}
    >
      {temuan && <KabarTemuanDilaporkan temuan={temuan} />}
      {temuan && <TemuanReferenceCard temuan={temuan} tanpaTautan={!terbaca} />}
      <KartuTanggal form={form}>
        <KolomPadam form={form} />
      </KartuTanggal>
      <KondisiAwal form={form}>
        <BagianKoordinat form={form} lokasi={lokasi} stempel={stempel} terkunci={terkunci.titik}>
          {varian.lacakKoordinat && !terkunci.titik && <KetukStempel form={form} lokasi={lokasi} />}
        </BagianKoordinat>
      </KondisiAwal>
      <BagianWilayah
        form={form}
        lokasi={lokasi}
        memory={wilayahMemory}
        subUlp={varian.denganSubUlp ? 'wajib' : undefined}
        terkunci={terkunci.wilayah ? 'Dari temuan' : undefined}
      />
      <Pekerjaan form={form} jenisTerkunci={terkunci.jenisPohon} />
      <BagianCatatan form={form} />
      {fotoLengkap && <FotoCollage kolase={kolase} />}
    </LayarForm>
  );
}
