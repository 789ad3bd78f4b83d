import { Directive, TemplateRef, inject, input } from '@angular/core';
import type { FormGroup } from '@angular/forms';

/**
 * What a report card shows under its form, made anew for every valid submit:
 *
 *     <vk-stops-report-list *vkReport="let filter of form" [filter]="filter" />
 */
@Directive({ selector: '[vkReport]' })
export class ReportDirective<Form extends FormGroup> {
  readonly vkReportOf = input.required<Form>();
  readonly template = inject<TemplateRef<ReportContext<Form>>>(TemplateRef);

  static ngTemplateContextGuard<Form extends FormGroup>(
    _directive: ReportDirective<Form>,
    _context: unknown,
  ): _context is ReportContext<Form> {
    return true;
  }
}

interface ReportContext<Form extends FormGroup> {
  $implicit: ReturnType<Form['getRawValue']>;
}
