/*
 * Draws a searchable, paged list for both contacts and groups. Rows flow from the loaded value
 * through found, which filters them, to pages, which cuts them up, and then to shown, which the
 * template loops over. The search text and the page number live in the broker service rather than
 * here, so they outlast this component. Adding, editing and removing are merely reported to the
 * parent.
 */
import { NgTemplateOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  TemplateRef,
  computed,
  contentChild,
  inject,
  input,
  output,
} from '@angular/core';

import type { Id } from '../../entity';
import {
  type Latest,
  LoadStateComponent,
  OldNoticeComponent,
  PagerComponent,
  gradually,
  inPages,
} from '../ui-components';
import { ContactMessageBrokerService } from './contact-message-broker.service';

/** The entries of the phonebook with a search box. What stands in the element draws one of them. */
@Component({
  selector: 'vk-entry-list',
  imports: [LoadStateComponent, NgTemplateOutlet, OldNoticeComponent, PagerComponent],
  template: `
    <div class="text-end">
      <button type="button" class="btn btn-link btn-sm" (click)="added.emit()">
        <i class="fa fa-plus-circle" aria-hidden="true"></i> Add {{ kind() }}
      </button>
    </div>
    @if (of().isUnanswered()) {
      <vk-load-state failed="The list could not be loaded." [of]="of()" />
    } @else {
      <vk-old-notice [of]="of()" />
      <input
        #box
        type="search"
        class="form-control"
        placeholder="search"
        aria-label="search"
        [value]="filterInput()()"
        (input)="search(box.value)"
      />
      <ul #list>
        @for (entry of shown(); track idOf()(entry)) {
          <li [attr.data-record]="idOf()(entry)">
            <div translate="no" class="text">
              <ng-container
                [ngTemplateOutlet]="entryTemplate()"
                [ngTemplateOutletContext]="{ $implicit: entry }"
              />
            </div>
            <button
              type="button"
              class="btn btn-sm btn-light"
              attr.aria-label="Edit {{ nameOf()(entry) }}"
              (click)="edited.emit(entry)"
            >
              <i class="fa fa-pencil" aria-hidden="true"></i>
            </button>
            <button
              type="button"
              class="btn btn-sm btn-light"
              attr.aria-label="Remove {{ nameOf()(entry) }}"
              (click)="removed.emit(entry)"
            >
              <i class="fa fa-trash" aria-hidden="true"></i>
            </button>
          </li>
        }
      </ul>
      <vk-pager class="mt-2" [of]="pages" [list]="list" />
    }
  `,
  styles: `
    ul {
      margin: 0.75rem 0 0;
      padding: 0;
      list-style: none;
    }

    li {
      display: flex;
      gap: 0.375rem;
      align-items: center;
      padding: 0.625rem 0;
      border-bottom: 1px solid var(--vk-line);
    }

    .text {
      flex: 1;
      min-width: 0;
      overflow-wrap: anywhere;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EntryListComponent<Entry> {
  /**
   * Provided in root, so contacts and groups share one instance. The keys built from kind keep
   * their search texts and pages apart.
   */
  private readonly messages = inject(ContactMessageBrokerService);

  readonly of = input.required<Latest<void, Entry[]>>();
  /** "Contact" or "Group". */
  readonly kind = input.required<string>();
  /**
   * Tells rows apart while the list is redrawn, so two entries must not share an id.
   */
  readonly idOf = input.required<(entry: Entry) => Id | undefined>();
  readonly nameOf = input.required<(entry: Entry) => string>();
  /** Where the typed text is looked for. */
  readonly searched = input.required<(entry: Entry) => (string | undefined)[]>();
  readonly added = output<void>();
  readonly edited = output<Entry>();
  readonly removed = output<Entry>();

  /**
   * The parent has to put an ng-template inside the element; reading this without one throws an
   * error.
   */
  protected readonly entryTemplate = contentChild.required(TemplateRef);
  /** Still there when the user comes back from editing an entry. */
  protected readonly filterInput = computed(() => this.messages.place('', this.kind()));
  /**
   * Compares in lower case and looks for the text anywhere: "+1-202" finds "+1-2025550123" but not
   * "9810012345". An empty search matches every text, so it keeps each entry that offers at least
   * one. Before a value has arrived the result is an empty list.
   */
  protected readonly found = computed(() => {
    const wanted = this.filterInput()().toLowerCase();
    // A phone number may come as a number.
    return (this.of().value() ?? []).filter((entry) =>
      this.searched()(entry).some((text) => `${text ?? ''}`.toLowerCase().includes(wanted)),
    );
  });
  /**
   * The key has " page" added, as in "Contact page", because the plain kind already holds the
   * search text and the two must not overwrite each other.
   */
  protected readonly pages = inPages(this.found, 100, () =>
    this.messages.place(1, `${this.kind()} page`),
  );
  protected readonly shown = gradually(this.pages.rows);

  /**
   * Goes back to the first page, since a narrower search may leave fewer pages than the one the
   * user was on.
   */
  protected search(text: string): void {
    this.filterInput().set(text);
    this.pages.getPage(1);
  }
}
