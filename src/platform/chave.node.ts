export { randomUUID as novaChave } from 'node:crypto';
