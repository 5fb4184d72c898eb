/** What is drawn for a picture's name, when that is no icon itself; several icons stand together, the first in front. */
export const pictureIcons: Record<string, string[]> = {
  pondic: ['pizza'],
  wrap: ['stuffed-flatbread'],
};
