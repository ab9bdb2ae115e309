// Tells of the exports and files that the app never gets to, and what to do about them. knip finds them with .knip.jsonc.
import path from 'node:path';

const ADVICE = `
The app never gets to these. At most tests import them. Of these answers, take the first that fits:
- Something should call it: add that call.
- The app does the same elsewhere, in a function of its own: keep one of the two, and call it in both places.
- Nobody needs it: delete it, and its tests with it. What only tests need belongs in src/testing.
- It has to stay all the same: end its comment with "@public The app itself doesn't call it."`;

export default function report({ issues, cwd }) {
  const found = [issues.files, issues.exports].flatMap((files) => Object.values(files).flatMap(Object.values));
  if (found.length === 0) return;
  const lines = found.map(({ type, filePath, line, symbol }) => {
    const file = path.relative(cwd, filePath);
    return type === 'files' ? `${file}: the whole file` : `${file}:${line}: ${symbol}`;
  });
  console.error(lines.sort().join('\n'));
  console.error(ADVICE);
}
