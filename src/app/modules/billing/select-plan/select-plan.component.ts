import { ChangeDetectionStrategy, Component } from '@angular/core';
import { RouterLink } from '@angular/router';

import { environment } from '../../../../environments/environment';

interface BillingPlan {
  name: string;
  key: string;
  /** Whole rupees a quarter. */
  price: string;
}

/** The plans to choose from. The payment itself is not made here. */
@Component({
  selector: 'vk-select-plan',
  imports: [RouterLink],
  templateUrl: './select-plan.component.html',
  styleUrl: './select-plan.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SelectPlanComponent {
  protected readonly plans: BillingPlan[] = [
    { name: 'Like It !', key: environment.planKey, price: '599' },
    { name: 'Love It !', key: environment.planKey, price: '899' },
    { name: 'Have It !', key: environment.planKey, price: '1199' },
  ];
}
