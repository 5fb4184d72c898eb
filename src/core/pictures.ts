import type { Category, CategoryAnimationImage } from './records/catalog';
import type { Contest, ContestGift } from './records/contest';
import type { Customer } from './records/customer';
import type { FixedPointAddress } from './records/delivery';
import type { GroupApp, HomeUpperSliderImage, InfoMessage } from './records/group';
import type { LoyaltyProductRule } from './records/loyalty';
import type { OptionChoice, Product, ProductImage } from './records/product';
import type { ArtistTable, Reservation, ReservationTable } from './records/reservation';
import type { Store } from './records/store';
import { type Settings, settings } from './settings';

type Maybe<T> = T | null | undefined;

/** Returns the URL of a file on the image host, or `undefined` if there is no file. */
const imageUrl = (owner: Maybe<string>, folder: string, file: Maybe<string>) =>
  owner && file ? `${settings().rootDir}${owner}/${folder}/${file}` : undefined;

/**
 * Returns the URL of a picture on the host in a setting such as `loyaltyImagesUrl`, or `undefined` if the setting or a
 * part of the path is missing.
 */
const hostedPicture = (host: keyof Settings & `${string}ImagesUrl`, ...path: Maybe<string>[]) =>
  settings()[host] && path.every(Boolean) ? [settings()[host], ...path].join('/') : undefined;

/** Returns the wide logo of a group. In dark mode, returns the normal logo if the group has no dark one. */
export const headerLogo = (group: Maybe<GroupApp>, dark: boolean) =>
  imageUrl(group?.group, 'header', (dark && group?.headerLogoDark) || group?.headerLogo);

/** Returns the logo for the bar above the catalog. Only some groups have this logo. */
export const catalogLogo = (group: Maybe<GroupApp>, dark: boolean) =>
  group?.olvaneMenuHeaderLogo &&
  imageUrl(group.group, 'header', (dark && group.olvaneMenuHeaderLogoDark) || group.olvaneMenuHeaderLogo);

/** Returns the selected logo of a group as it was uploaded, or in 512 × 512 pixels. */
export function groupLogo(group: Maybe<GroupApp>, resizedTo?: 'webp' | 'png') {
  const file = group?.logosImages?.find(({ selected }) => selected)?.fileName;
  return imageUrl(group?.group, 'logos', resizedTo ? file?.replace('.png', `512x512.${resizedTo}`) : file);
}

export const appIcon = (group: Maybe<GroupApp>) => imageUrl(group?.group, 'appicon', group?.iconImage);

export const splashScreen = ({ group, splashScreenImage }: GroupApp) =>
  imageUrl(group, 'splashscreen', splashScreenImage);

/** Returns a background picture of the home page. */
export const homePicture = (group: string, file: string) => `${settings().rootDir}${group}/home/${file}`;

export const offerPicture = (group: Maybe<GroupApp>, { fileName }: HomeUpperSliderImage) =>
  imageUrl(group?.group, 'homeUpperSliderImages', fileName);

/** Returns the group's own picture for an order button, such as the one for take-away. */
export const orderButtonPicture = (group: Maybe<GroupApp>, button: keyof GroupApp & `qv_custom_${string}`) =>
  imageUrl(group?.group, 'quenvoButtonsImages', group?.[button]);

export const storePicture = ({ store_id, select_store_quenvo_image }: Store) =>
  imageUrl(store_id, 'storeChangeCatalogButtonsIcons', select_store_quenvo_image);

export const storeIcon = ({ store_id, store_change_catalog_buttons_icon }: Store) =>
  imageUrl(store_id, 'storeChangeCatalogButtonsIcons', store_change_catalog_buttons_icon);

/** Returns the picture of a store on the home page of booking apps. */
export const storeHomePicture = ({ store_id, reservation_assets }: Store) =>
  hostedPicture(
    'storeImagesUrl',
    store_id,
    'reservation_assets/reservationHomeImages',
    reservation_assets?.reservationHomeImages?.[0]?.fileName,
  );

/** Returns the decorative picture that a category has at one position, or `undefined` if there is none. */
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

/** Returns the catalog's background picture. `owner` says whether the file belongs to a category or to the store. */
export const catalogBackground = ({ store_id }: Store, owner: 'category' | 'store', file: Maybe<string>) =>
  imageUrl(store_id, owner === 'category' ? 'categories/catalogBackgroundImg' : 'design_settings/catalogbgImg', file);

