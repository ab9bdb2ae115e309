/*
 * Takes answers from the demo data and hands each to `survivesSpoiltAnswers` together with its
 * reader and a callback. The callback passes whatever was read to the functions that the screens
 * build on, so a value that the reader lets through but a later step can't handle fails here too.
 * `lineBercabang` signs in and picks the line for all the tests, so it has to run before any other
 * request.
 */
import { apiClient } from '@/shared/api/client';
import { survivesSpoiltAnswers } from '@/testing/spoil';
import { withStandIn } from '@/testing/stand-in';

import { hitungStats, keSegmen, seksiPerPenyulang } from './daftar';
import { galatEditor, buatEditor } from './editor/keadaan';
import { kunciDariId } from './format';
import { susunPosisi } from './posisi';
import { rapikanLines } from './rekaman';
import { bacaBingkai, bacaRiwayat, bacaSegmen } from './rekaman-segmen';
import { catatanTiang, jalurSegmen, letakTiang, ringkasRiwayat, ukuranBentang, uraianTiang } from './rincian';

const standIn = withStandIn({ data: 'demo', shared: true });

const ambil = async (jalur: string, params = {}) =>
  (await apiClient.get(`/api/aset-jaringan/${jalur}`, { params: { kategori: 'JTM', ...params } })).data;

/** A line that branches off another one, with its own branches. */
async function lineBercabang() {
  standIn.signIn('dewi');
  const { lines } = (await ambil('lines')) as { lines: { id: string; indukId: string | null }[] };
  // Having both a parent and a child, the line exercises the ancestor and the descendant code
  // alike.
  const line = lines.find(({ id, indukId }) => indukId && lines.some((lain) => lain.indukId === id))!;
  return { line, lines };
}

test('a broken line, or a part of one, leaves the list usable', async () => {
  const { line, lines } = await lineBercabang();
  survivesSpoiltAnswers([line, ...lines.slice(0, 3)], rapikanLines, (baca) => {
    const rows = baca.map(keSegmen);
    hitungStats(rows);
    seksiPerPenyulang(rows);
  });
});

test('a broken segment opens without that part, or not at all: it never lacks a pole that the next save would remove', async () => {
  const { line, lines } = await lineBercabang();
  const jawaban = (await ambil('jtm/segmen', kunciDariId(line.id))) as { tiang: object[] };
  // The list is read once from the unspoilt answer, so only the segment's own record varies.
  const semua = rapikanLines(lines);
  survivesSpoiltAnswers(jawaban, bacaSegmen, (segmen) => {
    // Null is the "not at all" outcome, for an answer that reads as empty.
    if (!segmen) return;
    // `bacaSegmen` throws on a pole without an id instead of dropping it, so any record that does
    // come back must have the full number of poles.
    expect(segmen.tiang).toHaveLength(jawaban.tiang.length);
    susunPosisi(segmen, semua);
    jalurSegmen(segmen);
    ukuranBentang(segmen);
    catatanTiang(segmen.tiang);
    segmen.tiang.map(uraianTiang);
    galatEditor(buatEditor(segmen).baca());
  });
});

test('history and map frames do without what is broken', async () => {
  const { line } = await lineBercabang();
  survivesSpoiltAnswers(await ambil('jtm/segmen/riwayat', { id: line.id }), bacaRiwayat, (riwayat) =>
    riwayat.map(ringkasRiwayat),
  );
  // Unlike a segment's poles, a frame's pole without an id is simply left out, so no length is
  // compared here.
  survivesSpoiltAnswers(await ambil('jtm/tiang', { bbox: '-9,90,9,150' }), bacaBingkai, ({ tiang }) =>
    tiang.map(letakTiang),
  );
});
