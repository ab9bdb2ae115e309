import { openAssets, untilHome } from './support/home';
import { journey } from './support/journey';
import { accountNamed, enterApp } from './support/steps';

journey('the home asks before the back button leaves the app, and only while it is in front', async (phone) => {
  const { server, device, open } = phone;
  const manager = accountNamed(server, 'dewi');
  const app = open();
  await enterApp(app, manager);

  await openAssets(app, 'Aset Gardu');
  await app.see('Total Gardu');
  app.back();
  await untilHome(app, manager);
  expect(device.timesLeft).toBe(0);

  app.back();
  app.back();
  await app.until('the app to be left', () => device.timesLeft > 0);
  expect(device.timesLeft).toBe(1);
});

journey('the home follows the position only while it can be seen', async ({ server, device, open }) => {
  const manager = accountNamed(server, 'dewi');
  const app = open();
  await enterApp(app, manager);
  const watching = () => device.positionWatches.size === 1;
  const resting = () => device.positionWatches.size === 0;
  await app.until('the watch to begin', watching);

  await openAssets(app, 'Aset Gardu');
  await app.until('the watch to end under another screen', resting);
  app.back();
  await app.until('the watch to go on', watching);
  app.screenOff();
  await app.until('the watch to end with the screen off', resting);
});
