import { EnvironmentInjector, createEnvironmentInjector, runInInjectionContext, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideIonicAngular } from '@ionic/angular/provide';
import { provideStore } from '@ngrx/store';
import { provideTranslateService } from '@ngx-translate/core';
import { ClearUser } from '../core/store/auth';
import { reducers } from '../core/store/root';
import { injectState } from '../core/store/state';
import { AutosaveForms, injectAutosaveForm } from './autosave-form';

describe('autosave form', () => {
  const record = signal({ id: 'home', floor: '1', bell: 'Marinou' });
  const save = vi.fn<(fields: object, id: string) => Promise<boolean>>();
  let owner: EnvironmentInjector;
  const createForm = () =>
    runInInjectionContext(owner, () =>
      injectAutosaveForm<'floor' | 'bell'>({
        id: () => record().id,
        stored: record,
        required: () => ['bell'],
        save,
      }),
    );

  beforeEach(() => {
    vi.useFakeTimers();
    record.set({ id: 'home', floor: '1', bell: 'Marinou' });
    save.mockReset().mockResolvedValue(true);
    TestBed.configureTestingModule({
      providers: [provideIonicAngular(), provideStore(reducers), provideTranslateService()],
    });
    owner = createEnvironmentInjector([], TestBed.inject(EnvironmentInjector));
  });

  it('saves all changed fields together, 1.5 seconds after the customer has left the last field', async () => {
    const form = createForm();
    form.type('floor', ' 2 ');
    form.commit();
    await vi.advanceTimersByTimeAsync(1000);
    form.type('bell', 'Papa');
    form.commit();
    await vi.advanceTimersByTimeAsync(1000);
    expect(save).not.toHaveBeenCalled();
    await vi.advanceTimersByTimeAsync(500);
    expect(save.mock.calls).toEqual([[{ floor: '2', bell: 'Papa' }, 'home']]);
    expect(form.status()).toBe('saved');
  });

  it('keeps unsaved input if the record changes or saving fails', async () => {
    const form = createForm();
    form.type('floor', '2');
    record.set({ id: 'home', floor: '7', bell: 'Other' });
    expect(form.values()).toMatchObject({ floor: '2', bell: 'Other' });

    save.mockResolvedValueOnce(false);
    expect(await TestBed.inject(AutosaveForms).save()).toBe(false);
    expect(form.values().floor).toBe('2');
    expect(await TestBed.inject(AutosaveForms).save()).toBe(true);
    expect(form.values().floor).toBe('7');
  });

  it('saves input into the record for which it was typed, even if the form now shows another one', () => {
    const form = createForm();
    form.type('floor', '2');
    record.set({ id: 'work', floor: '9', bell: 'Office' });
    expect(form.values()).toMatchObject({ floor: '9' });
    form.type('bell', 'Reception');
    expect(save.mock.calls).toEqual([[{ floor: '2' }, 'home']]);
  });

  it('saves nothing while a required field is empty', async () => {
    const form = createForm();
    form.type('floor', '2');
    form.type('bell', ' ');
    await TestBed.inject(AutosaveForms).save();
    expect(save).not.toHaveBeenCalled();
  });

  it('discards unsaved input when the customer signs out', async () => {
    const form = createForm();
    form.type('floor', '2');
    form.commit();
    TestBed.runInInjectionContext(injectState).dispatch(new ClearUser());
    await vi.advanceTimersByTimeAsync(2000);
    expect(await TestBed.inject(AutosaveForms).save()).toBe(true);
    expect([save.mock.calls, form.values().floor]).toEqual([[], '1']);
  });

  it('saves when the page is hidden and when the form is destroyed', async () => {
    const form = createForm();
    form.type('floor', '2');
    vi.spyOn(document, 'hidden', 'get').mockReturnValue(true);
    document.dispatchEvent(new Event('visibilitychange'));
    expect(save).toHaveBeenLastCalledWith({ floor: '2' }, 'home');
    await vi.advanceTimersByTimeAsync(0);
    form.type('floor', '3');
    owner.destroy();
    expect(save).toHaveBeenLastCalledWith({ floor: '3' }, 'home');
  });
});
