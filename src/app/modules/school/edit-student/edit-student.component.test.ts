/*
 * Checks that the edit form of a student without a school shows the prompt of the school list
 * instead of one of the schools.
 */
import { TestBed } from '@angular/core/testing';

import { answer, provideRestTesting } from '../../../../testing';
import { MessageBrokerService } from '../message-broker.service';
import { EditStudentComponent } from './edit-student.component';

it('asks for the school of a student who has none', async () => {
  TestBed.configureTestingModule({ providers: provideRestTesting() });
  TestBed.inject(MessageBrokerService).setEditStudent({ userId: 3, studentId: 8 });
  const fixture = TestBed.createComponent(EditStudentComponent);
  // The broker was given the number 8 and the record holds the text '8': they must still match.
  // The brother comes first and has a school, so picking the wrong child would show.
  const [brother, tara] = [
    { studentId: 7, schoolId: 1 },
    { studentId: '8', schoolId: null },
  ];
  answer({ code: 200, data: { records: [brother, tara] } }, 'student/3');
  answer({ code: 200, data: [{ schoolId: 1, schoolName: 'Lake School' }] });
  await fixture.whenStable();
  const schools = fixture.nativeElement.querySelector('select') as HTMLSelectElement;
  expect(schools.selectedOptions[0]?.text).toBe('Please Select School');
});
