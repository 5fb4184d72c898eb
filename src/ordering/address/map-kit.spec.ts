import { TestBed } from '@angular/core/testing';
import { provideStore } from '@ngrx/store';
import { provideTranslateService } from '@ngx-translate/core';
import { reducers } from '../../core/store/root';
import { MapKit } from './map-kit';

const rejected = () => Promise.reject(new Error('This API is not enabled for the key'));
const newApi = async () => ({ suggestions: [{ placePrediction: { text: { text: 'Elias 12' } } }] });
const oldApi = async () => ({ predictions: [{ description: 'Elias Street 12' }] });

describe('MapKit', () => {
  it.each([
    ['the new API', newApi, rejected, ['Elias 12']],
    ['the old API if the key does not allow the new one', rejected, oldApi, ['Elias Street 12']],
  ])('fetches address suggestions from %s', async (_, fetchAutocompleteSuggestions, getPlacePredictions, expected) => {
    class AutocompleteService {
      getPlacePredictions = getPlacePredictions;
    }
    const places = { AutocompleteSuggestion: { fetchAutocompleteSuggestions }, AutocompleteService };
    vi.stubGlobal('google', { maps: { places } });
    TestBed.configureTestingModule({ providers: [provideStore(reducers), provideTranslateService()] });
    expect(await TestBed.inject(MapKit).fetchSuggestions('eli')).toEqual(expected);
  });
});
