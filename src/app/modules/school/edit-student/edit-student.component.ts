import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { map } from 'rxjs';

import { type Form, FormBuilderService } from '../../../core/formbuilder';
import type { Student } from '../../../entity';
import { NotificationUtilService } from '../../../utils';
import { SchoolManagerService, reasonOf } from '../../backend/services';
import { BusyButtonComponent, LoadStateComponent, flapForm, latest } from '../../ui-components';
import { MessageBrokerService } from '../message-broker.service';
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
  protected stored?: Student;
  // A school list that is empty is an answer; none at all is not.
  protected readonly schools = latest(() =>
    this.client.fetchAllSchool().pipe(map((list) => ({ list }))),
  );
  protected readonly isSubmitting = this.flap.isSubmitting;

  constructor() {
    this.broker.getEditStudent().subscribe((chosen) => {
      if (!chosen) return;
      this.stored = chosen.student;
      const { schoolId, enrollmentDate, ...student } = chosen.student;
      const enrolled = new Date(Number(enrollmentDate) || NaN);
      this.student.reset({
        ...(student as StudentFields),
        // Without a school the list says so, where null would leave it blank.
        selectedSchoolName: (schoolId ?? '') as string,
        enrollmentDate: Number.isFinite(enrolled.getTime()) ? enrolled : null,
      });
      this.schools.ask();
    });
  }

  protected saveStudent(): void {
    if (this.student.invalid) return;
    this.flap.submit(
      this.client.editStudent(this.preparePayload()),
      () => {
        this.broker.edited();
        this.toasts.uiSuccess({ summary: 'Success', detail: 'Student updated successfully' });
      },
      (error) => {
        this.broker.edited();
        this.toasts.uiError({ summary: 'Alert', detail: reasonOf(error) });
      },
    );
  }

  private preparePayload(): Student {
    const student = this.student.getRawValue();
    return {
      studentId: String(this.stored!.studentId),
      studentName: student.studentName,
      studentRollNumber: String(student.studentRollNumber),
      admissionNumber: student.admissionNumber,
      studentClass: student.studentClass,
      studentAddress: student.studentAddress,
      schoolId: student.selectedSchoolName,
      hidCardId: student.hidCardId,
      enrollmentDate: String((student.enrollmentDate as Date).getTime()),
    };
  }
}
