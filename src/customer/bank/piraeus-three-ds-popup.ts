import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { FramedPageComponent } from '../../ui/framed-page';

/** The bank's own page, on which the customer confirms a card payment. */
@Component({
  selector: 'app-piraeus-three-ds-popup',
  imports: [FramedPageComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `<app-framed-page name="3-D Secure" [address]="piraeus_3ds_url()" />`,
})
export class PiraeusThreeDsPopupComponent {
  readonly piraeus_3ds_url = input.required<string>();
}
