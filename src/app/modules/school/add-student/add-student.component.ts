/*
 * Registers a parent as a user, with the child's details nested in the application data. The
 * constructor fills in the enrollment day and asks for the schools and groups on offer. On submit
 * the chosen company is fetched first; its arrival builds the payload from the form and sends it.
 * The request runs through the message broker and the flap, and success ends in a toast.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ReactiveFormsModule } from '@angular/forms';
import { switchMap } from 'rxjs';

import { EMAIL, type Form, FormBuilderService, NAME } from '../../../core/formbuilder';
import type { UserRegistration } from '../../../entity';
import { NotificationUtilService, serverNow } from '../../../utils';
import { SchoolManagerService, UserManagementService } from '../../backend/services';
import { companyChoice } from '../../common';
import {
  BusyButtonComponent,
  FieldComponent,
  LoadStateComponent,
  PhoneFieldComponent,
  RecordSelectComponent,
  flapForm,
  latest,
} from '../../ui-components';
import { MessageBrokerService } from '../message-broker.service';
import { EnrollmentComponent } from '../student-fields/enrollment.component';
import { SchoolSelectComponent } from '../student-fields/school-select.component';
import { STUDENT_ELEMENTS, type StudentFields } from '../student-fields/student-fields';
import { StudentTextComponent } from '../student-fields/student-text.component';

interface NewStudent extends StudentFields {
  parentName: string;
  parentContactNumber: string;
  parentEmail: string;
  groupId: string;
  companyId: string;
  companyName: string;
}

/**
 * The student's elements are spread in from the shared list, so a change there reaches this form
 * and the edit form alike.
 */
const STUDENT_FORM: Form<NewStudent> = {
  elements: [
    { key: 'parentName', active: true, required: true, regex: NAME },
    ...STUDENT_ELEMENTS,
    { key: 'parentContactNumber', active: true, required: true },
    { key: 'parentEmail', active: true, required: false, regex: EMAIL },
    { key: 'groupId', active: true, required: true },
    { key: 'companyId', active: true, required: true },
    { key: 'companyName', active: true, required: true },
  ],
};

/** Registers a parent together with a child. */
@Component({
  selector: 'vk-add-student',
  imports: [
    BusyButtonComponent,
    EnrollmentComponent,
    FieldComponent,
    LoadStateComponent,
    PhoneFieldComponent,
    RecordSelectComponent,
    ReactiveFormsModule,
    SchoolSelectComponent,
    StudentTextComponent,
  ],
  templateUrl: './add-student.component.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AddStudentComponent {
  private readonly client = inject(SchoolManagerService);
  private readonly users = inject(UserManagementService);
  private readonly broker = inject(MessageBrokerService);
  private readonly toasts = inject(NotificationUtilService);
  private readonly flap = flapForm();

  protected readonly student = inject(FormBuilderService).build(STUDENT_FORM);
  protected readonly schools = latest(() => this.client.fetchAllSchool());
  protected readonly groups = latest(() => this.users.fetchSubGroups());
  /**
   * Has to follow `student`, whose two controls it works on.
   */
  protected readonly company = companyChoice(
    this.student.controls.companyId,
    this.student.controls.companyName,
  );
  protected readonly isSubmitting = this.flap.isSubmitting;
  /**
   * Control values are not signals. This turns the form's events into one, so that a template
   * reading it is checked again after a change.
   */
  private readonly lastChange = toSignal(this.student.events);

  constructor() {
    // The day comes from the server's time, not from the clock of the device.
    this.student.controls.enrollmentDate.reset(new Date(serverNow()));
    this.schools.ask();
    this.groups.ask();
  }

  /** These two tell what to do from the start. */
  protected prompt(key: 'groupId' | 'companyId', text: string): Record<string, boolean> {
    // The result is dropped on purpose: the read alone ties the caller's view to the form's
    // events, and without it the prompt could stay after a choice was made.
    this.lastChange();
    // The text is the key and the flag tells whether it applies: with no group chosen the result
    // is { [text]: true }, afterwards { [text]: false }.
    return { [text]: !this.student.controls[key].value };
  }

  protected saveStudent(): void {
    // Also guards the cast of `enrollmentDate` further down: the field is required, so a valid
    // form holds a day.
    if (this.student.invalid) return;
    // The payload needs the company, so it is built inside `switchMap`. The form is therefore read
    // when the company arrives, not at the moment of the submit.
    const request = this.company
      .chosen()
      .pipe(switchMap((company) => this.client.saveStudent(this.preparePayload(company))));
    this.flap.submit(this.broker.adding(request), () =>
      this.toasts.uiSuccess({ summary: 'Success', detail: 'Student added successfully' }),
    );
  }

  private preparePayload(
    company: UserRegistration['applicationData']['company'],
  ): UserRegistration {
    // `getRawValue` includes disabled controls, which `value` would leave out. The rest object
    // still carries the company's id and name, which is why the student's fields are picked one by
    // one below.
    const { parentName, parentContactNumber, parentEmail, groupId, ...student } =
      this.student.getRawValue();
    // The contact number serves three times: as mobile number, as user name and in the student's
    // own data. `selectedSchoolName` holds an id and goes out as `schoolId`; the enrollment day
    // goes out in milliseconds.
    return {
      mobile: parentContactNumber,
      userName: parentContactNumber,
      groupId,
      applicationData: {
        company,
        profile: { firstName: parentName },
        tariff: '0',
        student: {
          studentName: student.studentName,
          studentRollNumber: student.studentRollNumber,
          admissionNumber: student.admissionNumber,
          studentClass: student.studentClass,
          studentAddress: student.studentAddress,
          schoolId: student.selectedSchoolName,
          parentContactNumber,
          parentEmail,
          hidCardId: student.hidCardId,
          enrollmentDate: (student.enrollmentDate as Date).getTime(),
        },
      },
      email: parentEmail,
    };
  }
}
