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
