import { SINGKATAN_SETEMPAT } from '@/config/singkatan-setempat';

const SINGKATAN_UMUM = `
  REC PMT LBS FCO ABSW DS CO GH GI GD GT KP SUTM SKTM SUTR SKTR JTM JTR TM TR MV LV
  PLTU PLTD PLTM PLTS PLTMH PLTA PLTG JMK UP3 ULP UID UPT UPDL PT CV TVRI RRI TSEL
  BTN BRI BNI BPD BPH DPRD PDAM RSUD SPBU KUD KUA TNI POLRI SD SMP SMA SMK NO EFR OCR UFR PHB MCB NH`;

const SINGKATAN = new Set([...SINGKATAN_UMUM.trim().split(/\s+/), ...SINGKATAN_SETEMPAT]);
const ANGKA_ROMAWI = /^X{0,3}(IX|IV|V?I{0,3})$/;

/** "GARDU PLTD-LAMA II" as "Gardu PLTD-Lama II": abbreviations, Roman numerals and words with a digit stay capitals. */
export function namaRapi(nama: string | null | undefined): string {
  return (nama ?? '').replace(/[A-Za-z0-9]+/g, (kata) => {
    const besar = kata.toUpperCase();
    if (SINGKATAN.has(besar) || /\d/.test(besar) || ANGKA_ROMAWI.test(besar)) return besar;
    return besar.charAt(0) + kata.slice(1).toLowerCase();
  });
}
