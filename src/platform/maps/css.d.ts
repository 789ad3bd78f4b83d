/** `import css from './x.css' with { loader: 'text' }` gives the file's text. */
declare module '*.css' {
  const text: string;
  export default text;
}
