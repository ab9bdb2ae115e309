/** One more file costs a screen about as much time as this many bytes of script. */
const REQUEST_BYTES = 8_000;

/** The most that a screen loads without needing it, before compression. */
const SPARE_BYTES = 150_000;

/** What two groups in one file save all their users together: the requests, less the bytes loaded in vain. */
function gainOfMerge(a, b) {
  let both = 0;
  for (const user of a.users) if (b.users.has(user)) both++;
  return both * REQUEST_BYTES - (b.users.size - both) * a.bytes - (a.users.size - both) * b.bytes;
}

/** The users of a group that don't need the other one, each with the bytes that a merge would add. */
const burdenOn = (group, other) =>
  [...group.users].filter((user) => !other.users.has(user)).map((user) => [user, other.bytes]);

const burdenOfMerge = (a, b) => [...burdenOn(a, b), ...burdenOn(b, a)];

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
  const isAffordable = ([user, bytes]) => (spent.get(user) ?? 0) + bytes <= SPARE_BYTES;
  const groups = new Set([...byUsers.values()].sort((a, b) => a.bytes - b.bytes));
  for (const group of groups) {
    const into = [...groups]
      .map((other) => ({ other, gain: other === group ? 0 : gainOfMerge(group, other) }))
      .filter(({ gain }) => gain > 0)
      .sort((a, b) => b.gain - a.gain)
      .find(({ other }) => burdenOfMerge(group, other).every(isAffordable))?.other;
    if (!into) continue;
    for (const [user, bytes] of burdenOfMerge(group, into)) spent.set(user, (spent.get(user) ?? 0) + bytes);
    for (const user of group.users) into.users.add(user);
    into.codes.push(...group.codes);
    into.bytes += group.bytes;
    groups.delete(group);
  }
  return [...groups];
}
