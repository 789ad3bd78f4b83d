import type { Routes } from '@angular/router';

import {
  BeginPaymentComponent,
  HomeComponent,
  PaymentHistoryComponent,
  PaymentSuccessComponent,
} from './payment-pages';
import { SelectPlanComponent } from './select-plan/select-plan.component';

/** The pages under "payments". They open signed out too; nothing links to them. */
export const billingRoutes: Routes = [
  {
    path: '',
    component: HomeComponent,
    children: [
      { path: 'plan', component: SelectPlanComponent },
      { path: 'begin', pathMatch: 'full', redirectTo: 'plan' },
      { path: 'begin/:plan', component: BeginPaymentComponent },
      { path: 'result', component: PaymentSuccessComponent },
      { path: 'history', component: PaymentHistoryComponent },
      { path: '**', redirectTo: 'plan' },
    ],
  },
];
