/*
 * Lists the student views by name, each with a function that imports its code only when called.
 * The student list uses these names to open its flaps, so a renamed entry must be renamed there
 * too.
 */
import type { Widget } from '../../core/framework-core';

export const STUDENT_COMPONENTS_BUS: readonly Widget[] = [
  {
    name: 'StudentComponent',
    load: () => import('./student-list/student.component').then((m) => m.StudentComponent),
  },
  {
    name: 'AddStudentComponent',
    load: () => import('./add-student/add-student.component').then((m) => m.AddStudentComponent),
  },
  {
    name: 'EditStudentComponent',
    load: () => import('./edit-student/edit-student.component').then((m) => m.EditStudentComponent),
  },
];
