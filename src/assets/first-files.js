// Each part of the application notices when the code of the next one can't be fetched. Of the first
// files, nobody is there yet to notice, so this script comes before them.
addEventListener(
  'error',
  ({ target }) => {
    if (!(target instanceof Element)) return;
    if (!target.matches('script[type=module], head link[rel=stylesheet]')) return;
    const notice = document.createElement('main');
    notice.className = 'vk-loader';
    notice.innerHTML =
      '<p role="alert">The page could not be opened.</p>' +
      '<button type="button" class="btn btn-light">Try again</button>';
    notice.lastElementChild.addEventListener('click', () => location.reload());
    document.querySelector('app-root')?.replaceWith(notice);
  },
  { capture: true },
);

// Who is signed in sees the frame and a view next. Their scripts come beside the first ones, which
// would name them one after the other.
const [, view] = /^#\/(?:\d+\/)?app\/([^/]+)/.exec(location.hash || '#/app/vehicles') ?? [];
if (view && localStorage.getItem('auth-token')) {
  fetch('assets/scripts-of-views.json')
    .then((answer) => answer.json())
    .then((scripts) => {
      for (const href of scripts[view] ?? []) {
        const link = document.createElement('link');
        document.head.append(
          Object.assign(link, { rel: 'modulepreload', fetchPriority: 'low', href }),
        );
      }
    })
    // They are asked for again.
    .catch(() => undefined);
}
