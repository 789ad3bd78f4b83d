/*
 * Builds the invoice of a month and serves it as an HTML page. `invoiceOf` turns a bill into an
 * invoice with a number and a signed path; the route reads month and user back out of that number
 * and builds the invoice anew, so nothing is stored here. The layout of the number and the pattern
 * in the route must therefore change together.
 */
import { billOf, type Bill } from './billing';
import { clock, monthStart } from './core/clock';
import type { Domain } from './core/services';
import { isSigned, signed } from './core/signed-address';
import { devices } from './fleet';
import { tenants } from './tenants';
import { users, type UserRow } from './users';

export interface Invoice extends Bill {
  /**
   * Year, month in two digits and user id: INV-201803-7 is March 2018 for user 7.
   */
  number: string;
  /** The first instant of the month after. */
  date: number;
  /**
   * Signed and without a host, which the caller puts in front.
   */
  path: string;
}

/** The invoice of a month that is over. */
export function invoiceOf(user: UserRow, month: number): Invoice | undefined {
  const date = monthStart(month, 1);
  // A month still running has a `date` ahead of now and gets no bill; it can be billed from the
  // first instant of the next month on.
  const bill = date <= clock.now() ? billOf(user, month) : undefined;
  if (!bill?.vehicles.length) {
    return undefined;
  }
  const day = new Date(month);
  // getMonth counts from 0, hence the + 1. The padding gives the two digits that the route's
  // pattern asks for, so March is 03.
  const number = `INV-${day.getFullYear()}${`${day.getMonth() + 1}`.padStart(2, '0')}-${user.userId}`;
  return { ...bill, number, date, path: signed(`/api/prod/invoices/${number}`) };
}

export const invoiceOperations: Domain = ({ app }) => {
  app.get('/api/prod/invoices/:number', async (request, reply) => {
    const { number } = request.params as { number: string };
    // A number of another form gives the empty list, which leaves all three names undefined.
    const [, year, month, userId] = /^INV-(\d{4})(\d\d)-(\d+)$/.exec(number) ?? [];
    // The signature is checked before the user is looked up. Without a valid one `user` stays
    // undefined, and the answer is the same "not found" as for a month without an invoice.
    const user = isSigned(request.url) ? users.find(userId) : undefined;
    // Built in local time, since `invoiceOf` reads the month with local getters; "03" becomes
    // month index 2.
    const invoice = user && invoiceOf(user, new Date(Number(year), Number(month) - 1).getTime());
    return invoice
      ? reply.type('text/html; charset=utf-8').send(page(invoice, user))
      : reply.callNotFound();
  });
};

/**
 * Puts a numeric reference in place of the five characters that mean something in HTML, so a
 * double quote goes out by its code 34. Null and undefined become empty text. Names and numbers
 * from the rows must pass through here before they enter the page.
 */
const safe = (text: unknown) =>
  `${text ?? ''}`.replace(/[&<>"']/g, (sign) => `&#${sign.charCodeAt(0)};`);

/**
 * Shows at least two decimals, so 1234.5 becomes ₹ 1,234.50; a third decimal would still show, as
 * the default maximum is three.
 */
const amount = (rupees: number) =>
  `₹ ${rupees.toLocaleString('en-US', { minimumFractionDigits: 2 })}`;

const dateText = (time: number) =>
  new Date(time).toLocaleDateString('en-GB', { day: 'numeric', month: 'long', year: 'numeric' });

const monthText = (time: number) =>
  new Date(time).toLocaleDateString('en-GB', { month: 'long', year: 'numeric' });

/**
 * The period is reckoned back from `date` by one month: an invoice dated 1 April 2018 shows March
 * 2018.
 */
function page({ number, date, vehicles, tariff, total }: Invoice, user: UserRow): string {
  const { name, companyName } = tenants.current().profile;
  const rows = vehicles.map(
    ({ vehicleDisplayName, vehicleNumber, deviceId }, index) => `
      <tr>
        <td>${index + 1}</td>
        <td>${safe(vehicleDisplayName)}</td>
        <td>${safe(vehicleNumber)}</td>
        <td>${safe(devices.find(deviceId)?.imei)}</td>
        <td>${amount(tariff)}</td>
      </tr>`,
  );
  return `<!doctype html>
<html lang="en">
  <head>
    <meta charset="utf-8">
    <meta name="viewport" content="width=device-width">
    <title>${safe(`Invoice ${number}`)}</title>
    <style>${STYLE}</style>
  </head>
  <body>
    <header>
      <p class="from">${safe(name)}<small>Vehicle tracking</small></p>
      <h1>Invoice</h1>
    </header>
    <dl>
      <div><dt>Billed to</dt><dd>${safe(user.firstName)}<br>${safe(user.companyName || companyName)}</dd></div>
      <div><dt>Invoice number</dt><dd>${safe(number)}</dd></div>
      <div><dt>Invoice date</dt><dd>${dateText(date)}</dd></div>
      <div><dt>Period</dt><dd>${monthText(monthStart(date, -1))}</dd></div>
    </dl>
    <table>
      <thead>
        <tr><th>#</th><th>Vehicle</th><th>Registration number</th><th>IMEI</th><th>Tariff</th></tr>
      </thead>
      <tbody>${rows.join('')}
      </tbody>
      <tfoot>
        <tr><th colspan="4">${vehicles.length} active devices × ${amount(tariff)}</th><td>${amount(total)}</td></tr>
      </tfoot>
    </table>
    <p class="note">A device is billed for each month in which it was heard of. GST not included.</p>
  </body>
</html>
`;
}

/**
 * Read only when `page` runs for a request, so it may stand below it. The footer is displayed as a
 * plain row group because a real table footer may be repeated on each printed page, and the total
 * belongs at the end only.
 */
const STYLE = `
  @page { size: A4; margin: 16mm; }
  body { max-width: 50rem; margin: 0 auto; padding: 2.5rem 1.5rem; color: #1d2733;
    font: 0.875rem/1.5 system-ui, sans-serif; font-variant-numeric: tabular-nums; }
  header { display: flex; justify-content: space-between; align-items: baseline;
    border-bottom: 2px solid #1d2733; padding-bottom: 1rem; }
  h1 { margin: 0; font-size: 1.75rem; font-weight: 300; }
  .from { margin: 0; font-size: 1.25rem; font-weight: 600; }
  .from small { display: block; font-size: 0.8125rem; font-weight: 400; color: #5a6673; }
  dl { display: grid; grid-template-columns: repeat(auto-fit, minmax(9.5rem, 1fr)); gap: 1rem;
    margin: 1.5rem 0 2rem; }
  dt { font-size: 0.75rem; color: #5a6673; }
  dd { margin: 0; }
  table { width: 100%; border-collapse: collapse; }
  th { text-align: left; font-weight: 600; }
  th, td { padding: 0.3rem 0.5rem; border-bottom: 1px solid #dfe4ea; }
  tr > :last-child { text-align: right; white-space: nowrap; }
  tr { break-inside: avoid; }
  tfoot { display: table-row-group; }
  tfoot th, tfoot td { padding-top: 0.75rem; border: 0; font-size: 1.1em; font-weight: 600; }
  .note { margin-top: 2rem; color: #5a6673; }
  @media (max-width: 30rem) {
    body { padding: 1.5rem 1rem; }
    table { font-size: 0.6875rem; }
    th, td { padding: 0.25rem; }
  }
  @media print { body { max-width: none; padding: 0; } }
`;
