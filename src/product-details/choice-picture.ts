import type { OptionChoice } from '../core/records/product';
import type { CatalogContext } from '../products/catalog-context';

/** Choices have their pictures in one format only. */
export const choicePicture = (
  { image }: OptionChoice,
  { rootDir }: Pick<CatalogContext, 'rootDir'>,
): string | undefined => {
  const path = image?.true?.['4x3']?.path;
  return path && `${rootDir ?? ''}${path}.webp`;
};
