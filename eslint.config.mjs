import ng from 'angular-eslint';
import imports from 'eslint-plugin-import-x';
import ts from 'typescript-eslint';

/** Folders of `src/` from the lowest to the highest layer. A file imports only from its own layer and lower ones. */
const layers = [
  'core',
  'platform',
  'ui',
  'customer',
  'ordering',
  'frame',
  'loyalty',
  'products',
  'product-details',
  'checkout',
  'cart',
  'catalog',
  'orders',
  'homepage',
  'account',
  'reservations',
  'app',
];

const layerRules = layers.map((layer, i) => ({
  files: [`src/${layer}/**/*.ts`],
  rules: {
    '@typescript-eslint/no-restricted-imports': [
      'error',
      {
        patterns: [
          ...(i < layers.length - 1
            ? [
                {
                  regex: `^(\\.\\./)+(${layers.slice(i + 1).join('|')})/`,
                  message: `${layer} is a lower layer: dispatch an action, or load with import()`,
                },
              ]
            : []),
          { regex: '^@ionic/angular$', message: 'import the control from @ionic/angular/ion-…' },
          { regex: '/demo/', message: 'the app must not depend on its demo back end' },
        ],
      },
    ],
  },
}));

/** Actions that only one file may dispatch. */
const writers = {
  SetUser: 'src/customer/record/customer-record.ts',
  SetSelectedPaymentMethodID: 'src/checkout/payment/payment-choice.ts',
  SetCurrentStoreId: 'src/ordering/stores/store-switch.ts',
  SetSelectedCategory: 'src/catalog/nav.ts',
  SetScrollSelectedCategory: 'src/catalog/nav.ts',
};
const writerRules = ['src/**/!(*.spec).ts', ...Object.values(writers)].map(file => {
  const others = Object.entries(writers)
    .filter(([, owner]) => owner !== file)
    .map(([name, owner]) => ({
      selector: `NewExpression[callee.name="${name}"]`,
      message: `only ${owner} may dispatch this: call it instead`,
    }));
  return { files: [file], rules: { 'no-restricted-syntax': others.length ? ['error', ...others] : 'off' } };
});

export default ts.config(
  { ignores: ['dist', '.angular', 'phones', 'public'] },
  {
    files: ['**/*.ts'],
    extends: [...ts.configs.recommended],
    languageOptions: { parserOptions: { projectService: true } },
    plugins: { 'import-x': imports },
    settings: {
      'import-x/resolver': { typescript: { project: 'tsconfig.app.json' } },
      ...imports.flatConfigs.typescript.settings,
    },
    rules: {
      'import-x/no-cycle': ['error', { allowUnsafeDynamicCyclicDependency: true, ignoreExternal: true }],
      'import-x/no-duplicates': 'error',
      'import-x/order': ['error', { alphabetize: { order: 'asc' }, 'newlines-between': 'never' }],
      '@typescript-eslint/no-floating-promises': 'error',
      '@typescript-eslint/no-unused-vars': ['error', { argsIgnorePattern: '^_', varsIgnorePattern: '^_' }],
    },
  },
  {
    files: ['src/**/*.ts'],
    extends: [...ng.configs.tsRecommended],
    processor: ng.processInlineTemplates,
    rules: { '@angular-eslint/prefer-on-push-component-change-detection': 'error' },
  },
  {
    files: ['src/**/*.html'],
    extends: [...ng.configs.templateRecommended, ...ng.configs.templateAccessibility],
    rules: {
      'no-restricted-syntax': [
        'error',
        {
          selector: 'BoundAttribute[name="innerHTML"]:not([value.ast.name="markup"])',
          message: 'texts of stores may contain scripts: use the pipe markup',
        },
      ],
    },
  },
  ...layerRules,
  ...writerRules,
);
