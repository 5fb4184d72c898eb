import type { Category, CategoryAnimationImage } from './records/catalog';
import type { Contest, ContestGift } from './records/contest';
import type { Customer } from './records/customer';
import type { FixedPointAddress } from './records/delivery';
import type { GroupApp, HomeUpperSliderImage, InfoMessage } from './records/group';
import type { LoyaltyProductRule } from './records/loyalty';
import type { OptionChoice, Product, ProductImage } from './records/product';
import type { ArtistTable, Reservation, ReservationTable } from './records/reservation';
import type { Store } from './records/store';
import { settings } from './settings';

type Maybe<T> = T | null | undefined;

/** Where a file lies on the image host; nothing without a file. */
const imageUrl = (owner: Maybe<string>, folder: string, file: Maybe<string>) =>
  owner && file ? `${settings().rootDir}${owner}/${folder}/${file}` : undefined;

/** Wide logo of a group. The one made for the dark falls back to the usual one. */
export const headerLogo = (group: Maybe<GroupApp>, dark: boolean) =>
  imageUrl(group?.group, 'header', (dark && group?.headerLogoDark) || group?.headerLogo);

/** The logo that some groups keep for the bar over their catalog. */
export const catalogLogo = (group: Maybe<GroupApp>, dark: boolean) =>
  group?.olvaneMenuHeaderLogo &&
  imageUrl(group.group, 'header', (dark && group.olvaneMenuHeaderLogoDark) || group.olvaneMenuHeaderLogo);

/** The group's chosen logo as it was uploaded, or cut to 512 × 512 pixels. */
export function groupLogo(group: Maybe<GroupApp>, resizedTo?: 'webp' | 'png') {
  const file = group?.logosImages?.find(({ selected }) => selected)?.fileName;
  return imageUrl(group?.group, 'logos', resizedTo ? file?.replace('.png', `512x512.${resizedTo}`) : file);
}

export const appIcon = (group: Maybe<GroupApp>) => imageUrl(group?.group, 'appicon', group?.iconImage);

export const splashScreen = ({ group, splashScreenImage }: GroupApp) =>
  imageUrl(group, 'splashscreen', splashScreenImage);

/** A picture behind the home page. */
export const homePicture = (group: string, file: string) => `${settings().rootDir}${group}/home/${file}`;

export const offerPicture = (group: Maybe<GroupApp>, { fileName }: HomeUpperSliderImage) =>
  imageUrl(group?.group, 'homeUpperSliderImages', fileName);

/** The group's own picture for a way to order. */
export const orderButtonPicture = (group: Maybe<GroupApp>, button: keyof GroupApp & `qv_custom_${string}`) =>
  imageUrl(group?.group, 'quenvoButtonsImages', group?.[button]);

export const storePicture = ({ store_id, select_store_quenvo_image }: Store) =>
  imageUrl(store_id, 'storeChangeCatalogButtonsIcons', select_store_quenvo_image);

export const storeIcon = ({ store_id, store_change_catalog_buttons_icon }: Store) =>
  imageUrl(store_id, 'storeChangeCatalogButtonsIcons', store_change_catalog_buttons_icon);

/** On the home page of groups that take bookings. */
export const storeHomePicture = ({ store_id, reservation_assets }: Store) =>
  imageUrl(
    store_id,
    'reservation_assets/reservationHomeImages',
    reservation_assets?.reservationHomeImages?.[0]?.fileName,
  );

/** Stands beside the category's products, at one of the places that it has a picture for. */
export const categoryPicture = (
  store: Maybe<Store>,
  category: Maybe<Category>,
  position: CategoryAnimationImage['position'],
) =>
  imageUrl(
    store?.store_id,
    'categories/catalogCategoryAnimationImages',
    category?.catalogCategoryAnimationImages?.find(image => image.position === position)?.fileName,
  );

/** Lies behind the whole catalog. */
export const catalogBackground = ({ store_id }: Store, owner: 'category' | 'store', file: Maybe<string>) =>
  imageUrl(store_id, owner === 'category' ? 'categories/catalogBackgroundImg' : 'design_settings/catalogbgImg', file);

