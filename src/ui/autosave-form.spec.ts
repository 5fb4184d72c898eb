import { EnvironmentInjector, createEnvironmentInjector, runInInjectionContext, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideIonicAngular } from '@ionic/angular/provide';
import { provideStore } from '@ngrx/store';
import { provideTranslateService } from '@ngx-translate/core';
import { ClearUser } from '../core/store/auth';
import { reducers } from '../core/store/root';
import { injectState } from '../core/store/state';
import { AutosaveForms, injectAutosaveForm } from './autosave-form';

describe('a form that saves itself', () => {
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
  afterEach(() => vi.useRealTimers());

  it('saves what was typed in one go, and not before the customer rests', async () => {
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

  it('keeps what is typed while the record changes, until it could be saved', async () => {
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

  it('never saves into another record, and never without what is required', async () => {
    const form = createForm();
    form.type('floor', '2');
    record.set({ id: 'work', floor: '9', bell: 'Office' });
    expect(form.values()).toMatchObject({ floor: '9' });
    form.type('bell', ' ');
    expect(save.mock.calls).toEqual([[{ floor: '2' }, 'home']]);
    await TestBed.inject(AutosaveForms).save();
    expect(save).toHaveBeenCalledTimes(1);
  });

  it('saves nothing for the next customer of who has signed out', async () => {
    const form = createForm();
    form.type('floor', '2');
    form.commit();
    TestBed.runInInjectionContext(injectState).dispatch(new ClearUser());
    await vi.advanceTimersByTimeAsync(2000);
    expect(await TestBed.inject(AutosaveForms).save()).toBe(true);
    expect([save.mock.calls, form.values().floor]).toEqual([[], '1']);
  });

  it('saves when it goes, and when its page goes out of sight', async () => {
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
