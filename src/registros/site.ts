import type { Familia } from './declaracao';

export const site = {
  site_banners: {
    rotulo: 'Banner do site',
    colunas: {
      id: 'INTEGER PRIMARY KEY AUTOINCREMENT',
      server_id: 'INTEGER',
      nome: 'TEXT NOT NULL',
      imagem: 'TEXT NOT NULL',
      imagem_mobile: 'TEXT',
      link: 'TEXT',
      ativo: 'INTEGER DEFAULT 1',
      empresa_id: 'INTEGER',
      _dirty: 'INTEGER DEFAULT 0',
      _deleted: 'INTEGER DEFAULT 0',
    },
    indices: {
      idx_site_banners_server: '(server_id)',
    },
    identidade: { crescente: true, nomeNoMapa: 'site_banner', chaves: ['server_id'] },
  },
} as const satisfies Familia;
