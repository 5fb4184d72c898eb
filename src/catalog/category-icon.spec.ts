import { TestBed } from '@angular/core/testing';
import { provideIonicAngular } from '@ionic/angular/provide';
import { CategoryIconComponent } from './category-icon';

it.each([
  ['pizza.png', 'img'],
  ['PIZZA.JPG', 'img'],
  ['pizza.svg', 'ion-icon'],
  [undefined, 'ion-icon'],
])('shows the icon %s of a category with an element that supports the format: %s', (file, element) => {
  TestBed.configureTestingModule({ providers: [provideIonicAngular()] });
  const fixture = TestBed.createComponent(CategoryIconComponent);
  fixture.componentRef.setInput('file', file);
  fixture.detectChanges();
  expect((fixture.nativeElement as HTMLElement).firstElementChild?.localName).toBe(element);
});
