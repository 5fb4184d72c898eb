import { Injectable, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { settings } from '../../core/settings';
import { injectState } from '../../core/store/state';

/** File name, width and height of the marker icons. Each icon's bottom centre marks the position. */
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

/** Loads the map library, creates markers and fetches suggestions for addresses. */
@Injectable({ providedIn: 'root' })
export class MapKit {
  private readonly state = injectState();
  private readonly translateService = inject(TranslateService);
  private library?: Promise<unknown>;

  /** Loads the library once, in the current language. After a failure, the next call tries again. */
  load(): Promise<unknown> {
    this.library ??= this.fetchLibrary().catch((error: unknown) => {
      this.library = undefined;
      throw error;
    });
    return this.library;
  }

  createMarker(map: google.maps.Map, picture: MapPicture, options: google.maps.MarkerOptions = {}) {
    return new google.maps.Marker({
      map,
      icon: this.iconOf(picture),
      animation: google.maps.Animation.DROP,
      title: this.translateService.instant('not-valid-address-modal.title') as string,
      ...options,
    });
  }

  iconOf(picture: MapPicture): google.maps.Icon {
    const [file, width, height] = icons[picture];
    return { url: `assets/map/${file}.svg`, scaledSize: new google.maps.Size(width, height) };
  }

  /** Returns suggestions for a typed address. Uses the older API if the group's key doesn't allow the new one. */
  async fetchSuggestions(input: string, mapBounds?: google.maps.LatLngBounds): Promise<string[]> {
    const { AutocompleteSuggestion, AutocompleteService } = google.maps.places;
    const country = this.state.group()?.googleMapsCountryCode;
    const query = { input, language: this.state.language(), locationBias: mapBounds };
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
    if (mapScriptUrl) await loadScript(`${mapScriptUrl}?${new URLSearchParams({ language: language ?? '' })}`);
    const { importLibrary, setOptions } = await import('@googlemaps/js-api-loader');
    setOptions({ key, language });
    await Promise.all((['maps', 'marker', 'geometry', 'places'] as const).map(name => importLibrary(name)));
  }
}

function loadScript(src: string) {
  const script = Object.assign(document.createElement('script'), { id: 'googleMapsLoader', src });
  return new Promise<unknown>((resolve, reject) => {
    script.onload = resolve;
    script.onerror = reject;
    document.head.append(script);
  }).catch((error: unknown) => {
    script.remove();
    throw error;
  });
}
