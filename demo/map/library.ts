import { LatLngBounds, Size } from './geometry';
import { InfoWindow, Marker, Polygon } from './layers';
import { TownMap } from './town-map';

const scriptUrl = new URL((document.currentScript as HTMLScriptElement).src);
const language = scriptUrl.searchParams.get('language') ?? '';

async function fetchData<T>(...path: string[]): Promise<T> {
  const url = new URL([language, ...path].map(encodeURIComponent).join('/'), scriptUrl);
  return (await fetch(url)).json();
}

async function fetchAutocompleteSuggestions({ input }: google.maps.places.AutocompleteRequest) {
  const addresses = await fetchData<string[]>('suggestions', input);
  return { suggestions: addresses.map(text => ({ placePrediction: { text: { text } } })) };
}

/** Replacement for the map library. Contains only what the app uses. */
const maps = {
  Map: TownMap,
  Marker,
  Polygon,
  InfoWindow,
  LatLngBounds,
  Size,
  places: { AutocompleteSuggestion: { fetchAutocompleteSuggestions } },
  Animation: { DROP: 2 },
  ControlPosition: { RIGHT_TOP: 7 },
  MapTypeId: { ROADMAP: 'roadmap' },
};

const groundLoaded = fetchData<typeof TownMap.ground>('ground').then(data => (TownMap.ground = data));
const importLibrary = () => groundLoaded.then(() => maps);

Object.assign(globalThis, { google: { maps: { ...maps, importLibrary } } });
