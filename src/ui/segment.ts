import { ChangeDetectionStrategy, Component, computed, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { StripComponent } from './strip';

export interface SegmentOption<V> {
  value: V;
  /** Translation key or plain text. */
  label?: string;
  /** URL of a small image above the label. */
  picture?: string;
}

/** Row of buttons, one of which is selected. The parent component owns the value and may ignore a choice. */
@Component({
  selector: 'app-segment',
  imports: [StripComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-strip [current]="currentIndex()">
      @for (option of options(); track option.value) {
        <button
          type="button"
          [attr.aria-pressed]="option.value === value()"
          (click)="option.value !== value() && choose.emit(option.value)"
        >
          @if (option.picture) {
            <img [src]="option.picture" alt="" width="22" height="22" />
          }
          <span>{{ option.label | translate }}</span>
        </button>
      }
    </app-strip>
  `,
  styles: `
    :host {
      --strip-edge: 3px;
      --strip-gap: 2px;
      display: flow-root;
      min-width: 0;
      border-radius: var(--corner);
      background: var(--soft);
    }

    button {
      display: grid;
      flex: 1 0 auto;
      place-content: center;
      justify-items: center;
      min-width: 56px;
      min-height: 44px;
      margin-block: 3px;
      padding: 2px 6px;
      border: 0;
      border-radius: calc(var(--corner) - 2px);
      background: none;
      color: var(--text);
      font-size: var(--type-xs);
      font-weight: 600;
      line-height: 1.2;
      white-space: nowrap;
      cursor: pointer;
      transition: background var(--quick);
    }

    span {
      max-width: min(60vw, 220px);
      overflow: hidden;
      text-overflow: ellipsis;
    }

    [aria-pressed='true'] {
      background: var(--accent);
      color: var(--accent-contrast);
    }
  `,
})
export class SegmentComponent<V extends string> {
  readonly options = input.required<readonly SegmentOption<V>[]>();
  readonly value = input.required<V | null | undefined>();
  readonly choose = output<V>();

  protected readonly currentIndex = computed(() => this.options().findIndex(({ value }) => value === this.value()));
}
