export type Aparencia = 'light' | 'dark' | 'system';
