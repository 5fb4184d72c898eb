import { randomUUID } from 'node:crypto';
import type { ImageUploadRequest } from '../src/core/data/requests';
import type { ApiCall, SignedInCall } from './call';
import type { ResponseData } from './server/response-data';

/** Single-use permission to upload a profile picture. */
export interface UploadPermission {
  mobile: string;
  fileName: string;
}

/** Returns a URL for uploading a picture. The picture is always saved in the customer's own folder. */
export function pictureUploadUrl({ body, customer, state, origin }: SignedInCall<ImageUploadRequest>) {
  const { fileName } = body;
  if (!/^[\w-]+\.(png|jpg)$/.test(fileName)) return { success: false, comment_id: 'general_error' };
  const uploadId = randomUUID();
  state.uploadPermissions.set(uploadId, { mobile: customer.mobile, fileName });
  return { success: true, data: { signedUrl: `${origin}/uploads/${uploadId}` } };
}

/** Saves an uploaded picture as the customer's profile picture. Returns false if the upload isn't permitted. */
export function saveProfilePicture(
  { state }: ApiCall,
  group: string,
  uploadId: string,
  picture: ResponseData,
): boolean {
  const permission = state.uploadPermissions.get(uploadId);
  const customer = state.customers.get(permission?.mobile ?? '');
  if (!permission || !customer || !picture.type.startsWith('image/')) return false;
  state.uploadPermissions.delete(uploadId);
  state.pictures.set(`profiles/${group}/${customer.customer_id}/${permission.fileName}`, picture);
  const profile_image = { filename: permission.fileName, optimized: true };
  state.customers.set(customer.mobile, { ...customer, profile_image });
  return true;
}
