/*
 * Shapes for accounts below the signed-in user, their companies and groups, and the bodies that
 * register or change them. They are types only, so nothing here checks a value at run time.
 */
import type { PersonName } from './identity';
import type { EpochMs, Id, NumberText } from './values';

/** A user below the signed-in one. */
export interface SubUser {
  userId: string;
  profile?: PersonName;
  mobile?: string;
  email?: string;
  companyId?: string;
  companyName?: string;
  /** Rupees per device. */
  tariff?: NumberText;
  parentId?: Id | null;
}

export interface Company {
  companyId: Id;
  companyName: string;
  startDate: EpochMs;
  endDate: EpochMs;
}

export interface UserGroup {
  groupId: Id;
  groupName: string;
}

/**
 * The account's own data stands at the top level, while company, name, tariff and any student
 * details are nested in `applicationData`.
 */
export interface UserRegistration {
  mobile: string;
  /** Both passwords only where the new user gets one. */
  confirmPassword?: string;
  password?: string;
  userName: string;
  groupId: string;
  applicationData: {
    /**
     * The company is named by its id or by its name; the type demands at least one of the two.
     */
    company: { companyId: string } | { companyName: string };
    profile: { firstName: string };
    tariff: string;
    student?: StudentRegistration;
  };
  email: string;
}

export interface StudentRegistration {
  studentName: string;
  studentRollNumber: string;
  admissionNumber: string;
  studentClass: string;
  studentAddress: string;
  schoolId: Id;
  parentContactNumber: string;
  parentEmail: string;
  hidCardId: string;
  enrollmentDate: EpochMs;
}

export interface TariffUpdate {
  /** Two decimals at most. */
  tariff: number;
  userId: Id;
}

export interface ProfileImage {
  userid: string | null;
  uploadFileName: string;
  /** Data URL. */
  b64ImageData: string;
}

export interface ProfileUpdate {
  b64ImageData?: string;
  deleteimageflag: string;
  /**
   * Spelt `firstname` here but `firstName` in a registration; the two bodies are not
   * interchangeable.
   */
  profile: { firstname: string };
  /** The user's id. */
  uploadFileName: Id;
}

export interface PasswordChange {
  password: string;
  confirmPassword: string;
}
