import { files } from '@/platform/files';
import { computeFotoHash } from '@/shared/foto-queue/hash';
import type { MutationInput } from '@/shared/mutation-queue/queue/enqueue';
import { simpanBersama, type FotoPerubahan } from '@/shared/sync/simpan-bersama';
import { simpanEdit } from '@/shared/sync/simpan-edit';

import type { Random } from '../../../server/demo/random';
import type { Life } from './life';
import { photoContent, type Deed, type Memories, type Payload } from './story';
import { choosePicture } from './values';
import { currentUsername } from './world';

function mutationOf(action: string, deed: Deed): MutationInput {
  const payload: Payload = { changes: { [deed.number]: deed } };
  return { type: `uji.${action}`, resourceType: deed.resourceType, resourceId: deed.resourceId, payload };
}

async function photosOf(deed: Deed): Promise<FotoPerubahan[]> {
  if (deed.photo === undefined) return [];
  const sourceUri = `${files.cache}${deed.number}.jpg`;
  await files.writeText(sourceUri, photoContent(deed));
  const { hash } = await computeFotoHash(sourceUri);
  return [{ group: 'kondisi', index: deed.photo, sourceUri, endpoint: 'v2', fotoHash: hash }];
}

/** Returns a function with which whoever is signed in saves one more piece of work, as the app's forms do. */
export function createOfficer(
  life: Life & Memories,
  random: Random,
  onSaved: (deed: Deed) => void,
): () => Promise<void> {
  const saved = [...life.saved];
  let number = life.number * 1000;
  const chance = (probability: number) => random.next() < probability;
  const own = (type: Deed['resourceType']) =>
    saved.filter(({ username, resourceType }) => username === currentUsername() && resourceType === type);

  function newDeed(resourceType: Deed['resourceType'], more: Partial<Deed> = {}): Deed {
    number += 1;
    const poison = chance(0.02) || undefined;
    const picture =
      more.photo === undefined ? undefined : choosePicture({ seed: life.seed, random, unique: () => number });
    return { number, username: currentUsername()!, resourceType, resourceId: `r${number}`, poison, picture, ...more };
  }

  async function save(action: string, deed: Deed, { withSubmit = false } = {}): Promise<void> {
    const submit = withSubmit ? newDeed('uji', { resourceId: deed.resourceId, after: deed.number }) : undefined;
    await (action === 'edit' ? simpanEdit : simpanBersama)({
      mutation: mutationOf(action, deed),
      lanjutan: submit && mutationOf('workflow_transition', submit),
      laporanType: 'temuan',
      fotos: await photosOf(deed),
    });
    for (const done of submit ? [deed, submit] : [deed]) {
      saved.push(done);
      onSaved(done);
    }
  }

  function workOnReport(): Promise<void> {
    const withSubmit = chance(0.3);
    const photo = random.pick([0, 0, 1, undefined]);
    // Mostly one of the last few, so that changes of one record meet in the outbox.
    const recent = own('uji').slice(-5);
    if (recent.length === 0 || chance(0.25)) return save('create', newDeed('uji', { photo }), { withSubmit });
    const { resourceId } = random.pick(recent);
    return save('edit', newDeed('uji', { resourceId, photo, refused: chance(0.08) || undefined }), { withSubmit });
  }

  /** Only a patrol of this life goes on: an earlier one may have been ended without the officer hearing of it. */
  const openPatrols = new Map<string | undefined, string>();
  async function workOnPatrol(): Promise<void> {
    const patrol = openPatrols.get(currentUsername());
    if (!patrol) {
      const start = newDeed('inspeksi_rutin');
      await save('create', start);
      openPatrols.set(start.username, start.resourceId);
    } else if (chance(0.75)) {
      await save('create', newDeed('inspeksi_rutin_hasil', { within: patrol }));
    } else {
      openPatrols.delete(currentUsername());
      await save('selesai', newDeed('inspeksi_rutin', { resourceId: patrol }));
    }
  }

  return () => (chance(0.65) ? workOnReport() : workOnPatrol());
}
