import { journey } from './support/journey';
import { accountNamed, enterApp, signOut } from './support/steps';

journey(
  "an officer's reminder opens its task when it is tapped, and a sign-out takes all of them back",
  async (phone) => {
    const { server, device, open } = phone;
    let app = open();
    await enterApp(app, accountNamed(server, 'hadi'));
    const reminder = (kind: string) =>
      app.until(`a reminder of the kind ${kind}`, () =>
        [...device.scheduled].find(([id]) => id.startsWith(`fokus:${kind}:`)),
      );
    expect((await reminder('pagi'))[1].title).toMatch(/^Hari ini \d+ tugas/);
    device.tapped = (await reminder('tenggat'))[0];

    app.kill();
    app = open();
    await app.see('Simpan Draft');
    expect(device.tapped).toBeNull();

    app.kill();
    app = open();
    await signOut(app);
    await app.until('the reminders to be taken back', () => device.scheduled.size === 0);
  },
);
