import type { StaticPages } from '../src/core/records/store';
import type { ApiCall } from './call';
import { texts } from './data/words';
import { findStore } from './store-online';

/** Script that somebody pasted into a text by mistake. A browser test checks that the app never runs it. */
const pastedScript = '<script>window.pastedScriptRan = true</script>';

const pages: StaticPages = {
  allergens: texts(
    'Η κουζίνα μας δουλεύει με γλουτένη, γάλα, αυγά, ξηρούς καρπούς και σουσάμι. Ρωτήστε μας για κάθε πιάτο.',
    'Our kitchen works with gluten, milk, eggs, nuts and sesame. Ask us about any dish.',
    'In unserer Küche wird mit Gluten, Milch, Eiern, Nüssen und Sesam gearbeitet. Fragen Sie uns zu jedem Gericht.',
  ),
  catalogDisclaimer: {
    title: texts('Οι εικόνες και οι τιμές μας', 'About our pictures and prices', 'Zu unseren Bildern und Preisen'),
    text: texts(
      `Οι εικόνες είναι <b>ενδεικτικές</b>. Στις τιμές περιλαμβάνεται ο ΦΠΑ.${pastedScript}`,
      `Pictures are <b>serving suggestions</b>. Prices include VAT.${pastedScript}`,
      `Die Bilder sind <b>Serviervorschläge</b>. Die Preise enthalten die Mehrwertsteuer.${pastedScript}`,
    ),
  },
};

export const staticPages = ({ body }: ApiCall<{ store_id?: string }>) =>
  findStore(body.store_id) ? { success: true, static_pages: pages } : { success: false, comment_id: 'general_error' };
