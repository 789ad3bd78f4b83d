/*
 * Holds the frame of the payment pages and the three pages that open inside it. The frame draws
 * only a container with a router outlet, where the router puts the child page whose path matches.
 * The other three have fixed markup, take no inputs and keep no state.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { RouterOutlet } from '@angular/router';

/** The frame of the payment pages. */
@Component({
  selector: 'vk-home',
  imports: [RouterOutlet],
  template: '<main class="container py-5"><router-outlet /></main>',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class HomeComponent {}

@Component({
  selector: 'vk-begin-payment',
  template: '<h1>Begin Payment</h1>',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class BeginPaymentComponent {}

@Component({
  selector: 'vk-payment-success',
  template: '<p>payment-success works!</p>',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PaymentSuccessComponent {}

@Component({
  selector: 'vk-payment-history',
  template: '<p>payment-history works!</p>',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PaymentHistoryComponent {}
