import { NgTemplateOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  type OnInit,
  booleanAttribute,
  computed,
  contentChild,
  effect,
  inject,
  input,
  signal,
} from '@angular/core';
import { type FormGroup, ReactiveFormsModule } from '@angular/forms';

import { type Latest, LoadStateComponent, firstAnswers } from '../../ui-components';
import { ReportDirective } from './report.directive';

/** The filter of a report with its fields inside, and under it the report or what to do for one. */
@Component({
  selector: 'vk-report-card',
  imports: [LoadStateComponent, NgTemplateOutlet, ReactiveFormsModule],
  templateUrl: './report-card.component.html',
  styleUrl: './report-card.component.scss',
  host: { class: 'vk-panel' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ReportCardComponent implements OnInit {
  readonly form = input.required<FormGroup>();
  /** Stands in the place of a report that nobody asked for yet. */
  readonly hint = input.required<string>();
  /** Choices without which there is nothing to fill in: the form shows once their request has ended. */
  readonly choices = input<readonly Latest<void, unknown>[]>([]);
  /** Shows the report without a submit. */
  readonly atOnce = input(false, { transform: booleanAttribute });
  /** While something else has its place. Then the page is scrolled to where it was. */
  readonly hidden = input<unknown>();

  protected readonly report = contentChild.required(ReportDirective);
  protected readonly waiting = computed(() =>
    this.choices().find(({ state }) => state() === 'loading'),
  );
  protected readonly isReady = firstAnswers(this.choices);
  /** The report on show. Each has an id of its own, so that it is made anew. */
  protected readonly shown = signal<{ id: number; filter: unknown }[]>([]);
  private count = 0;

  constructor() {
    const card: HTMLElement = inject(ElementRef).nativeElement;
    let scrolled = 0;
    effect(() => {
      const isHidden = !!this.hidden();
      if (isHidden === card.hidden) return;
      const page = card.closest('main');
      if (isHidden) scrolled = page?.scrollTop ?? 0;
      card.hidden = isHidden;
      if (!isHidden) page?.scrollTo(0, scrolled);
    });
  }

  ngOnInit(): void {
    if (this.atOnce()) this.showReport();
  }

  protected showReport(): void {
    const form = this.form();
    this.shown.set(form.valid ? [{ id: ++this.count, filter: form.getRawValue() }] : []);
  }
}
