import { aturanBatal } from '@/shared/laporan/menurut-rekaman';
import type { ChangeRules } from '@/shared/mutation-queue/change-rules';
import { tanpaYangDilepas } from '@/shared/mutation-queue/foto-dilepas';
import { daftarTeks, objekAtauKosong } from '@/shared/util/nilai';

// What the outbox has to know of the changes of outages.

/** The lists in which a change names the photos that stay, each with that of the record. The server drops all others. */
const MEDAN_REKAMAN = { evidenUrls: 'fotoEvidenUrls', tindakLanjutUrls: 'fotoTindakLanjutUrls' } as const;

export const aturanUbah: ChangeRules = {
  completion({ payload, seen }) {
    const medan = Object.entries(MEDAN_REKAMAN).filter(([nama]) => nama in payload && nama in seen);
    if (medan.length === 0) return null;
    const kini = (gangguan: unknown) =>
      medan.map(([nama, diRekaman]) => {
        const pilihan = { seen: seen[nama], kept: payload[nama] };
        return [nama, tanpaYangDilepas(daftarTeks(objekAtauKosong(gangguan)[diRekaman]), pilihan)] as const;
      });
    return { complete: ({ gangguan }) => ({ ...payload, ...Object.fromEntries(kini(gangguan)) }) };
  },
};

export const aturanBatalGangguan = aturanBatal('gangguan');
