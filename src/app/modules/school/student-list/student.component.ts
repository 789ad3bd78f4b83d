/*
 * Shows students page by page in a table, and leads from there to the add and edit forms and to
 * the user view. An id handed over by another view is read once, while the fields are set up, and
 * decides what the first page request fetches. The constructor sends that request, adds the
 * toolbar button and begins the list anew when the broker tells of an added student. The same
 * broker carries the ids of a student to the edit form.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';

import type { PaginationRequest, StateHandOver, Student } from '../../../entity';
import { ApplicationLayoutService } from '../../../utils';
import { StateDataResolverService } from '../../../utils/view-state';
import { SchoolManagerService } from '../../backend/services';
import { ToolbarUtil } from '../../common/services/toolbar-util';
import type { Column } from '../../ui-components/data-table/column';
import { DataTableComponent } from '../../ui-components/data-table/data-table.component';
import { pagedList } from '../../ui-components/paged-list/paged-list';
import { PagedListComponent } from '../../ui-components/paged-list/paged-list.component';
import { emptyToDash } from '../../ui-components/pipes/empty-to-dash.pipe';
import { MessageBrokerService } from '../message-broker.service';

/** The students of the user's schools, or those of the one parent whom another view asks for. */
@Component({
  selector: 'student-list',
  imports: [DataTableComponent, PagedListComponent],
  templateUrl: './student.component.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class StudentComponent {
  private readonly client = inject(SchoolManagerService);
  private readonly layout = inject(ApplicationLayoutService);
  private readonly views = inject(StateDataResolverService);
  private readonly broker = inject(MessageBrokerService);
  /** The one parent counts for the first question; whatever is asked then is the whole list. */
  private readonly parentId = this.views.getCurrentId('data');
  /**
   * The request object of the first question, kept from then on to tell that question from later
   * ones.
   */
  private firstPage?: PaginationRequest;

  protected readonly columns: Column<Student>[] = [
    { header: 'Parent Name', text: (s) => s.parentName, press: (s) => this.goToUserManagment(s) },
    { header: 'Student Name', text: (s) => s.studentName },
    { header: 'Student RollNumber', text: (s) => s.studentRollNumber || '' },
    { header: 'Admission Number', text: (s) => s.admissionNumber || '' },
    { header: 'Student Class', text: (s) => s.studentClass || '' },
    { header: 'Parent Contact Number', text: (s) => s.parentContactNumber },
    { header: 'School Name', text: (s) => emptyToDash(s.schoolName) },
    { header: 'Parent Email', text: (s) => s.parentEmail },
    { header: 'Hid Card Id', text: (s) => s.hidCardId },
    {
      header: 'Options',
      align: 'end',
      edit: (student) => this.editStudent(student),
      idOf: (s) => s.studentId,
      nameOf: (s) => s.studentName,
    },
  ];
  /**
   * Must stand below `parentId` and `broker`: the last argument is worked out as soon as this
   * field is set, and would see undefined in both if they came later.
   */
  protected readonly students = pagedList<Student>(
    (page) => {
      this.firstPage ??= page;
      // Compares identity, not content. With parent 7, request object A, the first, fetches that
      // parent's students; a later object B fetches from the whole list, even if it holds the same
      // numbers as A.
      return this.parentId && page === this.firstPage
        ? this.client.fetchOneStudent(this.parentId)
        : this.client.fetchStudent(page);
    },
    this.parentId ? undefined : this.broker,
  );

  constructor() {
    this.students.getPage();
    inject(ToolbarUtil).addItem({
      label: 'Add',
      icon: 'fa-plus-circle',
      type: 'flap',
      link: 'AddStudentComponent',
    });
    this.broker.onAdded(() => this.students.beginAnew());
  }

  private editStudent({ userId, studentId }: Student): void {
    // The ids go to the broker before the flap opens, so that the form finds them when it starts.
    this.broker.setEditStudent({ userId: userId!, studentId: studentId! });
    this.layout.openFlap('EditStudentComponent');
  }

  private goToUserManagment({ userId }: Student): void {
    this.views.gotoState('users', { key: 'vk-user-list', data: userId } satisfies StateHandOver);
  }
}
