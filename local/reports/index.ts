import type { Domain } from '../core/services';
import { deviceReports } from './devices';
import { tripReports } from './trips';

export const reportOperations: Domain = ({ api }) => {
  tripReports(api);
  deviceReports(api);
};
