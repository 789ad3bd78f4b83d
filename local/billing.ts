import type { BillingEarning, BillingSummary } from '../src/app/entity';
import { clock, monthStart } from './core/clock';
import type { Domain } from './core/services';
import { positionOf, vehiclesOf, type VehicleRow } from './fleet';
import { wasHeard } from './history';
import { familyOf, subUsersOf, type UserRow } from './users';
import { statusOf } from './vehicle-status';

/** What an account pays for a month. */
export interface Bill {
  vehicles: VehicleRow[];
  /** Rupees, for each vehicle. */
  tariff: number;
  total: number;
}

/**
 * A vehicle is billed for every month in which it was heard of. The present month is a forecast:
 * who is on the road now will be heard of again.
 */
export function billOf(user: UserRow, month = monthStart(clock.now())): Bill {
  const end = monthStart(month, 1);
  const vehicles = ownedBelow(user).filter(({ deviceId }) =>
    end > clock.now()
      ? statusOf(positionOf(deviceId)) !== 'Never Data'
      : wasHeard(deviceId, month, end),
  );
  return { vehicles, tariff: user.tariff, total: rupees(vehicles.length * user.tariff) };
}

/** Vehicles that others share with an account are on the bill of their owner. */
function ownedBelow(user: UserRow): VehicleRow[] {
  const family = familyOf(user);
  return vehiclesOf(user).filter(({ ownership }) => family.has(ownership.ownerId));
}

export const billingOperations: Domain = ({ api }) => {
  api.get('billingsummary', ({ user }): BillingSummary => {
    const { vehicles, tariff, total } = billOf(user);
    const earning = subUsersOf(user)
      .filter(({ parentId }) => parentId === user.userId)
      .map(earningOf)
      // Colleagues and parents pay nothing and own nothing.
      .filter((client) => client.totalDevice || client.tariff);
    const totalRevenue = rupees(earning.reduce((sum, { bill }) => sum + bill, 0));
    return {
      expense: {
        totalactivedevice: vehicles.length,
        tariff,
        totalbill: total,
        totalRevenue,
        profit: rupees(totalRevenue - total),
      },
      earning,
    };
  });
};

function earningOf(client: UserRow): BillingEarning {
  const { vehicles, tariff, total } = billOf(client);
  return {
    client: { firstName: client.firstName },
    totalDevice: ownedBelow(client).filter(({ deviceId }) => deviceId).length,
    activeDevice: vehicles.length,
    tariff,
    bill: total,
  };
}

const rupees = (value: number) => Math.round(value * 100) / 100;
