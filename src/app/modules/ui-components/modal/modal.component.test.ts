/*
 * Shows a dialog through a small host and sends it the events a browser would, to pin down who may
 * close it. The host's handler is a spy that leaves `isOpen` alone, so a request to close changes
 * nothing until the test itself sets the signal.
 */
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';

import { ModalComponent } from './modal.component';

@Component({
  imports: [ModalComponent],
  template: `
    @if (isOpen()) {
      <vk-modal size="lg" (closed)="asked()">
        <h2 vk-modal-header>Password Policy</h2>
        <p vk-modal-body>Eight characters.</p>
        <p>Belongs to no section.</p>
      </vk-modal>
    }
  `,
})
class HostComponent {
  readonly isOpen = signal(true);
  readonly asked = vi.fn();
}

it('stays open until its host removes it, then gives the focus back', async () => {
  const opener = document.body.appendChild(document.createElement('button'));
  opener.focus();
  const fixture = TestBed.createComponent(HostComponent);
  await fixture.whenStable();
  const dialog: HTMLDialogElement = fixture.nativeElement.querySelector('dialog');
  expect(dialog.textContent).toBe('Password PolicyEight characters.');
  expect(dialog.querySelector('.modal-dialog')!.classList).toContain('modal-lg');

  dialog.querySelector<HTMLElement>('.modal-backdrop')!.click();
  // Without `cancelable`, `defaultPrevented` would stay false whatever the dialog did.
  const escape = new Event('cancel', { cancelable: true });
  dialog.dispatchEvent(escape);
  expect(escape.defaultPrevented).toBe(true);
  // A file chooser inside was called off.
  dialog.querySelector('p')!.dispatchEvent(new Event('cancel', { bubbles: true }));
  // The backdrop and the dialog's own cancel make two; the one that bubbled up from the paragraph
  // must not count.
  expect(fixture.componentInstance.asked).toHaveBeenCalledTimes(2);
  dialog.open = false;
  dialog.dispatchEvent(new Event('close'));
  expect(dialog.open).toBe(true);

  // Were the opener still focused, the last check would pass without the focus being given back.
  opener.blur();
  fixture.componentInstance.isOpen.set(false);
  await fixture.whenStable();
  expect(document.activeElement).toBe(opener);
  opener.remove();
});
