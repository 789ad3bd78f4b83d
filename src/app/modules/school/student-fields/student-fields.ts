/*
 * Holds what adding and editing a student have in common: the shape of the form's values, the
 * rules for its controls and the texts for its fields.
 */
import { type Form, NAME } from '../../../core/formbuilder';
import type { Id } from '../../../entity';

/** What both forms hold of a student. */
export interface StudentFields {
  admissionNumber: string;
  /** The school's id. */
  selectedSchoolName: Id;
  studentName: string;
  studentRollNumber: string;
  studentClass: string;
  studentAddress: string;
  hidCardId: string;
  /**
   * `null` as long as no day is known; the required rule keeps such a form from being saved.
   */
  enrollmentDate: Date | null;
}

/**
 * Makes a required element that must match `NAME`. The parameter's type rejects a key that
 * `StudentFields` lacks.
 */
const text = (key: keyof StudentFields) =>
  ({ key, active: true, required: true, regex: NAME }) as const;

export const STUDENT_ELEMENTS: Form<StudentFields>['elements'] = [
  text('admissionNumber'),
  { key: 'selectedSchoolName', active: true, required: true },
  text('studentName'),
  text('studentRollNumber'),
  text('studentClass'),
  text('studentAddress'),
  text('hidCardId'),
  { key: 'enrollmentDate', active: true, required: true },
];

/**
 * Each pair is a label followed by a message. `parentName` is the one key that is not in
 * `StudentFields`: only the form for a new student has it.
 */
export const TEXTS = {
  parentName: ['Parent Name', 'Please enter valid name'],
  admissionNumber: ['Admission Number', 'Please enter valid admission number'],
  studentName: ['Student Name', 'Please enter valid number'],
  studentRollNumber: ['Student RollNumber', 'Please enter valid roll number'],
  studentClass: ['Student Class', 'Please enter valid class'],
  studentAddress: ['Student Address', 'Please enter valid student address'],
  hidCardId: ['Hid Card Id', 'Please enter valid hid Card Id'],
} as const;
