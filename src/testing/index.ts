export { answer, provideRestTesting, refuse } from './rest';
export { enter, press } from './user';
