import { ActionReducerMap } from '@ngrx/store';
import * as app from './app';
import * as auth from './auth';
import * as cart from './cart';
import * as catalog from './catalog';
import * as checkout from './checkout';
import * as delivery from './delivery';
import * as loyalty from './loyalty';
import * as orders from './orders';
import * as productView from './product-view';

const rootReducers = {
  appInitLoading: app.appInitLoadingReducer,
  auth: auth.authReducer,
  catalog: catalog.catalogReducer,
  hyperCategories: catalog.hyperCategoriesReducer,
  verticalCategory: catalog.verticalCategoryReducer,
  cart: cart.cartReducer,
  groupApp: app.groupAppReducer,
  windowInfo: app.windowInfoReducer,
  stores: app.storesReducer,
  currentStore: app.currentStoreReducer,
  selectedPaymentMethodID: checkout.selectedPaymentMethodIDReducer,
  paymentGateWays: checkout.paymentGateWaysReducer,
  deliveryMethodAddress: delivery.deliveryMethodAddressReducer,
  cartCustomerOptions: cart.cartCustomerOptionsReducer,
  cartCustomOptionsSelections: cart.cartCustomOptionsSelectionsReducer,
  selectedInvoice: checkout.selectedInvoiceReducer,
  selectedProduct: productView.selectedProductReducer,
  optionStepper: productView.optionStepperReducer,
  platformInfo: app.platformInfoReducer,
  productOptionsValidation: productView.productOptionsValidationReducer,
  developerMode: app.developerModeReducer,
  orders: orders.ordersReducer,
  loyaltySystem: loyalty.loyaltySystemReducer,
  affiliate: loyalty.affiliateReducer,
  pendingOrders: orders.pendingOrdersReducer,
  orderComments: checkout.orderCommentsReducer,
  previousOrders: catalog.previousOrdersReducer,
  disableFinalPrice: cart.disableFinalPriceReducer,
  checkboxPromotions: cart.checkboxPromotionsReducer,
  customerPromotions: cart.customerPromotionsReducer,
  cartPrices: cart.cartPricesReducer,
  points: loyalty.pointsReducer,
  productDetailsDimensions: productView.productDetailsDimensionsReducer,
  customerCoupons: loyalty.customerCouponsReducer,
  reviews: orders.reviewsReducer,
  cartActiveCoupons: cart.cartActiveCouponsReducer,
  firebaseRecaptcha: auth.firebaseRecaptchaReducer,
  branchLinkData: app.branchLinkDataReducer,
  favoriteProducts: catalog.favoriteProductsReducer,
  completeOrderValidation: checkout.completeOrderValidationReducer,
  manuallyTriggerFinalPriceCheckAddress: checkout.manuallyTriggerFinalPriceCheckAddressReducer,
  requestsErrorHandling: app.requestsErrorHandlingReducer,
  oneSignalMessages: app.oneSignalMessagesReducer,
  reservations: orders.reservationsReducer,
  recommendedProducts: catalog.recommendedProductsReducer,
  staticPages: app.staticPagesReducer,
  orderCouponRules: loyalty.orderCouponRulesReducer,
};

export type AppState = { [K in keyof typeof rootReducers]: ReturnType<(typeof rootReducers)[K]> };

export const reducers: ActionReducerMap<AppState> = rootReducers;
