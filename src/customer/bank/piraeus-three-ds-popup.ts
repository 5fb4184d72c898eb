import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { FramedPageComponent } from '../../ui/framed-page';

/** Shows the bank's page for the confirmation of a card payment. */
@Component({
  selector: 'app-piraeus-three-ds-popup',
  imports: [FramedPageComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `<app-framed-page name="3-D Secure" [url]="piraeus_3ds_url()" />`,
})
export class PiraeusThreeDsPopupComponent {
  readonly piraeus_3ds_url = input.required<string>();
}
