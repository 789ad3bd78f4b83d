import type { UserProfile } from '../../../entity';

/** What the bar shows of the signed-in user. */
export interface ShownProfile {
  /** Data URL. */
  imageencoded?: string;
  firstname: string;
  parentName: string;
  parentMobileNumber: string;
}

/** Until the profile has arrived. */
export const PLACEHOLDER: ShownProfile = {
  firstname: 'My Profile',
  parentName: 'My Profile',
  parentMobileNumber: 'My Profile',
};

export function shown(user: UserProfile): ShownProfile {
  return {
    imageencoded: user.imageencoded,
    firstname: user.profile?.firstname || user.profile?.firstName || '',
    parentName: user.parentProfile?.firstname ?? '',
    parentMobileNumber: user.parentMobileNumber ?? '',
  };
}
