import type { Id } from './values';

/** The tenant whose name, colours and sign-in page this deployment shows. */
export interface TenantBootstrap {
  tenant: Tenant;
}

export interface Tenant {
  /** Its folder under assets/tenant/. */
  key: string;
  name: string;
  companyName: string;
  /** A piece of HTML; sanitise it. */
  footerCopyRight?: string;
  warning?: string;
}

/** What a tenant switches on. The list may hold further keys. */
export type TenantPolicy = 'QUILLAM_LOGIN' | 'INAPP_NOTIFICATION';

/** The signed-in user. */
export interface UserProfile {
  userid: Id;
  email?: string;
  /** Country code, "-" and ten digits. */
  mobile?: string;
  companyName?: string;
  companyId?: Id;
  /** Data URL of the profile image. */
  imageencoded?: string;
  profile?: PersonName;
  parentProfile?: PersonName;
  parentMobileNumber?: string;
}

/** Some records spell it one way, some the other. */
export interface PersonName {
  firstname?: string;
  firstName?: string;
}

/** How the user names himself at sign-in; empty for a mobile number. */
export type LoginUsing = '' | 'username' | 'email';

export interface Login {
  userId: string;
  password: string;
  loginUsing: LoginUsing;
  staySigned: boolean;
}

export interface PasswordReset {
  userId: string;
  password: string;
  confirmPassword: string;
  oldPassword: string;
  resetUsing: 'mobile' | 'username' | 'email';
}

export interface SchoolLogin {
  schoolId: string;
  admissionNumber: string;
  staySigned: boolean;
}

export interface MobileOtp {
  mobile: string;
  otp: string;
}

export interface Email {
  emailId: string;
}
