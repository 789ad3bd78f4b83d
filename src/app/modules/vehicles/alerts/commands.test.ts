/*
 * Checks the two cards that send commands to a vehicle's device: automatic parking and the engine
 * switch. Each command takes two steps here: `holds` answers the question which device the vehicle
 * has, and then the command itself can be answered. The cases tell apart a confirmed command, a
 * refused one and one whose outcome nobody knows, and compare what the card shows after each.
 */
import type { Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';

import { answer, press, provideRestTesting, refuse } from '../../../../testing';
import { AutoParkingAlertComponent } from './autoparking-alert/autoparking-alert.component';
import { MobilizerAlertComponent } from './mobilizer-alert/mobilizer-alert.component';

async function open<Card>(card: Type<Card>, inputs: Record<string, unknown>) {
  TestBed.configureTestingModule({ providers: provideRestTesting() });
  const fixture = TestBed.createComponent(card);
  // The inputs are set before the first change detection, because the cards read their required
  // inputs there.
  Object.entries(inputs).forEach(([name, value]) => fixture.componentRef.setInput(name, value));
  await fixture.whenStable();
  return { fixture, card: fixture.nativeElement as HTMLElement };
}

const vehicle = { vehicleId: 2, deviceId: 5, vehicleDisplayName: 'Bus', vehicleNumber: 'HR 1' };

/** Each command asks first whether the vehicle still has the device. */
const holds = (deviceId = 5) =>
  answer({ code: 200, data: [{ ...vehicle, deviceId }] }, 'vehicles/2');

const FLIP = 'updateautoparking';

describe('automatic parking', () => {
  it('sends quick flips one by one and ends at what the service confirmed', async () => {
    const { fixture, card } = await open(AutoParkingAlertComponent, { vehicle });
    refuse(500, 'Down', 'devices/5/geofences');
    await fixture.whenStable();
    expect(card.querySelector('input'), 'nobody knows the state').toBeNull();
    await press(fixture, 'Try again');
    answer({ code: 200, data: [{ geofenceType: 'parking', autoParking: true }] }, 'geofences');
    await fixture.whenStable();
    const control = card.querySelector('input')!;
    expect(control.checked).toBe(true);

    // Starting from true, the clicks want false, true and false. They are made without a pause, so
    // two of them have to wait in the queue.
    control.click();
    control.click();
    control.click();
    holds();
    // The device's id goes out as text, although the vehicle has the number 5.
    expect(answer({ code: 200 }, FLIP).body).toEqual({
      deviceId: '5',
      vehicleName: 'Bus',
      vehicleNumber: 'HR 1',
      autoParking: false,
    });
    await fixture.whenStable();
    holds();
    expect(answer({ code: 200 }, FLIP).body).toMatchObject({ autoParking: true });
    await fixture.whenStable();
    // The service has confirmed true by now, but the third flip is still under way and wants
    // false.
    expect(control.checked, 'it stays where the user left it').toBe(false);
    holds();
    // The third flip is refused, so the switch returns to true, which the second one had
    // confirmed.
    expect(answer({ code: 405 }, FLIP).body).toMatchObject({ autoParking: false });
    await fixture.whenStable();
    expect(control.checked).toBe(true);

    control.click();
    holds();
    answer({ code: 500 }, FLIP);
    await fixture.whenStable();
    expect(control.checked).toBe(true);

    // Lost, confirmed and lost again: the last round shows that an earlier confirmation doesn't
    // hide the notice for good.
    for (const { status, isOld } of [
      { status: 502, isOld: true },
      { status: 200, isOld: false },
      { status: 502, isOld: true },
    ]) {
      control.click();
      holds();
      if (status === 200) answer({ code: 200 }, FLIP);
      else refuse(status, 'Lost', FLIP);
      await fixture.whenStable();
      // The state is read again after each command. This reading fails, so the notice depends on
      // the outcome of the command alone.
      refuse(500, 'Down', 'devices/5/geofences');
      await fixture.whenStable();
      expect(card.textContent!.includes('this is how it was before')).toBe(isOld);
    }
  });
});

describe('the engine', () => {
  // An empty text means that the engine may run, so only OFF can be pressed. In a record
  // `engineResume` alone decides: with `engineStop` true it still runs, and without `engineResume`
  // it counts as stopped. Whatever is no record leaves the state unknown and both buttons usable.
  it.each([
    { mobilizer: '', on: false, off: true },
    { mobilizer: '{"engineResume":true,"engineStop":true}', on: false, off: true },
    { mobilizer: '{"engineStop":false}', on: true, off: false },
    { mobilizer: 'null', on: true, off: true },
    { mobilizer: 'OFF', on: true, off: true },
    { mobilizer: '[]', on: true, off: true },
    { mobilizer: null, on: true, off: true },
  ])('can be switched on: $on, off: $off after $mobilizer', async ({ mobilizer, on, off }) => {
    const { card } = await open(MobilizerAlertComponent, { vehicle, mobilizer });
    const [first, second] = card.querySelectorAll('button');
    expect([!first.disabled, !second.disabled]).toEqual([on, off]);
    expect(card.textContent!.includes('not known')).toBe(on && off);
  });

  it('shows as stopped only when the command was taken', async () => {
    const { fixture, card } = await open(MobilizerAlertComponent, { vehicle, mobilizer: '' });
    const canStop = () => !card.querySelectorAll('button')[1].disabled;
    // Refusals leave OFF usable, so the loop can press it again. The success comes last because it
    // disables the button.
    for (const [code, stays] of [
      [500, true],
      [405, true],
      [200, false],
    ] as const) {
      await press(fixture, 'Engine OFF');
      await press(fixture, 'Yes');
      holds();
      const { body } = answer({ code }, 'devices/5/mobilizer');
      expect(body).toEqual({ command: { engineResume: false, engineStop: true } });
      await fixture.whenStable();
      expect(canStop()).toBe(stays);
    }
    await press(fixture, 'Engine ON');
    await press(fixture, 'Yes');
    holds();
    // A 502 doesn't tell whether the command arrived, so the card gives up the state it had
    // instead of keeping "stopped".
    refuse(502);
    await fixture.whenStable();
    expect(card.textContent).toContain('Its state is not known.');
  });

  it('goes on when its device drives another vehicle by now', async () => {
    const { fixture } = await open(MobilizerAlertComponent, { vehicle, mobilizer: '' });
    await press(fixture, 'Engine OFF');
    await press(fixture, 'Yes');
    holds(6);
    // The vehicle now has device 6, not 5. No command may go out to either, so there is no open
    // request left to answer.
    expect(() => answer({})).toThrow('found none');
  });
});
