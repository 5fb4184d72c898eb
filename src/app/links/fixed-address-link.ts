import { Injectable, inject } from '@angular/core';
import { Router } from '@angular/router';
import { pickBy } from 'es-toolkit';
import { DataStorageService } from '../../core/data/data-storage';
import type { BranchLinkData } from '../../core/records/channel';
import type { Customer } from '../../core/records/customer';
import type { FixedPointAddress } from '../../core/records/delivery';
import { SetCouponRuleId } from '../../core/store/app';
import { SetOrderComments } from '../../core/store/checkout';
import { injectState } from '../../core/store/state';
import { CouponCodes } from '../../customer/coupon-codes/coupon-codes';
import { AddressService } from '../../ordering/address/address-check';
import { addressOfPoint, withPointAddress } from '../../ordering/fixed-points/fixed-addresses';
import { injectDialogs } from '../../ui/dialogs';
import { fixedAddressInfoPopup } from '../popups';

/** Handles links to a meeting point, such as an office or a beach. */
@Injectable({ providedIn: 'root' })
export class FixedAddressLink {
  private readonly state = injectState();
  private readonly data = inject(DataStorageService);
  private readonly dialogs = injectDialogs();
  private readonly router = inject(Router);
  private readonly addressService = inject(AddressService);
  private readonly couponCodes = inject(CouponCodes);

  /** Resolves with false if the meeting point could not be shown or selected. */
  async offer({ fixed_address_id, group }: BranchLinkData): Promise<boolean> {
    if (!fixed_address_id || !group) return false;
    const response = await this.data.fetchFixedAddress({ fixed_address_id, group }).catch(() => null);
    const meetingPoint = response?.success && response.fixed_address;
    if (!meetingPoint || !meetingPoint.address?.address_id) return false;
    this.dialogs.close(fixedAddressInfoPopup.id);
    const answer = await this.dialogs.open(fixedAddressInfoPopup, { fixed_address: meetingPoint });
    if (answer === 'accepted' && this.state.user()) return this.deliverTo(meetingPoint);
    return answer !== null;
  }

  private async deliverTo(meetingPoint: FixedPointAddress) {
    const address = addressOfPoint({ ...meetingPoint, type: meetingPoint.type ?? this.listedType(meetingPoint) });
    const toSave = (customer: Customer) => ({ ...withPointAddress(address)(customer), ...nameIn(meetingPoint) });
    if (!(await this.addressService.selectNewAddress(address, toSave))) return false;
    const { order_comments, coupon_rule_id } = meetingPoint;
    if (order_comments) this.state.dispatch(new SetOrderComments(order_comments));
    if (coupon_rule_id) {
      // Keeps the code until the coupon exists, even if the page reloads.
      this.state.dispatch(new SetCouponRuleId(coupon_rule_id));
      this.couponCodes.checkLink({ coupon_rule_id });
    }
    if (this.router.url.includes('homepage')) void this.router.navigateByUrl('/catalog', { replaceUrl: true });
    return true;
  }

  /** Returns the `type` in the group's list of meeting points, because servers may omit it for a single point. */
  private listedType({ fixed_address_id }: FixedPointAddress) {
    const points = this.state.now(state => state.deliveryMethodAddress.fixedPointsAddresses);
    return points?.find(point => point.fixed_address_id === fixed_address_id)?.type;
  }
}

/** Returns the customer's name, if the server has sent one with the meeting point. */
const nameIn = ({ firstName, lastName }: FixedPointAddress) =>
  pickBy({ firstName, lastName }, name => !!name && name !== 'null');
