export const MATERIAIS = [
  { label: 'Cobre', value: 'cobre' },
  { label: 'Alumínio', value: 'aluminio' },
];
