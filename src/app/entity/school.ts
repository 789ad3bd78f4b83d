/*
 * Describes a school and a student record; all of a student's fields are optional, so a reader has
 * to allow for gaps.
 */
import type { EpochMs, Id } from './values';

export interface School {
  schoolId: Id;
  schoolName: string;
}

export interface Student {
  studentId?: Id;
  /** The parent's account. */
  userId?: Id;
  parentName?: string;
  studentName?: string;
  studentRollNumber?: string;
  admissionNumber?: string;
  studentClass?: string;
  studentAddress?: string;
  schoolId?: Id;
  schoolName?: string;
  parentContactNumber?: string;
  parentEmail?: string;
  hidCardId?: string;
  /**
   * A number or text: check which before computing with it.
   */
  enrollmentDate?: EpochMs | string;
}
