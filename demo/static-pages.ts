import type { StaticPages } from '../src/core/records/store';
import type { Call } from './call';
import { texts } from './data/words';
import { findStore } from './store-online';

const pages: StaticPages = {
  allergens: texts(
    'Η κουζίνα μας δουλεύει με γλουτένη, γάλα, αυγά, ξηρούς καρπούς και σουσάμι. Ρωτήστε μας για κάθε πιάτο.',
    'Our kitchen works with gluten, milk, eggs, nuts and sesame. Ask us about any dish.',
    'In unserer Küche wird mit Gluten, Milch, Eiern, Nüssen und Sesam gearbeitet. Fragen Sie uns zu jedem Gericht.',
  ),
  catalogDisclaimer: texts(
    'Οι εικόνες είναι ενδεικτικές.',
    'Pictures are serving suggestions.',
    'Die Bilder sind Serviervorschläge.',
  ),
};

export const staticPages = ({ body }: Call<{ store_id?: string }>) =>
  findStore(body.store_id) ? { success: true, static_pages: pages } : { success: false, comment_id: 'general_error' };
