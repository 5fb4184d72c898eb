import { randomUUID } from 'node:crypto';
import type { ImageUploadRequest } from '../src/core/data/requests';
import type { Call, SignedCall } from './call';
import type { ResponseData } from './server/response-data';

/** Single-use permission to upload a profile picture. */
export interface UploadSlot {
  mobile: string;
  fileName: string;
}

/** Returns a URL for uploading a picture. The picture is always saved in the customer's own folder. */
export function pictureUploadUrl({ body, customer, state, origin }: SignedCall<ImageUploadRequest>) {
  const { fileName } = body;
  if (!/^[\w-]+\.(png|jpg)$/.test(fileName)) return { success: false, comment_id: 'general_error' };
  const uploadId = randomUUID();
  state.uploadSlots.set(uploadId, { mobile: customer.mobile, fileName });
  return { success: true, data: { signedUrl: `${origin}/uploads/${uploadId}` } };
}

/** Saves an uploaded picture as the customer's profile picture. Returns false if the upload isn't permitted. */
export function saveProfilePicture({ state }: Call, group: string, uploadId: string, picture: ResponseData): boolean {
  const upload = state.uploadSlots.get(uploadId);
  const customer = state.customers.get(upload?.mobile ?? '');
  if (!upload || !customer || !picture.type.startsWith('image/')) return false;
  state.uploadSlots.delete(uploadId);
  state.pictures.set(`profiles/${group}/${customer.customer_id}/${upload.fileName}`, picture);
  const profile_image = { filename: upload.fileName, optimized: true };
  state.customers.set(customer.mobile, { ...customer, profile_image });
  return true;
}
