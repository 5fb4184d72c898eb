import { popup } from '../ui/dialogs';

export const ratingDetails = popup(
  'app-rating-details',
  () => import('./rating-details').then(file => file.RatingDetailsComponent),
  { size: [450, 700] },
);

export const editPicture = popup(
  'app-edit-profile-image-modal',
  () => import('./edit-picture').then(file => file.EditProfileImageModalComponent),
  { size: [1000, 800] },
);
