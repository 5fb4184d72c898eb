import { Routes } from '@angular/router';

// TODO(land): the pages
export const routes: Routes = [
  { path: '', pathMatch: 'full', redirectTo: 'homepage' },
  {
    path: 'bundle-update',
    loadComponent: () => import('./bundle-update/bundle-update').then(file => file.BundleUpdatePage),
  },
  { path: '**', loadComponent: () => import('./placeholder').then(file => file.PlaceholderPage) },
];
