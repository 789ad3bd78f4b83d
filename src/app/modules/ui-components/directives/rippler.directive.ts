/*
 * Draws a short-lived circle where its host is pressed. Every press adds a `div` that is removed
 * when its animation finishes, so quick presses can overlap without sharing state. The host's
 * hidden overflow cuts the wave off at the edges.
 */
import { Directive, ElementRef, inject } from '@angular/core';

const DURATION_MS = 400;

/** A wave that starts where a button is pressed. */
@Directive({
  selector: '[vkRippler]',
  host: {
    '[style.position]': '"relative"',
    '[style.overflow]': '"hidden"',
    '(pointerdown)': 'ripple($event)',
  },
})
export class RipplerDirective {
  private readonly button: HTMLElement = inject(ElementRef).nativeElement;

  protected ripple({ clientX, clientY }: PointerEvent): void {
    if (matchMedia('(prefers-reduced-motion: reduce)').matches) return;
    const { left, top } = this.button.getBoundingClientRect();
    const wave = document.createElement('div');
    // Taking off 8px, half the width, centres the circle on the pointer: a press 30px from the
    // left edge gives `left: 22px`. At `scale(8)` it is 128px across.
    wave.style.cssText = `
      position: absolute; left: ${clientX - left - 8}px; top: ${clientY - top - 8}px;
      width: 16px; height: 16px; border-radius: 50%; background: currentColor; pointer-events: none`;
    this.button.append(wave);
    const frames = { transform: ['scale(0)', 'scale(8)'], opacity: [0.3, 0] };
    wave.animate(frames, DURATION_MS).onfinish = () => wave.remove();
  }
}
