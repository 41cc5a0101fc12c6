import { lerSituacao, mudarAcesso, mudarSituacao } from '@service/base/contas';
import { PLATAFORMA } from '@service/base/correio';
import type { Demo } from '@service/demo/elenco';
import { escolher } from '@service/demo/semeador';
import { registrarDenuncia } from '@service/features/rede/denuncias';
import { haDias, numerosDasEmpresas, todosOsUsuarios } from './cadastros';
import { inicioDeHoje } from './sincronizacao';

const APARELHOS = [
  ['android', 'Galaxy A15'],
  ['android', 'Moto G54'],
  ['android', 'Redmi Note 12'],
  ['ios', 'iPhone 13'],
  ['android', 'Galaxy A15'],
];

export function semearPlataforma({ armazem }: Demo) {
  const empresas = numerosDasEmpresas(armazem);
  const desde = (empresa: number) => lerSituacao(armazem, empresa).created_at ?? haDias(420);
  for (const empresa of empresas)
    mudarSituacao(armazem, empresa, {
      status: empresa === empresas.at(-1) ? 'pendente' : 'ativa',
      created_at: desde(empresa),
    });
  armazem.gravarAjuste(PLATAFORMA, 'tentativas_de_senha', 5);
  armazem.gravarAjuste(PLATAFORMA, 'suporte_email', 'suporte@demo.com.br');

  const usuarios = todosOsUsuarios(armazem).filter(({ papel }) => papel !== 'desenvolvedor');
  usuarios.forEach(({ id_usuario, id_empresa }, i) => {
    const [device_platform, device_model] = escolher(APARELHOS, i);
    // Nobody was there before the company signed up.
    const vistoEm = [haDias(0.02 + (i * i) / 8), desde(id_empresa)].sort().at(-1) ?? '';
    const app_version = i % 4 === 3 ? '0.9.2' : '1.0.0';
    armazem.anotar(PLATAFORMA, `aparelho:${id_usuario}`, { device_platform, device_model, app_version, vistoEm });
    mudarAcesso(armazem, id_usuario, {
      dispositivo: device_model,
      ip: `187.20.14.${31 + i}`,
      vistoEm,
      ultimoLogin: vistoEm,
    });
  });

  for (let i = 23; i >= 0; i--) {
    const { id_usuario, id_empresa } = escolher(usuarios.slice(0, 7), i);
    const created_at = haDias(0.02 + (i * i) / 100);
    const aceitas = Array.from({ length: 1 + (i % 4) }, (_, n) => ({
      entity: escolher(['os', 'orcamentos', 'clientes', 'os_notas'], i + n),
      // What is new today is counted, and these records do not exist.
      operation: n % 2 || created_at >= inicioDeHoje() ? 'update' : 'create',
    }));
    const recusada = {
      entity: 'os',
      operation: 'update',
      objeto_id: 3,
      erro: 'Você não tem permissão para esta alteração.',
    };
    const lote = { aceitas, erros: i % 14 === 2 ? [recusada] : [], created_at };
    armazem.gravar(PLATAFORMA, 'sync_lotes', { ...lote, usuario_id: id_usuario, empresa_id: id_empresa });
  }

  registrarDenuncia(armazem, 7, { tipo: 'perfil', alvo_id: 17, autor_id: 17, resumo: '' }, 'Propaganda por mensagem');
  const post = armazem.listar(PLATAFORMA, 'rede_posts').find(({ autor_id }) => autor_id !== 17);
  if (post)
    registrarDenuncia(
      armazem,
      17,
      { tipo: 'post', alvo_id: post.id, autor_id: Number(post.autor_id), resumo: post.corpo },
      'Spam',
    );
}
