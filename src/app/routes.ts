import { Routes } from '@angular/router';

// TODO(land): the pages
export const routes: Routes = [
  { path: '', pathMatch: 'full', redirectTo: 'homepage' },
  { path: '**', loadComponent: () => import('./placeholder').then(file => file.PlaceholderPage) },
];
