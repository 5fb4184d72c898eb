import ng from 'angular-eslint';
import imports from 'eslint-plugin-import-x';
import ts from 'typescript-eslint';

/** From the ground up: a room imports from the rooms before it, never from those behind it. */
const rooms = [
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

const order = rooms.map((room, i) => ({
  files: [`src/${room}/**/*.ts`],
  rules: {
    '@typescript-eslint/no-restricted-imports': [
      'error',
      {
        patterns: [
          ...(i < rooms.length - 1
            ? [
                {
                  regex: `^(\\.\\./)+(${rooms.slice(i + 1).join('|')})/`,
                  allowTypeImports: true,
                  message: `${room} stands below: ask through the state, or open with import()`,
                },
              ]
            : []),
          { regex: '^@ionic/angular$', message: 'import the control from @ionic/angular/ion-…' },
          { regex: '/demo/', message: 'the app knows nothing of its demo back end' },
        ],
      },
    ],
  },
}));

/** What all share has one writer; others ask it. */
const writers = {
  SetUser: 'src/customer/record/customer-record.ts',
  SetSelectedPaymentMethodID: 'src/checkout/payment/payment-choice.ts',
  SetCurrentStoreId: 'src/ordering/stores/store-switch.ts',
  SetSelectedCategory: 'src/catalog/nav.ts',
  SetScrollSelectedCategory: 'src/catalog/nav.ts',
};
const oneWriter = ['src/**/!(*.spec).ts', ...Object.values(writers)].map(file => {
  const others = Object.entries(writers)
    .filter(([, owner]) => owner !== file)
    .map(([name, owner]) => ({ selector: `NewExpression[callee.name="${name}"]`, message: `ask ${owner}` }));
  return { files: [file], rules: { 'no-restricted-syntax': others.length ? ['error', ...others] : 'off' } };
});

export default ts.config(
  { ignores: ['dist', '.angular', 'phones', 'public'] },
  {
    files: ['**/*.ts'],
    extends: [...ts.configs.recommended],
    plugins: { 'import-x': imports },
    settings: {
      'import-x/resolver': { typescript: { project: 'tsconfig.app.json' } },
      ...imports.flatConfigs.typescript.settings,
    },
    rules: {
      'import-x/no-cycle': ['error', { allowUnsafeDynamicCyclicDependency: true, ignoreExternal: true }],
      'import-x/no-duplicates': 'error',
      'import-x/order': ['error', { alphabetize: { order: 'asc' }, 'newlines-between': 'never' }],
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
          message: "a store's text could act on the page: show it with | markup",
        },
      ],
    },
  },
  ...order,
  ...oneWriter,
);
