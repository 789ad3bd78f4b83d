/*
 * Loads one student into the shared form and sends the corrections back. The broker supplies a
 * pair of parent and student ids; `stored` uses it to read the parent's children, picks out the
 * right one and maps it to the form's values. Saving goes through `stored` as well, which hands
 * the form's values and the student's id to the request. Either outcome ends in a toast.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { map } from 'rxjs';

import { type Form, FormBuilderService } from '../../../core/formbuilder';
import { NotificationUtilService } from '../../../utils';
import { SchoolManagerService, reasonOf } from '../../backend/services';
import {
  BusyButtonComponent,
  LoadStateComponent,
  flapForm,
  latest,
  storedRecord,
} from '../../ui-components';
import { MessageBrokerService, type StudentIds } from '../message-broker.service';
import { EnrollmentComponent } from '../student-fields/enrollment.component';
import { SchoolSelectComponent } from '../student-fields/school-select.component';
import { STUDENT_ELEMENTS, type StudentFields } from '../student-fields/student-fields';
import { StudentTextComponent } from '../student-fields/student-text.component';

const STUDENT_FORM: Form<StudentFields> = { elements: STUDENT_ELEMENTS };

/** Corrects what the school knows of a student. */
@Component({
  selector: 'vk-edit-student',
  imports: [
    BusyButtonComponent,
    EnrollmentComponent,
    LoadStateComponent,
    ReactiveFormsModule,
    SchoolSelectComponent,
    StudentTextComponent,
  ],
  templateUrl: './edit-student.component.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EditStudentComponent {
  private readonly client = inject(SchoolManagerService);
  private readonly broker = inject(MessageBrokerService);
  private readonly toasts = inject(NotificationUtilService);
  private readonly flap = flapForm();

  protected readonly student = inject(FormBuilderService).build(STUDENT_FORM);
  protected readonly stored = storedRecord({
    form: this.student,
    // The request knows only the parent, so the child is picked out here. Ids may be numbers or
    // text, and the template strings make 8 and '8' equal. An unknown id leaves an empty list.
    read: ({ userId, studentId }: StudentIds) =>
      this.client
        .fetchOneStudent(userId)
        .pipe(map(({ records }) => records.filter((one) => `${one.studentId}` === `${studentId}`))),
    values: ({ schoolId, enrollmentDate, ...student }) => {
      // A missing, zero or unreadable day becomes NaN and then `null` below. Without `|| NaN`, a
      // `null` would turn into 0 and show as a day in 1970. A text such as '1700000000000' must
      // become a number first, as `Date` would not read it as milliseconds.
      const enrolled = new Date(Number(enrollmentDate) || NaN);
      return {
        ...student,
        selectedSchoolName: schoolId,
        enrollmentDate: Number.isFinite(enrolled.getTime()) ? enrolled : null,
      };
    },
  });
  // A school list that is empty is an answer; none at all is not.
  protected readonly schools = latest(() =>
    this.client.fetchAllSchool().pipe(map((list) => ({ list }))),
  );
  protected readonly isSubmitting = this.flap.isSubmitting;

  constructor() {
    this.broker.getEditStudent().subscribe((student) => this.stored.ask(student));
    this.schools.ask();
  }

  protected saveStudent(): void {
    // A student stored without a day gets `null`, which fails the required rule; the cast to
    // `Date` below relies on stopping here.
    if (this.student.invalid) return;
    // Id, roll number and the milliseconds of the enrollment day are sent as text here, whereas
    // adding a student sends the day as a number.
    this.flap.submit(
      this.stored.change('student', (student, { studentId }) =>
        this.client.editStudent({
          studentId: String(studentId),
          studentName: student.studentName,
          studentRollNumber: String(student.studentRollNumber),
          admissionNumber: student.admissionNumber,
          studentClass: student.studentClass,
          studentAddress: student.studentAddress,
          schoolId: student.selectedSchoolName,
          hidCardId: student.hidCardId,
          enrollmentDate: String((student.enrollmentDate as Date).getTime()),
        }),
      ),
      () => {
        this.toasts.uiSuccess({ summary: 'Success', detail: 'Student updated successfully' });
      },
      (error) => {
        this.toasts.uiError({ summary: 'Alert', detail: reasonOf(error) });
      },
    );
  }
}
