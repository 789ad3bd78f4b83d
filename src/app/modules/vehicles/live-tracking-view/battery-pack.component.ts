/*
 * Shows the readings of one battery pack as two lists, worked out anew when the pack input
 * changes. The counts in the headings come from the pack itself and don't decide how many rows are
 * listed.
 */
import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';

import type { BatteryLastData, NumberText } from '../../../entity';

/** The cells and temperature sensors of a battery pack. */
@Component({
  selector: 'vk-battery-pack',
  template: `
    <div>
      <b>Battery Cells - {{ pack().betteryCellCount || 0 }}</b>
      <ul>
        @for (cell of cells(); track cell.name) {
          <li>{{ cell.name }}&nbsp;{{ cell.value }}v</li>
        }
      </ul>
    </div>
    <div>
      <b>Temperature Sensors - {{ pack().temperatureSensorCount || 0 }}</b>
      <ul>
        @for (sensor of sensors(); track sensor.name) {
          <li>{{ sensor.name }}&nbsp;{{ sensor.value }}{{ sensor.value === 'NC' ? '' : '℃' }}</li>
        }
      </ul>
    </div>
  `,
  styleUrl: './battery-pack.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class BatteryPackComponent {
  readonly pack = input.required<BatteryLastData>();

  protected readonly cells = computed(() => this.read('B', 16));
  /** The first two are left out while they aren't connected. */
  protected readonly sensors = computed(() =>
    this.read('T', 5).filter(({ value }, index) => value !== 'NC' || index > 1),
  );

  /**
   * Builds the field names from the letter and a number that starts at 1, so B with 16 reads B1 to
   * B16. A missing or empty reading becomes 0, so a cell keeps its row. With T1 and T3 both "NC",
   * T1 is dropped and T3 is shown without a unit.
   */
  private read(letter: 'B' | 'T', count: number): { name: string; value: NumberText }[] {
    const pack = this.pack() as Record<string, NumberText | undefined>;
    return Array.from({ length: count }, (_, index) => {
      const name = letter + (index + 1);
      return { name, value: pack[name] || 0 };
    });
  }
}
