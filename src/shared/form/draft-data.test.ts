import * as v from 'valibot';

import { draftOf, keptAs } from './draft-data';

test('a value that an older draft lacks, or holds as something else, leaves the form’s first one', () => {
  const { fromDraft } = draftOf<{ note: string; count: number }>(() => '', {
    note: v.string(),
    count: keptAs('total', v.number()),
  });
  expect(fromDraft({ note: 'a', total: 3 })).toEqual({ note: 'a', count: 3 });
  expect(Object.keys(fromDraft({ total: '3' }))).toEqual([]);
});
