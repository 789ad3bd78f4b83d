/*
 * Sets the lint rules for the TypeScript code and the HTML templates. On top of the recommended
 * sets it guards how source files import each other: a rule of its own for the direction of
 * imports, and entries that keep the files of the first screens from importing whole folders. Such
 * an entry matches a relative path that ends in the folder's name, so '../common' is reported
 * while '../common/some-file' is not, and type imports stay allowed.
 */
import eslint from '@eslint/js';
import ng from 'angular-eslint';
import { defineConfig } from 'eslint/config';
import ts from 'typescript-eslint';

import { oneWayImports } from './scripts/lint/one-way-imports.js';

// The bundler loads all that stands behind a folder's door with the first file that uses it. What
// shows first therefore takes single files from the large folders.
const withoutDoors = (screen, folders, files) => ({
  files,
  ignores: ['**/signed-in*.ts', '**/*.test.ts'],
  rules: {
    '@typescript-eslint/no-restricted-imports': [
      'error',
      {
        patterns: [
          {
            regex: `^\\..*/(${folders})$`,
            allowTypeImports: true,
            message: `Import the file itself: ${screen} would load the whole folder.`,
          },
        ],
      },
    ],
  },
});
const firstScreens = [
  withoutDoors('the sign-in page', 'formbuilder|ui-components|common|services', [
    'src/app/*.ts',
    'src/app/components/*.ts',
    'src/app/components/{login,change-old-password,sign-in-page,toast-area}/*.ts',
    'src/app/modules/common/vk-common-module.ts',
  ]),
  withoutDoors('the vehicle list', 'formbuilder|ui-components|common|tracker', [
    'src/app/components/{application-layout,view-manager}/*.ts',
    'src/app/core/framework-core/*.ts',
    'src/app/modules/{common/*,tracker}/**/*.ts',
    'src/app/modules/vehicles/{*,pipes/*}.ts',
    'src/app/modules/vehicles/{last-location-mqtt-broker,live-tracking-view,vehicle-list,vehicle-live-data,vehicle-tile}/*.ts',
  ]),
  withoutDoors('a list', 'formbuilder|ui-components|common', [
    'src/app/modules/{devices,drivers,geofence,school,user-management}/*-list/*.ts',
    'src/app/modules/vehicles/alert-list/*.ts',
  ]),
  withoutDoors('the signed-in frame', 'modules/[^/]+', ['src/app/shared-component-bus.ts']),
];

/**
 * The processor hands templates written inside components on as HTML, so the last entry checks
 * them like template files.
 */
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
  {
    files: ['src/**/*.ts'],
    ignores: ['**/*.test.ts'],
    plugins: { fleet: { rules: { 'one-way-imports': oneWayImports } } },
    rules: { 'fleet/one-way-imports': 'error' },
  },
  ...firstScreens,
  {
    files: ['**/*.html'],
    extends: [ng.configs.templateRecommended, ng.configs.templateAccessibility],
  },
]);
