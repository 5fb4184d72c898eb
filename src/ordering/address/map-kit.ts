import { Injectable, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { settings } from '../../core/settings';
import { injectState } from '../../core/store/state';

/** Pictures of places with their sizes; each points down at its place. */
const icons = {
  home: ['home', 60, 60],
  blue: ['marker-blue', 36, 44],
  red: ['marker-red', 36, 44],
  gps: ['gps', 20, 20],
  store: ['store', 36, 44],
  info: ['info', 60, 60],
  cluster: ['cluster', 44, 44],
} as const;

export type MapPicture = keyof typeof icons;

/** The library that draws the maps, and what all maps show alike. */
@Injectable({ providedIn: 'root' })
export class MapKit {
  private readonly state = injectState();
  private readonly translateService = inject(TranslateService);
  private library?: Promise<unknown>;

  /** Loads the library for the first map, in the language of that moment; after a failure the next map tries again. */
  load(): Promise<unknown> {
    this.library ??= this.fetchLibrary().catch((error: unknown) => {
      this.library = undefined;
      throw error;
    });
    return this.library;
  }

  marker(map: google.maps.Map, picture: MapPicture, options: google.maps.MarkerOptions = {}) {
    return new google.maps.Marker({
      map,
      icon: this.icon(picture),
      animation: google.maps.Animation.DROP,
      title: this.translateService.instant('not-valid-address-modal.title') as string,
      ...options,
    });
  }

  icon(picture: MapPicture): google.maps.Icon {
    const [file, width, height] = icons[picture];
    return { url: `assets/map/${file}.svg`, scaledSize: new google.maps.Size(width, height) };
  }

  /** Addresses that may be meant by what was typed. Older keys allow the library's former way alone. */
  async complete(input: string, near?: google.maps.LatLngBounds): Promise<string[]> {
    const { AutocompleteSuggestion, AutocompleteService } = google.maps.places;
    const country = this.state.group()?.googleMapsCountryCode;
    const query = { input, language: this.state.language(), locationBias: near };
    try {
      const { suggestions } = await AutocompleteSuggestion.fetchAutocompleteSuggestions({
        ...query,
        includedPrimaryTypes: ['street_address', 'route', 'premise', 'subpremise'],
        includedRegionCodes: country ? [country] : undefined,
      });
      return suggestions.flatMap(({ placePrediction }) => placePrediction?.text.text ?? []);
    } catch {
      const componentRestrictions = country ? { country } : undefined;
      const request = { ...query, types: ['address'], componentRestrictions };
      const { predictions } = await new AutocompleteService().getPlacePredictions(request);
      return predictions.map(({ description }) => description);
    }
  }

  private async fetchLibrary() {
    const key = this.state.group()?.googleMapsKey;
    const language = this.state.language();
    const { mapScriptUrl } = settings();
    if (mapScriptUrl) await addScript(`${mapScriptUrl}?${new URLSearchParams({ language: language ?? '' })}`);
    const { importLibrary, setOptions } = await import('@googlemaps/js-api-loader');
    setOptions({ key, language });
    await Promise.all((['maps', 'marker', 'geometry', 'places'] as const).map(name => importLibrary(name)));
  }
}

function addScript(src: string) {
  const script = Object.assign(document.createElement('script'), { id: 'googleMapsLoader', src });
  return new Promise<unknown>((done, fail) => {
    script.onload = done;
    script.onerror = fail;
    document.head.append(script);
  }).catch((error: unknown) => {
    script.remove();
    throw error;
  });
}
