/** One more file costs a screen about as much time as this many bytes of script. */
const REQUEST_BYTES = 8_000;

/** The most that a screen loads without needing it, before compression. */
const SPARE_BYTES = 60_000;

const missingFrom = (group, others) => [...others.users].filter((user) => !group.users.has(user));

/** What two groups in one file save all their users together, and what each user then loads without needing it. */
function mergeOf(a, b) {
  const onlyOfB = missingFrom(a, b);
  const extra = [...onlyOfB.map((user) => [user, a.bytes]), ...missingFrom(b, a).map((user) => [user, b.bytes])];
  const saved = (b.users.size - onlyOfB.length) * REQUEST_BYTES;
  return { into: b, extra, gain: extra.reduce((rest, [, bytes]) => rest - bytes, saved) };
}

/**
 * Divides modules into files by the screens that use them. A file for each set of users would make hundreds of tiny
 * ones, so a group joins another where the requests saved are worth more than the bytes loaded in vain.
 */
export function groupByUsers(modules) {
  const byUsers = new Map();
  for (const { code, users } of modules) {
    const group = byUsers.get(users.join()) ?? { users: new Set(users), codes: [], bytes: 0 };
    group.codes.push(code);
    group.bytes += code.length;
    byUsers.set(users.join(), group);
  }

  const spent = new Map();
  const isAffordable = ({ extra }) => extra.every(([user, bytes]) => (spent.get(user) ?? 0) + bytes <= SPARE_BYTES);
  const groups = new Set([...byUsers.values()].sort((a, b) => a.bytes - b.bytes));
  for (const group of groups) {
    const merges = [...groups].filter((other) => other !== group).map((other) => mergeOf(group, other));
    const [best] = merges.filter((merge) => merge.gain > 0 && isAffordable(merge)).sort((a, b) => b.gain - a.gain);
    if (!best) continue;
    for (const [user, bytes] of best.extra) spent.set(user, (spent.get(user) ?? 0) + bytes);
    for (const user of group.users) best.into.users.add(user);
    best.into.codes.push(...group.codes);
    best.into.bytes += group.bytes;
    groups.delete(group);
  }
  return [...groups];
}
