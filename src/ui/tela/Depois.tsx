import { type ReactNode, useDeferredValue } from 'react';

/**
 * Around a screen's list: what is typed or tapped above it shows at once, and the list follows when there is time. Not
 * around fields.
 */
export const Depois = ({ children }: { children: ReactNode }) => useDeferredValue(children);
