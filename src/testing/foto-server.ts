import { resetDbConnection } from '@/shared/db/sqlite';

import { stopClock } from './clock';
import { emptyPhone } from './phone';
import { withStandIn } from './stand-in';

/** Before each test of the photo queue: an empty phone, a stopped clock, "fajar" signed in, and his finding "t1". */
export function withTemuanOnServer() {
  const standIn = withStandIn();
  beforeEach(async () => {
    stopClock();
    await emptyPhone();
    const { id: createdBy } = standIn.signIn('fajar');
    standIn.server.state.berfoto.temuan.set('t1', { id: 't1', createdBy });
  });
  afterEach(() => jest.useRealTimers());
  afterAll(resetDbConnection);
  return standIn;
}
