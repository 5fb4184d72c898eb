import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import encodeQR from 'qr';

/** QR code with a light border, which scanners need in dark mode. */
@Component({
  selector: 'app-scan-code',
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `<img [src]="picture()" [width]="size()" [height]="size()" alt="" />`,
  styles: `
    :host {
      overflow: hidden;
      border-radius: var(--corner);
      line-height: 0;
    }
  `,
})
export class ScanCodeComponent {
  readonly code = input.required<string>();
  /** Width and height in pixels. */
  readonly size = input.required<number>();

  protected readonly picture = computed(() => encodeQR(this.code(), 'data-url', { ecc: 'high', border: 1, scale: 8 }));
}
