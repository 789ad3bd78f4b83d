import eslint from '@eslint/js';
import ng from 'angular-eslint';
import { defineConfig } from 'eslint/config';
import ts from 'typescript-eslint';

// Imports point one way. Each room may use only the rooms on the lines above its own.
const rooms = [
  { files: ['src/app/entity/**'], closed: ['utils', 'core', 'modules', 'components'] },
  { files: ['src/platform/**'], closed: ['utils', 'core', 'modules', 'components'] },
  {
    files: ['src/app/utils/**', 'src/app/modules/backend/**'],
    closed: ['core', 'modules/{common,ui-components,tracker}', 'components', features()],
  },
  {
    files: ['src/app/core/**', 'src/app/modules/{common,ui-components}/**'],
    closed: ['modules/tracker', 'components', features()],
  },
  {
    files: ['src/app/modules/tracker/**', 'src/app/modules/common/application-map/**'],
    closed: ['components', features()],
  },
];

function features() {
  return (
    'modules/{vehicles,sharing,geofence,devices,reports,dashboard,drivers,school,' +
    'route-dashboard,user-management,user,billing,bulk-upload,phonebook}'
  );
}

function oneWay({ files, closed }) {
  return {
    files: files.map((room) => `${room}/*.ts`),
    ignores: ['**/*.test.ts'],
    rules: {
      'no-restricted-imports': [
        'error',
        {
          patterns: [
            {
              group: [
                ...closed.flatMap((room) => [`**/${room}`, `**/${room}/**`]),
                '!@angular/core',
                '!@angular/core/**',
                '!echarts/components',
              ],
              message: 'Imports point one way: see ARCHITECTURE.md.',
            },
          ],
        },
      ],
    },
  };
}

// The bundler loads all that stands behind a folder's door with the first file that uses it. What
// loads before the sign-in page therefore takes single files from the large folders.
const startUp = {
  files: [
    'src/app/*.ts',
    'src/app/components/*.ts',
    'src/app/components/{login,change-old-password,sign-in-page,toast-area}/*.ts',
    'src/app/modules/common/vk-common-module.ts',
  ],
  ignores: ['**/signed-in*.ts', '**/*.test.ts'],
  rules: {
    '@typescript-eslint/no-restricted-imports': [
      'error',
      {
        patterns: [
          {
            regex: '/(formbuilder|ui-components|common|services)$',
            allowTypeImports: true,
            message: 'Import the file itself: the sign-in page would load the whole folder.',
          },
        ],
      },
    ],
  },
};

export default defineConfig([
  {
    files: ['**/*.ts'],
    processor: ng.processInlineTemplates,
    extends: [eslint.configs.recommended, ts.configs.recommended, ng.configs.tsRecommended],
    rules: {
      '@angular-eslint/component-class-suffix': 'off',
      '@angular-eslint/no-output-on-prefix': 'off',
      '@typescript-eslint/consistent-type-imports': ['error', { fixStyle: 'inline-type-imports' }],
      '@typescript-eslint/no-import-type-side-effects': 'error',
      '@typescript-eslint/no-unused-vars': ['error', { argsIgnorePattern: '^_' }],
    },
  },
  { files: ['src/**/*.ts'], rules: { 'no-restricted-globals': ['error', 'process', 'Buffer'] } },
  ...rooms.map(oneWay),
  startUp,
  {
    files: ['**/*.html'],
    extends: [ng.configs.templateRecommended, ng.configs.templateAccessibility],
  },
]);
