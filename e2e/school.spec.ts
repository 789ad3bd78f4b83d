/*
 * Drives the student form, the arrivals board and the messages above them in a browser page, then
 * compares what the user sees with the requests that `server` has recorded. Each test signs in
 * before it opens a page under `#/app`. Answers given to `server.answer` replace the normal ones,
 * so they are set before the step that is to meet them: with `times: 1` for one request, else for
 * those that follow. Counts and bodies of recorded requests show what the screen alone can't, such
 * as which form values a repeated request carried.
 */
import { expect, test } from './test';

test('registers a student with the parent, corrects the class and finds both', async ({
  page,
  server,
  signIn,
}) => {
  await signIn('farah');
  await page.goto('/#/app/student');
  await page.getByRole('button', { name: 'Add', exact: true }).click();
  const add = page.getByRole('button', { name: 'Add Student' });
  await expect(page.getByText('Please Select group name')).toBeVisible();
  for (const [label, value] of Object.entries({
    'Parent Name': 'Leela Nair',
    'Admission Number': '7001',
    'Parent Contact Number': '9811122233',
    'Student Name': 'Tara Nair',
    'Student RollNumber': '12',
    'Student Class': '5/B',
    'Student Address': '12 Main Road',
    'Hid Card Id': '0041999999',
  })) {
    // Part of a label is enough for `getByLabel`, but two matches are an error, so each key must
    // fit just one field.
    await page.getByLabel(label).fill(value);
  }
  // The index counts from 0, so this takes the second option. The school chosen here is the one
  // expected as id '1' below.
  await page.getByLabel('School Name').selectOption({ index: 1 });
  await page.getByLabel('Group').selectOption({ index: 1 });
  await page.getByLabel('Company').selectOption({ index: 1 });
  // All other fields are filled by now, so '5/B' alone keeps the button disabled; with '5 B' the
  // form can be sent.
  await expect(page.getByText('Please enter valid class')).toBeVisible();
  await expect(add).toBeDisabled();
  await page.getByLabel('Student Class').fill('5 B');
  await add.click();
  await expect(page.getByText('Student added successfully')).toBeVisible();
  // What registration and correction have in common. The class and the date are added to each, and
  // the correction replaces the school id, a text here, by a number.
  const student = {
    studentName: 'Tara Nair',
    studentRollNumber: '12',
    admissionNumber: '7001',
    studentAddress: '12 Main Road',
    schoolId: '1',
    hidCardId: '0041999999',
  };
  // The form was given 9811122233. The country code is put before it, and the result serves as the
  // parent's user name too.
  const mobile = '+91-9811122233';
  const [registration] = await server.requests('POST', '/iam/prod/user/register/nopassword');
  expect(registration!.body).toEqual({
    mobile,
    userName: mobile,
    groupId: expect.stringMatching(/^\d+$/),
    email: '',
    applicationData: {
      company: { companyId: expect.stringMatching(/^\d+$/) },
      profile: { firstName: 'Leela Nair' },
      tariff: '0',
      student: {
        ...student,
        studentClass: '5 B',
        parentContactNumber: mobile,
        parentEmail: '',
        enrollmentDate: expect.any(Number),
      },
    },
  });

  await page.getByLabel('Search').fill('7001');
  await page.getByRole('button', { name: 'Search' }).click();
  // A locator is looked up at each use, so this one also finds the row that the second search
  // brings.
  const row = page.getByRole('row', { name: 'Tara Nair' });
  await row.getByRole('button', { name: 'Edit' }).click();
  await expect(page.getByLabel('Student Address')).toHaveValue('12 Main Road');
  await page.getByLabel('Student Class').fill('6 B');
  // A page that can't read the answer can't tell whether the record was saved, so it must claim
  // neither. As this holds for one request, the second click gets through.
  await server.answer({ method: 'POST', path: '/api/prod/student', times: 1, raw: '<html>' });
  await page.getByRole('button', { name: 'Update Student' }).click();
  await expect(page.getByText('It is unknown whether this was done.')).toBeVisible();
  await page.getByRole('button', { name: 'Update Student' }).click();
  await expect(page.getByText('Student updated successfully')).toBeVisible();
  // Two updates have gone out by now. This is the first, the one that got the unreadable answer.
  const [correction] = await server.requests('POST', '/api/prod/student');
  expect(correction!.body).toEqual({
    ...student,
    studentId: expect.stringMatching(/^\d+$/),
    studentClass: '6 B',
    // The list gives it as a number.
    schoolId: 1,
    enrollmentDate: expect.stringMatching(/^\d{13}$/),
  });

  await page.getByLabel('Search').fill('7001');
  await page.getByRole('button', { name: 'Search' }).click();
  await expect(row).toContainText('6 B');
  // The parent's account shows alone, and leads back to the children.
  await row.getByRole('button', { name: 'Leela Nair' }).click();
  await expect(page).toHaveURL(/#\/app\/users\//);
  await expect(page.locator('tbody tr')).toHaveCount(1);
  await page.getByRole('button', { name: 'Leela Nair', exact: true }).click();
  await expect(page.getByRole('row', { name: 'Tara Nair' })).toBeVisible();
});

test('the arrivals board looks again every two minutes and leads to the bus', async ({
  page,
  server,
  signIn,
}) => {
  // Has to come before the page loads, so that its timers are made on the clock that `runFor`
  // moves.
  await page.clock.install();
  await signIn('meera');
  await page.goto('/#/app/routedashboard');
  const submit = page.getByRole('button', { name: 'Submit' });
  const vehicle = page.getByLabel('Vehicle');
  await expect(vehicle.locator('option', { hasText: 'School Bus 1' })).toBeAttached();
  // `selectOption` wants the whole label, while the test knows only a part of it, so the full text
  // is read from the option first.
  await vehicle.selectOption({
    label: await vehicle.locator('option', { hasText: 'School Bus 1' }).innerText(),
  });
  const routes = page.getByLabel('Route');
  await expect(routes.locator('option')).toHaveCount(1);
  await routes.selectOption({ index: 0 });
  await expect(submit).toBeDisabled();
  await page.getByLabel('Shift').selectOption('Morning');
  await submit.click();
  const board = page.locator('vk-steps');
  await expect(board.locator('.stop').first()).toBeVisible();

  // What the form shows by then is of no matter.
  await page.getByLabel('Shift').selectOption('Select');
  const asked = () => server.requests('POST', '/api/prod/route/stoppage');
  const [first] = await asked();
  // Submitting made request 1, so the two rounds must bring the count to 2 and then 3. The extra
  // 500 ms carry the clock past the two minutes. The count is polled because a request may reach
  // the server after `runFor` returns.
  for (const times of [2, 3]) {
    await page.clock.runFor(120_500);
    await expect.poll(async () => (await asked()).length).toBe(times);
  }
  // The third request still carries the shift that was submitted, though the form has been set
  // back to 'Select'.
  expect((await asked())[2]!.body).toEqual(first!.body);
  await expect(board).toBeVisible();

  // A parked bus may say nothing for hours. It is where it was last heard of.
  await server.answer({ path: '/api/prod/users/keys', data: { records: [] } });
  await board.getByRole('button').click();
  const live = page.getByRole('dialog', { name: 'Live tracking' });
  await expect(live).toContainText('School Bus 1');
  // Takes 5% or 87% but not 0%, so a missing reading shown as zero fails.
  await expect(live).toContainText(/Battery\s*[1-9]\d*%/);
  const marker = live.locator('.vehicle-popup-tip-anchor').first();
  await expect(marker).toHaveAttribute('data-at', /^28\./);
});

test('another try of a failed arrivals board asks what the form says by now', async ({
  page,
  server,
  signIn,
}) => {
  await signIn('meera');
  await page.goto('/#/app/routedashboard');
  const shift = page.getByLabel('Shift');
  const again = page.getByRole('button', { name: 'Try again' });
  const board = '/api/prod/route/stoppage';
  // Without `times` the refusal holds for the whole test, so 'Try again' stays on the page after
  // each attempt.
  await server.answer({ path: board, code: 500, errorMessages: ['Timetable is down'] });
  await page.getByLabel('Route').selectOption({ index: 0 });
  await shift.selectOption('Morning');
  await page.getByRole('button', { name: 'Submit' }).click();
  await again.click();
  await shift.selectOption('Evening');
  await again.click();
  const shifts = async () =>
    (await server.requests('POST', board)).map(({ body }) => (body as { shift: string }).shift);
  // Submit and the first new try send 'morning'. The second try comes after the change and sends
  // 'evening', so it reads the form anew.
  await expect.poll(shifts).toEqual(['morning', 'morning', 'evening']);
  await shift.selectOption('Select');
  // Without a shift the form is incomplete, and the new try must say so as Submit would.
  await again.click();
  await expect(page.getByText('Please select a vehicle/route')).toBeVisible();
});

test('messages leave the button free that they speak of', async ({ page, server, signIn }) => {
  await signIn('meera');
  await page.goto('/#/app/routedashboard');
  await page.getByLabel('Route').selectOption({ index: 0 });
  await page.getByLabel('Shift').selectOption('Morning');
  const refusal = { times: 1, code: 500, errorMessages: ['Timetable is down'] };
  await server.answer({ path: '/api/prod/route/stoppage', ...refusal });
  const submit = page.getByRole('button', { name: 'Submit' });
  await submit.click();
  await expect(page.getByText('Timetable is down')).toBeVisible();
  // Long before the message goes.
  const soon = { timeout: 5_000 };
  // A click waits until nothing covers its target. A message lying on the button would use up the
  // five seconds and fail the test.
  await submit.click(soon);
  await expect(page.locator('vk-steps .stop').first()).toBeVisible();

  await server.endSessions();
  await submit.click(soon);
  await expect(page.getByText('Session Timed Out')).toBeVisible();
  await page.getByRole('button', { name: 'Log In' }).click(soon);
  await expect(page.getByLabel('User ID')).toBeVisible();
});

test('messages leave what opens beneath them free', async ({ page, server, signIn }) => {
  await signIn('meera');
  const leaveWithMessage = async () => {
    await server.answer({
      path: '/api/prod/drivers',
      times: 1,
      code: 500,
      errorMessages: ['Down'],
    });
    // Only the hash differs between these addresses, so the document stays and the message
    // outlives the change of page.
    await page.goto('/#/app/drivers');
    await expect(page.getByText('Down', { exact: true })).toBeVisible();
    await page.goto('/#/app/reports');
    await expect(page.getByLabel('Vehicle')).toBeVisible();
  };
  // Long before the message goes.
  const soon = { timeout: 5_000 };
  await leaveWithMessage();
  await page.getByRole('button', { name: 'More..' }).click(soon);
  await page.getByRole('button', { name: 'Billing Report' }).click(soon);
  await expect(page.getByRole('textbox', { name: 'Month' })).toBeVisible();

  // On a screen as narrow as a phone's, a message has less room to keep clear of the form.
  await page.setViewportSize({ width: 390, height: 844 });
  await leaveWithMessage();
  await page.getByText('Vehicle', { exact: true }).click(soon);
});
