import { catalogFile, productFile } from '../catalog';
import { groups } from '../data/groups';
import { themes } from '../data/theme';
import { animationFile } from '../pictures/animations';
import { flag } from '../pictures/flags';
import { picture } from '../pictures/picture';
import { qr } from '../pictures/qr';
import { own } from './own';
import { type Reply, json, notFound, svg } from './reply';

const found = (content: unknown) => (content ? json(content) : notFound());

const pictures = ['bankicons', 'categoriesIcons', 'hyperCategoriesIcons'];

/** Returns a file of the static data host. */
export function staticData(path: string[]): Reply {
  const [folder, file = ''] = path;
  const name = file.replace('.json', '');
  if (pictures.includes(folder)) return picture(path);
  if (folder === 'animations') return found(animationFile(name));
  if (folder === 'quenvothemes') return found(own(themes, name));
  const drawing = flag(folder);
  if (drawing) return svg(drawing);
  const group = own(groups, folder);
  if (group && file === 'qr') return svg(qr(`https://${group.app.branch_link}`));
  return found(own({ groupapp: group?.app, stores: group?.stores }, name));
}

/** Returns a store's menu in one language, or one of its products. */
export function catalogData(path: string[], now: number): Reply {
  const [store_id, language, file = ''] = path;
  const name = file.replace('.json', '');
  const content =
    name === 'catalog'
      ? catalogFile(store_id, language, new Date(now))
      : productFile(store_id, name, language, new Date(now));
  return found(content.success && content);
}
