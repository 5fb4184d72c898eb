import { Routes } from '@angular/router';

// TODO(land): the pages
export const routes: Routes = [
  { path: '', pathMatch: 'full', redirectTo: 'homepage' },
  {
    path: 'bundle-update',
    loadComponent: () => import('./bundle-update/bundle-update').then(file => file.BundleUpdatePage),
  },
  { path: 'cart', loadComponent: () => import('./placeholder-cart').then(file => file.PlaceholderCartPage) },
  { path: 'catalog', loadComponent: () => import('./products-page').then(file => file.ProductsPage) },
  { path: '**', loadComponent: () => import('./placeholder').then(file => file.PlaceholderPage) },
];
