import { popup } from '../ui/dialogs';

export const ratingDetails = popup(
  'app-rating-details',
  () => import('./rating-details').then(file => file.RatingDetailsComponent),
  { size: [450, 700] },
);
