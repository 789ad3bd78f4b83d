/*
 * Routes that put three identity pages inside one common frame, each behind the same guard.
 */
import type { Route, Routes } from '@angular/router';

import { LoginGuard } from '../../utils';
import { SendOTPOnEmailComponent } from '../send-otp-on-email/send-otp-on-email.component';
import { VerifyEmailComponent } from '../verify-email/verify-email.component';
import { VerifyMobileComponent } from '../verify-mobile/verify-mobile.component';
import { IamComponent } from './iam.component';

/**
 * Listed without a guard, since the map below adds it to each entry, new ones included.
 */
const pages: Route[] = [
  { path: 'otp/email', component: SendOTPOnEmailComponent },
  { path: 'verify/email/:token', component: VerifyEmailComponent },
  { path: 'verify/mobile', component: VerifyMobileComponent },
];

/**
 * An empty path is a prefix of every address, so without the full match the redirect would swallow
 * the pages after it.
 */
export const identityRoutes: Routes = [
  {
    path: '',
    component: IamComponent,
    children: [
      // An address that was cut.
      { path: '', pathMatch: 'full', redirectTo: '/app/vehicles' },
      ...pages.map((page) => ({ ...page, canActivate: [LoginGuard] })),
    ],
  },
];