/** Returns the picture of a product for its details and for set menus, which always show it. */
export function productPicture(image: Maybe<ProductImage>, ratio: '4x3' | '16x9', { webp }: { webp: boolean }) {
  const picture = image?.true?.[ratio];
  return picture?.path && `${settings().rootDir}${picture.path}${webp ? '.webp' : picture.type || '.jpg'}`;
}

/** Returns the picture of a product for lists; `undefined` if the group hides pictures there. */
export const listPicture = (
  image: Maybe<ProductImage>,
  ratio: '4x3' | '16x9',
  context: { webp: boolean; group?: GroupApp | null },
) => (context.group?.disableCatalogPhoto ? undefined : productPicture(image, ratio, context));

/** Returns true if product lists show a square picture. Some products have a square picture only in their details. */
export const isSquareInLists = ({ squareImageDesign, noSquareImageDesignOnCatalog }: Product): boolean =>
  !!squareImageDesign && !noSquareImageDesignOnCatalog;

/** Returns the picture of a choice, which exists only as WebP. */
export function choicePicture({ image }: OptionChoice) {
  const path = image?.true?.['4x3']?.path;
  return path && `${settings().rootDir}${path}.webp`;
}

export const promoPicture = (group: Maybe<GroupApp>, folder: 'rewards' | 'coupon-rule-images', file: Maybe<string>) =>
  hostedPicture('loyaltyImagesUrl', group?.group, folder, file);

/** Returns the picture for customers and staff members without one. */
export const defaultAvatar = () => settings().defaultAvatarUrl || 'assets/icons/avatar.svg';

/** Returns the picture of a staff member, or the default avatar. */
export const staffPicture = (store_id: Maybe<string>, { img }: ArtistTable) =>
  hostedPicture('staffImagesUrl', store_id, 'adminImages', img) ?? defaultAvatar();

export const bookedServicePicture = ({ store_id, product_image }: Reservation) =>
  imageUrl(store_id, 'products/16x9', product_image);

/** Returns the picture of a stamp card. */
export const campaignPicture = (group: Maybe<GroupApp>, { image }: LoyaltyProductRule) =>
  hostedPicture('loyaltyImagesUrl', group?.group, image);

/** Returns the picture of the customer's QR code, which is scanned at the cash register. */
export const memberCardPicture = (group: Maybe<GroupApp>, { customer_id }: Customer) =>
  hostedPicture('memberCardImagesUrl', group?.group, `${customer_id}.png`);

/** Returns the picture of a raffle's prize, or the group's default picture for prizes. */
export const giftPicture = (group: Maybe<GroupApp>, { contest_id }: Contest, { image }: ContestGift) =>
  hostedPicture('loyaltyImagesUrl', group?.group, 'contests', image ? `${contest_id}/${image}` : 'default-gift.jpg');

/** Returns the customer's own profile picture, or `undefined` until the server has optimized it. */
export const profilePicture = (
  group: Maybe<GroupApp>,
  { customer_id, profile_image: image }: Pick<Customer, 'customer_id' | 'profile_image'>,
) => (image?.optimized ? hostedPicture('profileImagesUrl', group?.group, customer_id, image.filename) : undefined);

export const messagePicture = (group: Maybe<GroupApp>, { image }: InfoMessage) =>
  hostedPicture('infoMessageImagesUrl', group?.group, 'info_messages', image);

export const fixedPointPicture = (group: Maybe<GroupApp>, { fixed_address_id, image }: FixedPointAddress) =>
  hostedPicture('fixedAddressImagesUrl', group?.group, fixed_address_id, 'images', image);

/** Returns the logo of a bank or card brand. */
export const bankIcon = (file: string) => `${settings().staticDataBaseUrl}/bankicons/${file}`;

export const mealVoucherIcon = () => bankIcon('ticketRestaurantCard.png');

/** Returns the QR code that opens the group's app on a phone. */
export const appQrCode = (group: Maybe<GroupApp>) => `${settings().staticDataBaseUrl}/${group?.group}/qr/qr.png`;

export const tablePicture = ({ store_id, image }: ReservationTable) => hostedPicture('tableImagesUrl', store_id, image);
