import { TestBed } from '@angular/core/testing';

import { answer, provideRestTesting } from '../../../../testing';
import type { Student } from '../../../entity';
import { MessageBrokerService } from '../message-broker.service';
import { EditStudentComponent } from './edit-student.component';

it('asks for the school of a student who has none', async () => {
  TestBed.configureTestingModule({ providers: provideRestTesting() });
  const student = { studentName: 'Tara', schoolId: null } as unknown as Student;
  TestBed.inject(MessageBrokerService).setEditStudent({ student });
  const fixture = TestBed.createComponent(EditStudentComponent);
  answer({ code: 200, data: [{ schoolId: 1, schoolName: 'Lake School' }] });
  await fixture.whenStable();
  const schools = fixture.nativeElement.querySelector('select') as HTMLSelectElement;
  expect(schools.selectedOptions[0]?.text).toBe('Please Select School');
});
