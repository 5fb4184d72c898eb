import { breakfast, pastries, sandwiches } from './menu/bakery';
import { burgers } from './menu/burgers';
import { pantry, wines } from './menu/cellar';
import { coffees, juices } from './menu/coffee';
import { dailyDishes, feasts } from './menu/daily';
import { deals, lunchbox } from './menu/deals';
import { desserts } from './menu/desserts';
import { bar, drinks } from './menu/drinks';
import { type Menu, type Section, section, type Translations } from './menu/format';
import { charcoal, wraps } from './menu/grill';
import { hiddenSections } from './menu/hidden-sections';
import { lessonsForChildren, lessons, tastings } from './menu/lessons';
import { cheeses, household, produce, spices } from './menu/market';
import { pasta } from './menu/pasta';
import { pizzas } from './menu/pizza';
import { manySections } from './menu/plenty';
import { soups, starters } from './menu/salads';

const popularSectionOf = (...sections: Section[]) =>
  section(
    'loved',
    ['Τα πιο αγαπημένα', 'Most loved', 'Besonders beliebt'],
    { icon: 'red-heart', promoCategory: true, sliderDesign: true },
    sections.flatMap(({ dishes }) => dishes.filter(({ tags }) => tags?.includes('popular'))),
  );

/** Dishes that customers can only preorder. Without this section, the app would show them as unavailable. */
const preorderSection = section(
  'ahead',
  ['Με προπαραγγελία', 'Order ahead', 'Auf Vorbestellung'],
  { icon: 'calendar', promoCategory: true, tags: ['availableForPreorder'] },
  feasts.dishes.filter(({ tags }) => tags?.includes('availableForPreorder')),
);

const oliveOffer: Translations = [
  'Για τα μέλη: ένα μπολ ελιές από τον κήπο μας.',
  'For members: a bowl of olives from our garden.',
  'Für Mitglieder: eine Schale Oliven aus unserem Garten.',
];

const cafe: Menu = {
  sections: [
    popularSectionOf(coffees, breakfast, sandwiches, pastries),
    coffees,
    breakfast,
    sandwiches,
    pastries,
    juices,
    drinks,
  ],
};

/** Menus by `store_id`. */
export const menus: Record<string, Menu> = {
  'pondic-grill': {
    sections: [
      popularSectionOf(pizzas, wraps, burgers, pasta, starters, desserts),
      deals,
      { ...pizzas, membersOffer: oliveOffer },
      wraps,
      charcoal,
      burgers,
      { ...pasta, membersOffer: oliveOffer },
      starters,
      soups,
      dailyDishes,
      lunchbox,
      desserts,
      drinks,
      bar,
      feasts,
      preorderSection,
      ...hiddenSections,
    ],
  },
  'pondic-cafe': cafe,
  'pondic-market': {
    hyperCategories: [
      { id: 'food', name: ['Τρόφιμα', 'Food', 'Lebensmittel'], icon: 'carrot' },
      { id: 'drinks', name: ['Ποτά', 'Drinks', 'Getränke'], icon: 'cola' },
      { id: 'garden', name: ['Κήπος', 'Garden', 'Garten'], icon: 'potted-plant' },
    ],
    sections: [produce, cheeses, spices, { ...drinks, hyper_category_id: 'drinks' }, household],
  },
  'pondic-cellar': {
    hyperCategories: [
      { id: 'food', name: ['Εδέσματα', 'Delicacies', 'Feinkost'], icon: 'olive' },
      { id: 'drinks', name: ['Κρασιά', 'Wines', 'Weine'], icon: 'wine' },
    ],
    sections: [pantry, wines],
  },
  'zelmira-cafe': cafe,
  'zelmira-harbour': cafe,
  'orlinda-cafe': {
    hyperCategories: [
      { id: 'adults', name: ['Για μεγάλους', 'For adults', 'Für Erwachsene'] },
      { id: 'children', name: ['Για παιδιά', 'For children', 'Für Kinder'] },
    ],
    sections: [lessons, lessonsForChildren],
  },
  'orlinda-cellar': { sections: [tastings] },
  'brondica-cafe': { sections: [pantry, wines] },
  'fendrio-cafe': cafe,
  'talvero-cafe': cafe,
  'brimola-cafe': { sections: [wraps, pizzas, drinks] },
  'mirandel-cafe': cafe,
  'plethora-cafe': { sections: manySections },
};
