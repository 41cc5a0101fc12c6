import { listarOrcamentosSemGarantia, montarRegistro, proporGarantia } from '@/features/garantias/registro';
import { registrarContato } from '@/features/orcamentos/aguardando/aguardando';
import { aprovarNoAparelho } from '@/features/orcamentos/aprovacao/presencial';
import { duplicarOrcamento } from '@/features/orcamentos/duplicar';
import { adicionarOferta, removerOferta } from '@/features/orcamentos/ofertas';
import { agendarDaAprovacao } from '@/features/orcamentos/ordens';
import { lerCrm, salvarCrm } from '@/features/pipeline/leads';
import { excluirOrcamento, gravarStatus } from '@/negocio/orcamentos/orcamentos';
import { excluirOpcao, lerVersoes, marcarRecomendada, salvarNovaOpcao } from '@/negocio/orcamentos/versoes';
import { TRANSICOES_ORCAMENTO } from '@/registros/status/orcamentos';
import { doStatus } from '@/registros/status/tabela';
import { type Cena, direta, escolher, textosDe, umDe, vivo } from './cena';

export const POR_APROVAR = `${vivo} AND status NOT IN ('aprovado', 'aceito')`;

const PARTES = ['itens', 'pacotes', 'condicoes_pagamento', 'clausulas', 'fotos'].map((parte) => `orcamento_${parte}`);
export const textosDasPartes = (c: Cena, orcamento: number) => textosDe(c, 'orcamento_id', orcamento, ...PARTES);

export const orcamentos = {
  async excluirOrcamento(c: Cena) {
    const orcamento = await escolher(c, 'orcamentos', POR_APROVAR);
    if (!orcamento) return;
    c.esquecer(...Object.values(orcamento));
    await excluirOrcamento(c.bd, orcamento.id);
  },
  async duplicarOrcamento(c: Cena) {
    const orcamento = await escolher(c, 'orcamentos');
    if (!orcamento) return;
    c.repetir(orcamento.tipo_servico, ...(await textosDasPartes(c, orcamento.id)));
    await duplicarOrcamento(c.bd, orcamento.id, 1);
  },
  async anotarOrigem(c: Cena) {
    const orcamento = await escolher(c, 'orcamentos');
    if (!orcamento) return;
    const { motivo, origem } = await lerCrm(c.bd, orcamento.id);
    await c.demorar();
    c.esquecer(origem);
    await salvarCrm(c.bd, orcamento.id, { motivo, origem: c.digitar() }, { motivo, origem });
  },
  registrarGarantia: direta(async (c) => {
    const orcamento = umDe(await listarOrcamentosSemGarantia(c.bd), c.a);
    if (!orcamento) return;
    const propostas = await proporGarantia(c.bd, orcamento.id);
    await c.app.registrarGarantia(c.bd, montarRegistro(crypto.randomUUID(), orcamento, propostas, c.digitar()));
  }),
  async novaVersao(c: Cena) {
    const orcamento = await escolher(c, 'orcamentos');
    if (orcamento) await salvarNovaOpcao(c.bd, orcamento.id, c.digitar(orcamento.tipo_servico));
  },
  async recomendarVersao(c: Cena) {
    const versao = await escolher(c, 'orcamento_pacotes', 'true');
    if (versao) await marcarRecomendada(c.bd, versao.id, !versao.recomendado);
  },
  async excluirVersao(c: Cena) {
    const versao = await escolher(c, 'orcamento_pacotes', 'true');
    if (!versao) return;
    c.esquecer(versao.nome);
    await excluirOpcao(c.bd, versao.id);
  },
  async novaOferta(c: Cena) {
    const orcamento = await escolher(c, 'orcamentos');
    const item = await escolher(c, 'catalogo');
    if (!orcamento || !item) return;
    await adicionarOferta(c.bd, orcamento.id, {
      produto: { id: item.id, descricao: c.digitar(orcamento.tipo_servico), preco: 10, unidade: 'un', tipo: 'produto' },
      extras: [],
      tipo: c.b % 2 ? 'combo' : 'item',
      sobConsulta: c.b % 3 === 0,
      preco: '',
      desconto: '',
      quantidade: '1',
      chamada: '',
      motivo: '',
    });
  },
  async retirarOferta(c: Cena) {
    const oferta = await escolher(c, 'orcamento_itens', 'opcional = 1');
    if (!oferta) return;
    c.esquecer(oferta.descricao);
    await removerOferta(c.bd, oferta.id);
  },
  async mudarStatusDoOrcamento(c: Cena) {
    const orcamento = await escolher(c, 'orcamentos');
    const [destino] = doStatus(TRANSICOES_ORCAMENTO, String(orcamento?.status)) ?? [];
    if (orcamento && destino) await gravarStatus(c.bd, orcamento.id, destino);
  },
  async assinarOrcamento(c: Cena) {
    const orcamento = await escolher(c, 'orcamentos', `${vivo} AND server_id AND status IN ('rascunho', 'enviado')`);
    if (!orcamento) return;
    const versoes = await lerVersoes(c.bd, orcamento.id);
    const versaoId = (versoes.length > 1 && versoes[c.b % versoes.length]?.id) || null;
    await aprovarNoAparelho(c.bd, orcamento.id, { nome: 'Cliente', assinatura: null, versaoId });
  },
  desfazerAprovacao: direta(async (c) => {
    const orcamento = await escolher(c, 'orcamentos', `${vivo} AND server_id AND status IN ('aprovado', 'aceito')`);
    if (!orcamento?.server_id) return;
    // Its order goes, too.
    c.esquecer(orcamento.titulo, orcamento.referencia, `Orçamento ${orcamento.numero}`);
    await c.app.desfazerAprovacao(c.bd, { id: orcamento.id, server_id: orcamento.server_id });
  }),
  async agendarOsDoOrcamento(c: Cena) {
    const os = await escolher(c, 'os', `${vivo} AND orcamento_id AND status = 'aberta' AND data_prevista IS NULL`);
    if (os) await agendarDaAprovacao(c.bd, os.id, { data: '2030-03-04', hora: '08:00', duracao: 60, tecnicoId: null });
  },
  async cobrarResposta(c: Cena) {
    const orcamento = await escolher(c, 'orcamentos');
    if (orcamento) await registrarContato(c.bd, orcamento);
  },
};
