import { ChangeDetectionStrategy, Component, DestroyRef, OnInit, computed, inject, input, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { delay, tap, timer } from 'rxjs';
import { LocalStorage } from '../../core/data/local-storage';
import { messagePicture } from '../../core/pictures';
import type { InfoMessage } from '../../core/records/group';
import { injectState } from '../../core/store/state';
import { openExternalUrl } from '../../platform/browser';
import { IconComponent } from '../../ui/icon';
import { PictureComponent } from '../../ui/picture';
import { injectGroupText } from '../../ui/texts/group-text';
import { MarkupPipe } from '../../ui/texts/markup';
import { messagePageUrl } from './message-page';

/**
 * Card of a message. Customers can close it, and some messages disappear after a few seconds. Its background can be set
 * with Ionic's colour classes (`ion-color-…`).
 */
@Component({
  selector: 'app-info-message',
  imports: [IconComponent, MarkupPipe, PictureComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { '[hidden]': 'isHidden()', '[class.leaving]': 'isFading()' },
  template: `
    @if (image(); as src) {
      <app-picture [src]="src" ratio="1" />
    }
    @if (message().alert_link || pageUrl()) {
      <button
        type="button"
        class="title"
        [innerHTML]="groupText(message().title) | markup"
        (click)="openTarget()"
      ></button>
    } @else {
      <b class="title" [innerHTML]="groupText(message().title) | markup"></b>
    }
    <button type="button" class="icon-button" [attr.aria-label]="'ui.close' | translate" (click)="close()">
      <app-icon src="assets/icons/close.svg" />
    </button>
    @if (dismissSeconds(); as seconds) {
      <i [style.animation-duration.s]="seconds"></i>
    }
  `,
  styleUrl: './info-message-card.scss',
})
export class InfoMessageCardComponent implements OnInit {
  readonly message = input.required<InfoMessage>();

  protected readonly groupText = injectGroupText();
  private readonly localStorage = inject(LocalStorage);
  private readonly state = injectState();
  private readonly router = inject(Router);
  private readonly destroyRef = inject(DestroyRef);

  protected readonly image = computed(() => messagePicture(this.state.group(), this.message()));
  protected readonly pageUrl = computed(() =>
    messagePageUrl(this.message(), this.state.group(), this.state.currentStore()),
  );
  protected readonly dismissSeconds = computed(
    () => this.message().auto_dismiss && Number(this.message().auto_dismiss_seconds),
  );
  protected readonly isFading = signal(false);
  protected readonly isHidden = signal(false);

  ngOnInit() {
    const seconds = this.dismissSeconds();
    if (!seconds) return;
    const fading = timer(seconds * 1000).pipe(
      tap(() => this.isFading.set(true)),
      delay(2000),
    );
    fading.pipe(takeUntilDestroyed(this.destroyRef)).subscribe(() => this.isHidden.set(true));
  }

  protected openTarget() {
    const { alert_link } = this.message();
    const pageUrl = this.pageUrl();
    if (alert_link) openExternalUrl(alert_link);
    else if (pageUrl) void this.router.navigateByUrl(pageUrl, { replaceUrl: true });
  }

  /** Closes the message on all pages, by saving its `id` on the device. */
  protected close() {
    const { id } = this.message();
    const otherClosed = this.localStorage.read('infoMessagesClosingArray')?.filter(closed => closed.id !== id) ?? [];
    this.localStorage.write('infoMessagesClosingArray', [
      ...otherClosed,
      { id, closing_timestamp: String(Date.now()) },
    ]);
    this.isHidden.set(true);
  }
}
