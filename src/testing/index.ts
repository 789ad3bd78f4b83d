export { answer, provideRestTesting, refuse } from './rest';
export { type Row, sends } from './sends';
export { enter, press } from './user';
