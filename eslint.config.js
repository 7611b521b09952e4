/*
 * Sets the lint rules, and with them the direction in which the layers under `src` may import each
 * other. General rules for scripts come first, then those for Angular code, then one entry for
 * each layer in `forbidden`, and last the templates. When several entries set the same rule for a
 * file, the later one wins.
 */
import angular from 'angular-eslint';
import tseslint from 'typescript-eslint';

/** Which layers each layer must not import; whatever is not named is allowed. */
const forbidden = {
  domain: ['phone', 'core', 'components', 'pages', 'gallery'],
  phone: ['core', 'components', 'pages', 'gallery'],
  core: ['components', 'pages', 'gallery'],
  components: ['pages', 'gallery'],
  // A page opens another by name.
  pages: ['pages', 'gallery'],
};

export default tseslint.config(
  { ignores: ['dist', '.angular', 'android', 'ios'] },
  {
    files: ['**/*.{ts,js,mjs}'],
    extends: [...tseslint.configs.recommended, ...tseslint.configs.stylistic],
    rules: {
      '@typescript-eslint/no-unused-vars': ['error', { argsIgnorePattern: '^_' }],
      '@typescript-eslint/consistent-type-imports': ['error', { fixStyle: 'inline-type-imports' }],
    },
  },
  {
    files: ['src/**/*.ts'],
    extends: [...angular.configs.tsRecommended],
    processor: angular.processInlineTemplates,
    languageOptions: { parserOptions: { projectService: true, tsconfigRootDir: import.meta.dirname } },
    rules: {
      '@typescript-eslint/no-floating-promises': 'error',
      // Pages and components bear the names that the whole application knows them by.
      '@angular-eslint/component-selector': 'off',
      '@angular-eslint/component-class-suffix': 'off',
      '@angular-eslint/no-output-on-prefix': 'off',
    },
  },
  ...Object.entries(forbidden).map(([layer, others]) => ({
    files: [`src/${layer}/**/*.ts`],
    rules: {
      'no-restricted-imports': [
        'error',
        {
          patterns: [
            {
              regex: `^@app/(${others.join('|')})/`,
              message: 'Imports go one way: pages, components, core, phone; all of them may use domain.',
            },
            {
              regex: `^(\\.\\./)+(domain|phone|core|components|pages|gallery)/`,
              message: 'Use @app/ for another layer.',
            },
          ],
        },
      ],
    },
  })),
  {
    files: ['src/**/*.html'],
    extends: [...angular.configs.templateRecommended, ...angular.configs.templateAccessibility],
  },
);
