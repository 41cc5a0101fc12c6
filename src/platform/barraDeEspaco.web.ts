import type { KeyboardEvent } from 'react';

/** The browser lets the space bar press buttons alone: switches, boxes, options and tabs answer it here. */
export const barraDeEspaco = {
  onKeyDown(tecla: KeyboardEvent<HTMLElement>) {
    const { key, repeat, target, currentTarget } = tecla;
    // A field within keeps its blanks.
    if (key !== ' ' || target !== currentTarget || /^(button|link)$/.test(currentTarget.role ?? '')) return;
    tecla.preventDefault(); // the page would scroll
    if (!repeat) currentTarget.click();
  },
};
