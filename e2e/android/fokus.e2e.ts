import { journey } from './support/journey';
import { accountNamed, enterApp, signOut } from './support/steps';

journey(
  "an officer's reminder opens its task when it is tapped, and a sign-out takes all of them back",
  async (phone) => {
    const { server, device, open } = phone;
    let app = open();
    await enterApp(app, accountNamed(server, 'hadi'));
    const isTask = (id: string) => id.startsWith('fokus:tenggat:');
    device.tapped = await app.until('a reminder of a task', () => [...device.scheduled.keys()].find(isTask));
    expect([...device.scheduled.values()]).toContainEqual(
      expect.objectContaining({ title: expect.stringMatching(/^Hari ini \d+ tugas/) }),
    );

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