/** Nothing for a product without a picture, or for a group that shows none. */
export function productPicture(
  image: Maybe<ProductImage>,
  ratio: '4x3' | '16x9',
  { webp, group }: { webp: boolean; group?: GroupApp | null },
) {
  const picture = image?.true?.[ratio];
  if (!picture?.path || group?.disableCatalogPhoto) return undefined;
  return `${settings().rootDir}${picture.path}${webp ? '.webp' : picture.type || '.jpg'}`;
}

/** In lists; the details of a product have more room. */
export const isSquareInLists = ({ squareImageDesign, noSquareImageDesignOnCatalog }: Product): boolean =>
  !!squareImageDesign && !noSquareImageDesignOnCatalog;

/** Choices have their pictures in one format only. */
export function choicePicture({ image }: OptionChoice) {
  const path = image?.true?.['4x3']?.path;
  return path && `${settings().rootDir}${path}.webp`;
}

/** Of a reward, or of a rule that gives coupons. */
export const promoPicture = (group: Maybe<GroupApp>, folder: 'rewards' | 'coupon-rule-images', file: Maybe<string>) =>
  group && file ? `${settings().loyaltyImagesUrl}/${group.group}/${folder}/${file}` : undefined;

/** Of a staff member; a figure for those without one. */
export const staffPicture = (store_id: Maybe<string>, { img }: ArtistTable) =>
  store_id && img ? `${settings().storeImagesUrl}/${store_id}/adminImages/${img}` : settings().defaultAvatarUrl;

/** The service that was booked. */
export const bookedPicture = ({ store_id, product_image }: Reservation) =>
  imageUrl(store_id, 'products/16x9', product_image);

/** Of a stamp card. */
export const campaignPicture = (group: Maybe<GroupApp>, { image }: LoyaltyProductRule) =>
  group && image ? `${settings().loyaltyImagesUrl}/${group.group}/${image}` : undefined;

/** What the till scans. */
export const memberCardPicture = (group: Maybe<GroupApp>, { customer_id }: Customer) =>
  group ? `${settings().memberCardImagesUrl}/${group.group}/${customer_id}.png` : undefined;

/** Of what a raffle gives away; one without a picture shows the group's own for all gifts. */
export const giftPicture = (group: Maybe<GroupApp>, { contest_id }: Contest, { image }: ContestGift) =>
  group
    ? `${settings().loyaltyImagesUrl}/${group.group}/contests/${image ? `${contest_id}/${image}` : 'default-gift.jpg'}`
    : undefined;

/** The picture that customers gave themselves, once it is fit to be shown. */
export const profilePicture = (
  group: Maybe<GroupApp>,
  { customer_id, profile_image: image }: Pick<Customer, 'customer_id' | 'profile_image'>,
) =>
  group && image?.optimized
    ? `${settings().profileImagesUrl}/${group.group}/${customer_id}/${image.filename}`
    : undefined;

/** Of a notice of the group or of a store. */
export const messagePicture = (group: Maybe<GroupApp>, { image }: InfoMessage) =>
  group && image ? `${settings().infoMessageImagesUrl}/${group.group}/info_messages/${image}` : undefined;

/** Of a place to which couriers go besides the customers' own addresses. */
export const fixedPointPicture = (group: Maybe<GroupApp>, { fixed_address_id, image }: FixedPointAddress) =>
  group && image ? `${settings().fixedAddressImagesUrl}/${group.group}/${fixed_address_id}/images/${image}` : undefined;

/** The sign of a bank, or of a kind of card that it takes. */
export const bankIcon = (file: string) => `${settings().staticDataBaseUrl}/bankicons/${file}`;

/** The sign of the cards that hold meal vouchers. */
export const mealVoucherIcon = () => bankIcon('ticketRestaurantCard.png');

/** Leads a phone to the group's app. */
export const appCode = (group: Maybe<GroupApp>) => `${settings().staticDataBaseUrl}/${group?.group}/qr/qr.png`;

/** Of a table that can be reserved. */
export const tablePicture = ({ store_id, image }: ReservationTable) =>
  store_id && image ? `${settings().storeImagesUrl}/${store_id}/${image}` : undefined;
