import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  computed,
  input,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import type { LoyaltyProduct, LoyaltyProductRule } from '../../core/records/loyalty';
import { injectState } from '../../core/store/state';
import { AnimationComponent } from '../../ui/animation';
import { IconComponent } from '../../ui/icon';
import { textFor } from '../../ui/texts/text-for';
import { StoreDatePipe } from '../store-date';

interface StampLayout {
  /** Sizes in pixels; `animationWidth` is a maximum. */
  stampWidth: number;
  animationWidth: number;
  speed: number;
}

const layoutsByProductType: Record<
  string,
  { animation: string; incomplete: StampLayout; complete: StampLayout } | undefined
> = {
  coffee: {
    animation: 'coffee-date',
    incomplete: { stampWidth: 40, animationWidth: 80, speed: 1.2 },
    complete: { stampWidth: 30, animationWidth: 100, speed: 2 },
  },
  burger: {
    animation: 'burger',
    incomplete: { stampWidth: 58, animationWidth: 100, speed: 0.7 },
    complete: { stampWidth: 50, animationWidth: 100, speed: 1.2 },
  },
};

/** Methods of the popover API, which Safari supports since version 17. */
interface Popover {
  showPopover?(): void;
  hidePopover?(): void;
}

/** Stamp card: a full one can be exchanged for a gift. Tapping a stamp shows when it was bought and when it expires. */
@Component({
  selector: 'app-stamp-card',
  imports: [AnimationComponent, IconComponent, IonButton, StoreDatePipe, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <header>
      <h3>{{ textFor(rule().title, language(), 'el') }}</h3>
      <ion-button fill="clear" size="small" (click)="infoPressed.emit()">
        {{ 'loyaltySystem.informations' | translate }}
      </ion-button>
    </header>
    @if (layout(); as layout) {
      @let icon = 'assets/icons/' + rule().product_type;
      <div
        class="stamps"
        role="group"
        [class.full]="isFull()"
        [attr.aria-label]="stamps().length + ' / ' + rule().target_quantity"
        [style.--stamp.px]="layout.stampWidth"
      >
        @for (stamp of stamps(); track stamp.timestamp) {
          <button type="button" [attr.aria-label]="$index + 1" (click)="showStampDates(stamp, $event)">
            <app-icon [src]="icon + '-filled.svg'" />
          </button>
        }
        @for (_ of missingStamps(); track $index) {
          <app-icon class="missing" [src]="icon + '.svg'" />
        }
        @if (!isFull()) {
          <app-icon class="plus" src="assets/icons/plus.svg" />
          <app-animation [name]="layout.animation" [width]="layout.animationWidth" [speed]="layout.speed" />
        }
      </div>
      @if (isFull()) {
        <app-animation [name]="layout.animation" [width]="layout.animationWidth" [speed]="layout.speed" />
        <ion-button class="gift" color="danger" size="small" (click)="giftPressed.emit()">
          {{ 'loyaltySystem.gift-available' | translate }}
        </ion-button>
      }
    }
    <p #popover popover>
      @if (shownStamp(); as stamp) {
        {{ 'loyaltySystem.bought' | translate }}: {{ stamp.timestamp | storeDate: 'dd/MM, HH:mm' }}
        @if (stamp.expiration_date; as end) {
          <br />
          {{ 'points.history.expiration' | translate }}: {{ end | storeDate: 'dd/MM, HH:mm' }}
        }
      }
    </p>
  `,
  styleUrl: './stamp-card.scss',
})
export class StampCardComponent {
  readonly rule = input.required<LoyaltyProductRule>();
  readonly stamps = input.required<LoyaltyProduct[]>();

  readonly infoPressed = output();
  readonly giftPressed = output();

  protected readonly language = injectState().language;
  protected readonly textFor = textFor;
  protected readonly isFull = computed(() => this.stamps().length === Number(this.rule().target_quantity));
  protected readonly missingStamps = computed(() =>
    Array.from({ length: Number(this.rule().target_quantity ?? 0) - this.stamps().length }),
  );
  /** Undefined for product types without stamp icons. */
  protected readonly layout = computed(() => {
    const layouts = layoutsByProductType[this.rule().product_type ?? ''];
    return layouts && { animation: layouts.animation, ...(this.isFull() ? layouts.complete : layouts.incomplete) };
  });

  protected readonly shownStamp = signal<LoyaltyProduct | undefined>(undefined);
  private readonly popover = viewChild.required<ElementRef<HTMLElement & Popover>>('popover');

  protected showStampDates(stamp: LoyaltyProduct, { currentTarget }: Event) {
    this.shownStamp.set(stamp);
    const { left, width, top } = (currentTarget as Element).getBoundingClientRect();
    const popover = this.popover().nativeElement;
    popover.style.setProperty('--left', `${left + width / 2}px`);
    popover.style.setProperty('--top', `${top}px`);
    popover.showPopover?.();
    // Scrolling closes the popover, because it wouldn't move with the stamp. Without `shownStamp`, the element is
    // empty, and browsers that don't support popovers hide it.
    const hide = () => {
      popover.hidePopover?.();
      this.shownStamp.set(undefined);
    };
    for (const event of ['scroll', 'pointerdown'])
      document.addEventListener(event, hide, { capture: true, once: true });
  }
}
