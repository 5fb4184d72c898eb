import { catalogFile, productFile } from '../catalog';
import { groups } from '../data/groups';
import { themes } from '../data/theme';
import { animationFile } from '../pictures/animations';
import { flag } from '../pictures/flags';
import { drawPicture } from '../pictures/picture';
import { qr } from '../pictures/qr';
import { lookUp } from './look-up';
import { type ResponseData, json, notFound, svg } from './response-data';

const jsonOrNotFound = (content: unknown) => (content ? json(content) : notFound());

const pictureFolders = ['bankicons', 'categoriesIcons', 'hyperCategoriesIcons'];

export function staticData(path: string[]): ResponseData {
  const [folder, file = ''] = path;
  const name = file.replace('.json', '');
  if (pictureFolders.includes(folder)) return drawPicture(path);
  if (folder === 'animations') return jsonOrNotFound(animationFile(name));
  if (folder === 'quenvothemes') return jsonOrNotFound(lookUp(themes, name));
  const flagImage = flag(folder);
  if (flagImage) return svg(flagImage);
  const group = lookUp(groups, folder);
  if (group && file === 'qr') return svg(qr(`https://${group.groupApp.branch_link}`));
  return jsonOrNotFound(lookUp({ groupapp: group?.groupApp, stores: group?.stores }, name));
}

/** Returns a store's menu in one language, or one of its products. */
export function catalogData(path: string[], now: number): ResponseData {
  const [store_id, language, file = ''] = path;
  const name = file.replace('.json', '');
  const content =
    name === 'catalog'
      ? catalogFile(store_id, language, new Date(now))
      : productFile(store_id, name, language, new Date(now));
  return jsonOrNotFound(content.success && content);
}
