/**
 * Holds the profile and policies of each tenant, and which of them is in force. The choice is a
 * single variable for the whole process: `choose` replaces it and `current` looks it up anew, so a
 * caller that keeps an earlier result does not notice a change.
 */
export type TenantName = 'fleet' | 'school';

const footerCopyRight =
  '© 2026 Marigold Fleet. Questions? <a href="mailto:help@marigold.example">Write to us</a>';

const TENANTS = {
  fleet: {
    profile: {
      key: 'demo',
      name: 'Marigold',
      companyName: 'Marigold Fleet',
      footerCopyRight,
      warning: 'Demo data: the town and its vehicles are invented.',
    },
    policies: ['INAPP_NOTIFICATION'],
  },
  /** Parents sign in with their child's school and admission number. */
  school: {
    profile: {
      key: 'school',
      name: 'Lakeview',
      companyName: 'Lakeview School Bus',
      footerCopyRight: '© 2026 Lakeview School Bus',
    },
    policies: ['INAPP_NOTIFICATION', 'QUILLAM_LOGIN'],
  },
};

let name: TenantName = 'fleet';

export const tenants = {
  current: () => TENANTS[name],
  choose: (chosen: TenantName) => {
    name = chosen;
  },
};
