import type { Armazem } from '@service/base/armazem';
import { PLATAFORMA } from '@service/base/correio';
import { semearDemo } from '@service/demo';
import { lerArtigos } from '@service/features/ajuda/acervo';
import { lerPagina } from '@service/features/rede/membros';
import { criarServico, type Servico } from '@service/servidor';
import { afterAll, beforeAll, describe, expect, test, vi } from 'vitest';
import type { Banco } from '@/core/db/banco';
import { mesmoValor } from '@/core/db/diferencas';
import { temColuna } from '@/core/db/esquema';
import { type Registro, recortar } from '@/core/db/linhas';
import { lerCompromisso, salvarCompromisso } from '@/features/agenda/compromisso/compromissos';
import { abrirFormulario as abrirCompromisso } from '@/features/agenda/compromisso/formulario';
import { lerParaEditar, salvar as salvarAgenda } from '@/features/agenda/editarConfiguracao';
import { carregarEquipes, type Equipe } from '@/features/agenda/equipes/equipes';
import type { EventoAgenda } from '@/features/agenda/eventos';
import { type Membro, salvarMembro } from '@/features/agenda/gestao/membros';
import { reagendarPorDrag, remarcar } from '@/features/agenda/remarcar/remarcar';
import type { ArtigoEditavel, BannerEditavel } from '@/features/ajuda/conteudo/conteudo';
import { abrirCategoria, salvarCategoria } from '@/features/catalogo/categorias/categorias';
import { abrirFormulario as abrirProduto } from '@/features/catalogo/formulario';
import { abrirItem, salvarItem } from '@/features/catalogo/item/edicao';
import { alterarItem, type CabecalhoComPrecos, salvarCabecalho } from '@/features/catalogo/kits/kits';
import { salvarCliente } from '@/features/clientes/clientes';
import { gravarConfig, lerDocumento } from '@/features/documentos/documento';
import { type ClausulaDoBanco, salvarClausula } from '@/features/editorDeOrcamento/clausulas/banco';
import { type CondicaoGuardada, saveCondicao } from '@/features/editorDeOrcamento/condicoes/condicoes';
import { lerOrcamento } from '@/features/editorDeOrcamento/estado/orcamento';
import { type Foto, legendarFoto } from '@/features/editorDeOrcamento/fotos/fotos';
import { lerReserva, saveAgendamento } from '@/features/editorDeOrcamento/reserva/reservas';
import { abrirFormulario as abrirConta } from '@/features/empresa/contas/regras';
import type { Taxas } from '@/features/empresa/taxas/tabelas';
import { abrirFormulario as abrirUsuario } from '@/features/empresa/usuarios/regras';
import { buscarUsuario, salvarUsuario } from '@/features/empresa/usuarios/usuarios';
import type { Equipamento } from '@/features/equipamentos/equipamentos';
import { agendarDaAprovacao } from '@/features/orcamentos/ordens';
import { alternarObrigatorio, alternarTarefa } from '@/features/ordens/checklist/tarefas';
import { abrirEquipamento, salvarEquipamento } from '@/features/ordens/equipamentos/equipamentos';
import { alternarExecutado, salvarUtilizada } from '@/features/ordens/itens/itens';
import { aplicarStatus } from '@/features/ordens/situacao';
import type { Perfil } from '@/features/perfil/perfil';
import { lerCrm, salvarCrm } from '@/features/pipeline/leads';
import type { Anuncio } from '@/features/plataforma/anuncios/anuncios';
import { abrirProjeto } from '@/features/projetos/anfitriao/abertura';
import { comecarEdicao } from '@/features/projetos/anfitriao/edicao';
import { buscarRecibo } from '@/features/recibos/consultas';
import { abrirRecibo } from '@/features/recibos/formulario/dados';
import { salvarRecibo } from '@/features/recibos/recibos';
import type { Formulario } from '@/features/rede/empresa/formulario';
import { editarBanner } from '@/features/site/banners/banners';
import { gravarConfigLocal, lerRotaConfig } from '@/negocio/operacao/configuracao';
import { salvarEdicaoOs } from '@/negocio/ordens/edicao';
import type { ItemDaOs, Tarefa } from '@/negocio/ordens/registros';
import { MENSAGENS } from '@/negocio/visitas/mensagens';
import { abrirServico } from '../node/servico';
import { ligarTelefone, type Telefone } from '../node/telefone';
import type * as aplicativo from './aplicativo';

// Two people have one record open and change different fields of it: without signal, or one after the other.

/** Where a browser keeps the reminders, which follow some of these edits. */
vi.stubGlobal('localStorage', { getItem: () => null, setItem: () => undefined });

type Linha = Registro & { id: number };
type Aplicativo = typeof aplicativo;
type Fone = Telefone & { app: Aplicativo };

type Caso = {
  /** The record as both find it; one that every company has needs none. */
  de?: Registro;
  /** What each changes in his form, and where that differs, what the record then holds. */
  um: Registro;
  outro: Registro;
  umGuarda?: Registro;
  outroGuarda?: Registro;
  /** Changes these fields in the record's form, which shows `aberto`, and saves. */
  editar: (bd: Banco, aberto: Linha, campos: never, app: Aplicativo) => Promise<unknown>;
  /** Why one save counts as a whole: the last one, unless that becomes a record of its own. */
  inteiro?: string;
  ultimaVaiParaCopia?: true;
  /** The queue does not carry it: it is always saved with signal. */
  foraDaFila?: true;
  /** How a screen gets the record, and where the service keeps it: unless said, both have it in the table. */
  ler?: (bd: Banco, app: Aplicativo, id: number) => Promise<object | undefined>;
  guardado?: (armazem: Armazem) => Registro | undefined;
};

const SO_INTEIRO = 'the service is only known to take all of its fields';
const AUTOR = { empresaId: 1, podeVerValores: true };
const DIA = '2030-05-02';

const debitosDe = (taxas: Taxas) => Object.fromEntries(taxas.map(({ nome, debito }) => [nome, debito]));

type Loja = { renovar: () => Promise<unknown>; update: (campos: Registro) => void; save: () => Promise<unknown> };
type Abertas = { getState: () => Record<string, { config?: object } | undefined> };

/** What the company's documents look like and say: a store holds it, and a screen renews it before showing it. */
const doDocumento = (abrir: (app: Aplicativo) => [Loja, Abertas]) => ({
  async ler(_bd: Banco, app: Aplicativo) {
    const [loja, abertas] = abrir(app);
    await loja.renovar();
    return abertas.getState().global?.config;
  },
  editar(_bd: Banco, _aberto: Linha, campos: Registro, app: Aplicativo) {
    const [loja] = abrir(app);
    loja.update(campos);
    return loja.save();
  },
});

const CASOS: Readonly<Record<string, Caso>> = {
  clientes: {
    de: { nome: 'Ana', tipo: 'pf', email: 'a@x.br', observacoes: 'Portão azul' },
    um: { email: 'ana@x.br' },
    outro: { observacoes: 'Portão verde' },
    editar: (bd, antes, campos: Registro) => {
      const formulario = { ...recortar(antes, ['nome', 'email', 'observacoes']), ...campos };
      return salvarCliente(bd, antes.id, { antes, cliente: formulario, enviado: formulario });
    },
  },
  catalogo: {
    de: { descricao: 'Câmera', tipo: 'produto', preco: 10, marca: 'Um', detalhes: '' },
    um: { marca: 'Dois' },
    outro: { preco: '12' },
    async editar(bd, { id }, campos: Registro) {
      const aberto = await abrirItem(bd, id);
      if (!aberto) throw new Error('no such item');
      await salvarItem(bd, aberto, { ...aberto, dados: { ...abrirProduto(aberto.item), ...campos } }, AUTOR);
    },
  },
  catalogo_specs: {
    inteiro: SO_INTEIRO,
    de: { catalogo_id: 1, chave: 'Peso', valor: '2 kg', ordem: 3 },
    um: { chave: 'Peso bruto' },
    outro: { valor: '3 kg' },
    async editar(bd, spec, campos: Registro) {
      const aberto = await abrirItem(bd, Number(spec.catalogo_id));
      if (!aberto) throw new Error('no such item');
      const com = (esta: Registro) => aberto.specs.map((uma) => (uma.id === spec.id ? { ...uma, ...esta } : uma));
      const edicao = { ...aberto, dados: abrirProduto(aberto.item), specs: com({ ...spec, ...campos }) };
      await salvarItem(bd, { ...aberto, specs: com(spec) }, edicao, AUTOR);
    },
  },
  catalogo_categorias: {
    de: { nome: 'Alarmes sem fio', tipo: 'outros', ativo: 1, destaque_menu: 0 },
    um: { descricao: 'Sensores e sirenes' },
    outro: { destaque_menu: true },
    async editar(bd, { id }, campos: Registro) {
      const { dados } = (await abrirCategoria(bd, id)) ?? {};
      if (dados) await salvarCategoria(bd, id, { ...dados, ...campos }, dados);
    },
  },
  kits: {
    inteiro: SO_INTEIRO,
    de: { nome: 'Portaria', tipo: 'servico', markup_percent: 10 },
    um: { descricao: 'Com fechadura' },
    // Prices travel only when they change: they survive a new description, though not the other way round.
    umGuarda: { descricao: 'Com fechadura', markup_percent: 20 },
    outro: { markup_percent: 20 },
    editar: (bd, kit, campos: Partial<CabecalhoComPrecos>) => {
      const aoAbrir = { ...(kit as unknown as CabecalhoComPrecos), descricao: '' };
      return salvarCabecalho(bd, kit.id, { ...aoAbrir, ...campos }, aoAbrir);
    },
  },
  kit_itens: {
    de: { kit_id: 2, descricao: 'Cabo', quantidade: 1, preco_unit: 5, unidade: 'm' },
    um: { quantidade: 3 },
    outro: { preco_unit: 6 },
    editar: (bd, { id }, campos: Registro) => alterarItem(bd, id, campos),
  },
  usuarios: {
    de: { nome: 'Téo', email: 'teo@x.br', telefone: '1', permissoes: ['clientes', 'financeiro'], ativo: 1 },
    um: { telefone: '3199' },
    outro: { modulos: ['clientes'] },
    outroGuarda: { permissoes: ['clientes'] },
    async editar(bd, { id }, campos: Registro) {
      const usuario = await buscarUsuario(bd, id);
      const aoAbrir = usuario && abrirUsuario(usuario);
      if (aoAbrir) await salvarUsuario(bd, id, { ...aoAbrir, ...campos }, aoAbrir, true);
    },
  },
  recibos: {
    de: { numero: 'REC-77', cliente_nome: 'Ana', valor: 10, forma_pagamento: 'PIX', status_recibo: 'recebido' },
    um: { observacoes: 'Pago na obra', orcamento: { id: 1, numero: null, cliente_nome: null } },
    umGuarda: { observacoes: 'Pago na obra', id_orcamento: 1 },
    outro: { linhas: [{ chave: 1, forma: 'Boleto', valor: '25', parcelas: 1 }] },
    outroGuarda: { valor: 25, forma_pagamento: 'Boleto' },
    async editar(bd, { id }, campos: Registro) {
      const lido = await buscarRecibo(bd, id);
      if (!lido) throw new Error('no such receipt');
      const aoAbrir = abrirRecibo(lido.recibo, lido.pagamentos, null, undefined);
      const linhas = [{ chave: 0, forma: 'PIX', valor: '10', parcelas: 1 }];
      await salvarRecibo(bd, id, { ...aoAbrir, linhas, ...campos }, { ...aoAbrir, linhas });
    },
  },
  site_banners: {
    de: { nome: 'Natal', imagem: '/storage/a.jpg', ativo: true },
    um: { nome: 'Ano novo' },
    outro: { link: 'https://x.br' },
    editar: (bd, banner, campos: Registro) => {
      const aoAbrir = { nome: String(banner.nome), imagem: String(banner.imagem), imagem_mobile: null, link: null };
      return editarBanner(bd, banner.id, { ...aoAbrir, ...campos }, aoAbrir);
    },
  },
  orcamentos: {
    de: { numero: 'ORC-77', status: 'enviado', cliente_nome: 'Ana' },
    um: { origem: 'Site' },
    outro: { motivo: 'Preço' },
    umGuarda: { origem_lead: 'Site' },
    outroGuarda: { motivo_perda: 'Preço' },
    async editar(bd, { id }, campos: Registro) {
      const aoAbrir = await lerCrm(bd, id);
      await salvarCrm(bd, id, { ...aoAbrir, ...campos }, aoAbrir);
    },
  },
  os: {
    de: { numero: 'OS-77', titulo: 'Câmeras', status: 'aberta' },
    um: { titulo: 'Câmeras e alarme' },
    outro: { notas_tecnico: 'Levar escada' },
    editar: (bd, os, campos: Registro) => salvarEdicaoOs(bd, os.id, os, campos),
  },
  agenda_compromissos: {
    de: { titulo: 'Reunião', data: DIA, hora: '10:00', duracao_min: 60, status: 'agendado' },
    um: { titulo: 'Reunião de obra' },
    outro: { local: 'Escritório' },
    async editar(bd, { id }, campos: Registro) {
      const base = await lerCompromisso(bd, id);
      if (!base) throw new Error('no such appointment');
      const dados = { ...abrirCompromisso(base, []), lembrete: 0, ...campos };
      await salvarCompromisso(bd, { dados, tecnicos: [], base });
    },
  },
  os_itens: {
    de: { os_id: 1, tipo: 'material', descricao: 'Cabo', quantidade: 10, quantidade_utilizada: 8, executado: 0 },
    um: { executado: 1 },
    outro: { quantidade_utilizada: 12.5 },
    editar: (bd, item, { quantidade_utilizada }: Registro) =>
      quantidade_utilizada
        ? salvarUtilizada(bd, item.id, String(quantidade_utilizada))
        : alternarExecutado(bd, item as unknown as ItemDaOs),
  },
  agenda_visitas: {
    inteiro: 'an hour is promised for its day, while a card that is dragged keeps the hour',
    de: { titulo: 'Telhado', origem_tipo: 'avulsa', data: DIA, janela_inicio: '10:00', status: 'agendado' },
    um: { data: '2030-05-06' },
    umGuarda: { data: '2030-05-06', janela_inicio: '15:00' },
    outro: { hora: '15:00' },
    outroGuarda: { janela_inicio: '15:00' },
    editar(bd, visita, { data = DIA, hora }: { data?: string; hora?: string }) {
      if (hora) return remarcar(bd, visita, { data, hora, escolha: 'exato', chegadaAte: '' }, true);
      const evento = { fonte: 'agenda_visita', id: visita.id } as EventoAgenda;
      return reagendarPorDrag(bd, evento, data, true);
    },
  },
  equipe_membros: {
    inteiro: SO_INTEIRO,
    de: { nome: 'Bia', cor_agenda: '#00B7C2', status: 'ativo' },
    um: { telefone: '3199' },
    outro: { cargo: 'Técnica' },
    editar: (bd, membro, campos: Registro) => {
      const aoAbrir = membro as unknown as Membro;
      return salvarMembro(bd, aoAbrir, { ...aoAbrir, ...campos });
    },
  },
  empresa_clausulas: {
    inteiro: SO_INTEIRO,
    de: { titulo: 'Multa', texto: '2%', categoria: 'Pagamento', ativo: 1, ordem: 0 },
    um: { titulo: 'Multa por atraso' },
    outro: { texto: '1%' },
    editar: (bd, clausula, campos: Registro) => {
      const aoAbrir = clausula as unknown as ClausulaDoBanco;
      return salvarClausula(bd, { ...aoAbrir, ...campos }, aoAbrir);
    },
  },
  os_checklist: {
    de: { os_id: 1, item: 'Testar câmeras', concluido: 0, obrigatorio: 0, ordem: 9 },
    um: { concluido: 1 },
    outro: { obrigatorio: 1 },
    editar: (bd, tarefa, { concluido }: Registro) =>
      (concluido ? alternarTarefa : alternarObrigatorio)(bd, tarefa as unknown as Tarefa),
  },
  os_equipamentos: {
    inteiro: SO_INTEIRO,
    de: { os_id: 1, tipo: 'camera', modelo: 'A', numero_serie: '' },
    um: { modelo: 'B' },
    outro: { numero_serie: '123' },
    editar: (bd, equipamento, campos: Registro) =>
      salvarEquipamento(bd, 1, { ...abrirEquipamento(equipamento as object), ...campos }, equipamento),
  },
  orcamento_agendamentos: {
    de: { orcamento_id: 1, data_execucao: DIA, hora_inicio: '09:00', hora_fim: '10:00', status: 'agendado' },
    um: { anotacoes: 'Levar escada' },
    outro: { data: '2030-05-06', inicio: '14:00' },
    outroGuarda: { data_execucao: '2030-05-06', hora_inicio: '14:00', hora_fim: '15:00' },
    async editar(bd, { orcamento_id }, campos: Registro) {
      const orcamento = await lerOrcamento(bd, { id: Number(orcamento_id) });
      const aoAbrir = orcamento && (await lerReserva(bd, orcamento.id));
      if (aoAbrir) await saveAgendamento(bd, orcamento, { ...aoAbrir, ...campos }, aoAbrir);
    },
  },
  orcamento_condicoes_pagamento: {
    inteiro: SO_INTEIRO,
    de: { orcamento_id: 1, titulo: 'À vista em PIX', forma_entrada: 'PIX', notas: '' },
    um: { notas: 'Com recibo' },
    outro: { titulo: 'À vista em Dinheiro', forma_entrada: 'Dinheiro' },
    async editar(bd, condicao, campos: Registro) {
      const orcamento = await lerOrcamento(bd, { id: Number(condicao.orcamento_id) });
      const aoAbrir = condicao as unknown as CondicaoGuardada;
      const escolhas = recortar(condicao, ['titulo', 'forma_entrada', 'notas']);
      if (orcamento) await saveCondicao(bd, orcamento, { ...escolhas, ...campos }, aoAbrir);
    },
  },
  orcamento_fotos: {
    inteiro: SO_INTEIRO,
    de: { orcamento_id: 1, uri: '/storage/a.jpg', titulo: 'Antes', descricao: '' },
    um: { titulo: 'Fachada' },
    outro: { descricao: 'Com andaime' },
    async editar(bd, foto, campos: Registro) {
      const orcamento = await lerOrcamento(bd, { id: Number(foto.orcamento_id) });
      const aoAbrir = foto as unknown as Foto;
      if (orcamento) await legendarFoto(bd, orcamento, aoAbrir, { ...aoAbrir, ...campos });
    },
  },
  projetos_2d: {
    inteiro: 'a drawing is one work',
    ultimaVaiParaCopia: true,
    de: { nome: 'Casa', id_cliente: 1, status: 'rascunho', dados: { refCatalogo: 2 }, revisao: 1 },
    um: { textos: ['Portão'] },
    outro: { textos: ['Muro'] },
    umGuarda: { revisao: 2, dados: { refCatalogo: 2, textos: ['Portão'] } },
    outroGuarda: { revisao: 2, dados: { refCatalogo: 2, textos: ['Muro'] } },
    async editar(bd, { id }, campos: Registro) {
      const aberto = await abrirProjeto(bd, id);
      if (typeof aberto !== 'object') throw new Error('no such project');
      await comecarEdicao(bd, aberto).salvar({ ...aberto.desenho, ...campos });
    },
  },
  orcamento_config: {
    inteiro: 'the service may keep nothing else',
    de: { orcamento_id: 1, link_whatsapp: true, aprovacao_online: true },
    um: { link_whatsapp: false },
    outro: { aprovacao_online: false },
    ler: async (bd) => (await lerDocumento(bd, 1))?.config,
    editar: (bd, _aberta, campos: Registro) => gravarConfig(bd, 1, campos),
  },
  rota_config: {
    um: { km_por_litro: 12 },
    outro: { preco_combustivel: 7 },
    ler: lerRotaConfig,
    guardado: (armazem) => armazem.lerAjuste(1, 'rota_config'),
    editar: (bd, _aberta, campos: Registro) => gravarConfigLocal(bd, 'rota_config', campos),
  },
  agenda_config: {
    um: { a_caminho: 'Já saí.', jornada_min: 510 },
    outro: { confirmar: 'Pode ser?', duracao_padrao_min: 45 },
    async ler(bd) {
      const { form, mensagens } = await lerParaEditar(bd);
      return { ...form, ...mensagens };
    },
    guardado(armazem) {
      const { mensagens, ...config } = armazem.lerAjuste<Registro>(1, 'agenda_config') ?? {};
      return { ...config, ...(mensagens as object) };
    },
    async editar(bd, _aberta, { a_caminho, confirmar, ...campos }: Record<string, string>) {
      const lido = await lerParaEditar(bd);
      const mensagens = { ...lido.mensagens, ...(a_caminho ? { a_caminho } : { confirmar }) };
      const form = { ...lido.form, ...campos };
      await salvarAgenda(bd, { form, mensagens, lido, modelos: MENSAGENS, podeAlterar: true });
    },
  },
  empresa: {
    um: { slogan: 'Luz em dia' },
    outro: { telefone: '(31) 3222-1111' },
    ler: (bd, { empresa }) => empresa.buscarEmpresa().then(() => empresa.lerEmpresa(bd)),
    guardado: (armazem) => armazem.lerAjuste(1, 'empresa'),
    editar: (_bd, _aberta, campos: Registro, { empresa }) => empresa.salvarEmpresa(campos),
  },
  contas_bancarias: {
    de: { apelido: 'Reserva', banco_nome: 'Banco Um', agencia: '1', tipo_conta: 'corrente', padrao: false },
    um: { agencia: '4321' },
    outro: { chave_pix: 'contas@x.br' },
    editar(_bd, conta, campos: Registro, { contas }) {
      const aoAbrir = abrirConta(conta);
      return contas.editarConta(conta.id, { ...aoAbrir, ...campos }, aoAbrir);
    },
  },
  pdf_layout: {
    um: { cor_primaria: '#111111' },
    outro: { pdf_show_logo: false },
    ...doDocumento((app) => [app.lojaDeLayout(null), app.useLayouts]),
    guardado: (armazem) => armazem.lerAjuste<{ global: Registro }>(1, 'pdf_layout')?.global,
  },
  proposta_comercial: {
    foraDaFila: true,
    um: { validade_dias: 30 },
    outro: { garantia_termos: { texto: 'Um ano.' } },
    ...doDocumento((app) => [app.lojaDeProposta(null), app.usePropostas]),
    guardado: (armazem) => armazem.lerAjuste<{ global: Registro }>(1, 'proposta_comercial')?.global,
  },
  site_paginas: {
    foraDaFila: true,
    de: { titulo: 'Sobre', conteudo: 'Desde 2010', status: 'rascunho' },
    um: { titulo: 'Quem somos' },
    outro: { conteudo: 'Desde 2009' },
    ler: async (_bd, { paginas }, id) => (await paginas.buscarPaginas()).paginas.find((pagina) => pagina.id === id),
    editar(_bd, pagina, campos: Registro, { paginas }) {
      const aoAbrir = { titulo: String(pagina.titulo), conteudo: String(pagina.conteudo) };
      return paginas.salvarPagina(pagina.id, { ...aoAbrir, ...campos }, aoAbrir);
    },
  },
  equipes: {
    foraDaFila: true,
    um: { nome: 'Obras' },
    outro: { cor: '#be185d' },
    ler: async (bd) => (await carregarEquipes(bd))[0],
    guardado: (armazem) => armazem.listar(1, 'equipes')[0],
    editar(bd, aberta, campos: Registro, { equipes }) {
      const equipe = aberta as unknown as Equipe;
      const membros = equipe.membros.map(({ id }) => id);
      return equipes.salvarEquipe(bd, equipe, { ...equipe, membros, ...campos });
    },
  },
  equipamentos_instalados: {
    foraDaFila: true,
    de: { id_cliente: 1, modelo: 'NVR', status: 'ativo' },
    um: { numero_serie: 'SN-1' },
    outro: { local_instalacao: 'Rack' },
    async editar(bd, { id, ...equipamento }, campos: Registro, { equipamentos }) {
      const clienteId = Number(equipamento.id_cliente);
      const cliente = (await equipamentos.clienteNoServico(bd, clienteId)) ?? 0;
      const aoAbrir = equipamentos.fichaDe({ id, ...equipamento } as Equipamento);
      await equipamentos.salvarEquipamento(
        bd,
        { clienteId, cliente, id, chave: '' },
        { ...aoAbrir, ...campos },
        aoAbrir,
      );
    },
  },
  empresa_perfil: {
    foraDaFila: true,
    um: { bio: 'Energia solar em Minas' },
    outro: { horario_atendimento: 'Das 8 às 18' },
    ler: async (_bd, { paginaDaEmpresa }) => paginaDaEmpresa.abrirFormulario(await paginaDaEmpresa.buscarParaEditar()),
    guardado: (armazem) => lerPagina(armazem, 1),
    editar: (_bd, aberta, campos: Registro, { paginaDaEmpresa }) =>
      paginaDaEmpresa.salvarPagina(
        { ...(aberta as unknown as Formulario), ...campos },
        aberta as unknown as Formulario,
      ),
  },
  perfil: {
    foraDaFila: true,
    um: { telefone: '(31) 3111-2222' },
    outro: { cargo: 'Diretora' },
    ler: (_bd, { perfil }) => perfil.carregarPerfil(null),
    guardado: (armazem) => armazem.listar(1, 'usuarios')[0],
    editar(_bd, aberto, campos: Registro, { perfil }) {
      const aoAbrir = aberto as unknown as Perfil;
      return perfil.salvarPerfil({ ...aoAbrir, ...campos }, aoAbrir, null);
    },
  },
  taxas_cartao: {
    foraDaFila: true,
    um: { Stone: 1.1 },
    outro: { Cielo: 1.2 },
    async ler(_bd, { taxas }) {
      const lidas = await taxas.buscarTaxasPublicadas();
      return { lidas, ...debitosDe(lidas) };
    },
    guardado: (armazem) => debitosDe(armazem.lerAjuste<Taxas>(1, 'taxas_cartao') ?? []),
    editar(_bd, aberto, campos: Record<string, number>, { taxas }) {
      const lidas = aberto.lidas as Taxas;
      const novas = lidas.map((maquina) => ({ ...maquina, debito: campos[maquina.nome] ?? maquina.debito }));
      return taxas.publicarTaxas(novas, lidas);
    },
  },
  novidades: {
    foraDaFila: true,
    um: { titulo: 'Agenda nova' },
    outro: { resumo: 'Mais rápida' },
    ler: async (_bd, { anuncios }) => (await anuncios.buscarAnuncios()).itens[0],
    guardado: (armazem) => armazem.listar(PLATAFORMA, 'novidades').at(-1),
    editar(_bd, aberto, campos: Registro, { anuncios }) {
      const anuncio = aberto as unknown as Anuncio;
      return anuncios.salvarAnuncio(anuncio, { ...anuncios.abrirFormulario(anuncio), ...campos });
    },
  },
  banners: {
    foraDaFila: true,
    um: { titulo: 'Natal' },
    outro: { ativo: false },
    ler: async (_bd, { ajuda }) => (await ajuda.buscarConteudo()).banners[0],
    guardado: (armazem) => armazem.listar(PLATAFORMA, 'banners')[0],
    editar(_bd, aberto, campos: Registro, { ajuda }) {
      const banner = aberto as unknown as BannerEditavel;
      return ajuda.salvarBanner({ ...banner, ...campos }, banner);
    },
  },
  ajuda_artigos: {
    foraDaFila: true,
    um: { titulo: 'Primeiros passos' },
    outro: { blocos: [{ tipo: 'paragrafo', texto: 'Comece aqui.' }] },
    ler: async (_bd, { ajuda }) => (await ajuda.buscarConteudo()).artigos[0],
    guardado: (armazem) => lerArtigos(armazem)[0],
    editar(_bd, aberto, campos: Registro, { ajuda }) {
      const artigo = aberto as unknown as ArtigoEditavel;
      return ajuda.salvarArtigo({ ...artigo, ...campos }, artigo);
    },
  },
};

/** The row of the record that the service knows by this id. */
async function lerLinha({ bd }: Telefone, tabela: string, id = 0): Promise<Linha> {
  const coluna = temColuna(tabela, 'server_id') ? 'server_id' : 'id';
  const linha = await bd.getFirstAsync<Linha>(`SELECT * FROM ${tabela} WHERE ${coluna} = ?`, [id]);
  if (!linha) throw new Error(`${tabela} did not arrive`);
  return linha;
}

async function ligar(servico: Servico): Promise<Fone> {
  const telefone = await ligarTelefone(servico.endereco);
  return { ...telefone, app: await import('./aplicativo') };
}

describe.each([
  ['without signal; the first synchronises first', 0, false],
  ['without signal; the second synchronises first', 1, false],
  ['with signal; the first saves first', 0, true],
  ['with signal; the second saves first', 1, true],
])('%s', (_quando, primeiro, sinal) => {
  let servico: Servico;
  let fones: Fone[];
  const ids = new Map<string, number>();

  const ler = async (fone: Fone, tabela: string) => {
    const id = ids.get(tabela) ?? 0;
    const lido = (await CASOS[tabela]?.ler?.(fone.bd, fone.app, id)) ?? (await lerLinha(fone, tabela, id));
    return lido as Linha;
  };

  /** Opens all forms, and gives what saves those of some kinds. */
  async function abrir(fone: Fone, qual: 'um' | 'outro') {
    const abertos: [Caso, Linha][] = [];
    for (const [tabela, caso] of Object.entries(CASOS)) abertos.push([caso, await ler(fone, tabela)]);
    return async (pelaFila: boolean) => {
      for (const [caso, aberto] of abertos)
        if (!caso.foraDaFila === pelaFila) await caso.editar(fone.bd, aberto, caso[qual] as never, fone.app);
    };
  }

  beforeAll(async () => {
    servico = await criarServico({ semear: semearDemo });
    for (const [tabela, { de }] of Object.entries(CASOS))
      if (de) ids.set(tabela, servico.armazem.gravar(1, tabela, de).id);
    // Both also write what the platform shows to all companies.
    const [dona] = servico.armazem.listar(1, 'usuarios');
    servico.armazem.gravar(1, 'usuarios', { ...dona, acesso_plataforma: 'desenvolvedor' });
    const um = await ligar(servico);
    const outro = await ligar(servico);
    fones = [um, outro];
    for (const fone of fones) await fone.pull();
    const pessoas = [
      { fone: um, salvar: await abrir(um, 'um') },
      { fone: outro, salvar: await abrir(outro, 'outro') },
    ];
    if (primeiro) pessoas.reverse();
    if (!sinal) {
      servico.falhas.preparar({ caminho: '/api', tipo: 'cair', vezes: Number.POSITIVE_INFINITY });
      for (const { salvar } of pessoas) await salvar(true);
      servico.falhas.limpar();
    }
    for (const { fone, salvar } of pessoas) {
      if (sinal) await salvar(true);
      await salvar(false);
      await fone.fullSync();
    }
    for (const { fone } of pessoas) await fone.fullSync();
  }, 60_000);
  afterAll(() => servico.fechar());

  test.each(Object.entries(CASOS))(
    '%s',
    async (tabela, { de, um, outro, umGuarda = um, outroGuarda = outro, inteiro, ultimaVaiParaCopia, guardado }) => {
      const vale = Boolean(primeiro) === Boolean(ultimaVaiParaCopia) ? outroGuarda : umGuarda;
      const esperado = inteiro ? { ...de, ...vale } : { ...de, ...umGuarda, ...outroGuarda };
      const [a, b] = [await ler(fones[0] as Fone, tabela), await ler(fones[1] as Fone, tabela)];
      const { armazem } = servico;
      const noServico = guardado ? guardado(armazem) : armazem.ler(1, tabela, ids.get(tabela) ?? 0);
      for (const [campo, valor] of Object.entries(esperado).filter(([nome]) => !nome.endsWith('_id')))
        for (const [onde, registro] of Object.entries<Registro | undefined>({ a, b, noServico }))
          expect(mesmoValor(registro?.[campo], valor), `${campo} (${onde}): ${registro?.[campo]}`).toBe(true);
      expect(await fones[0]?.ler('SELECT * FROM sync_queue')).toEqual([]);
    },
  );
});

test('an edit that goes whole takes along what a synchronisation brought while its form was open', async () => {
  const servico = await abrirServico();
  const registros = Object.entries(CASOS)
    .filter(([, { inteiro }]) => inteiro === SO_INTEIRO)
    .map(([tabela, caso]) => ({ ...caso, tabela, id: servico.armazem.gravar(1, tabela, caso.de ?? {}).id }));
  const ana = await ligar(servico);
  const bia = await ligar(servico);
  await ana.pull();
  await bia.pull();
  const abertos = await Promise.all(registros.map(({ tabela, id }) => lerLinha(ana, tabela, id)));
  for (const { tabela, id, editar, um } of registros)
    await editar(bia.bd, await lerLinha(bia, tabela, id), um as never, bia.app);
  await bia.fullSync();
  await ana.fullSync();
  for (const [i, { editar, outro }] of registros.entries())
    await editar(ana.bd, abertos[i] as Linha, outro as never, ana.app);
  await ana.fullSync();
  for (const { tabela, id, um, outro, outroGuarda = outro } of registros)
    expect(servico.armazem.ler(1, tabela, id), tabela).toMatchObject({ ...um, ...outroGuarda });
});

test('who moves an appointment or an order that a colleague has moved is asked', async () => {
  const servico = await abrirServico();
  const compromisso = servico.armazem.gravar(1, 'agenda_compromissos', CASOS.agenda_compromissos?.de ?? {});
  const os = servico.armazem.gravar(1, 'os', { titulo: 'Portão', status: 'aberta', data_prevista: DIA });
  const fones = [await ligarTelefone(servico.endereco), await ligarTelefone(servico.endereco)];
  for (const fone of fones) await fone.pull();
  for (const [i, { bd, push }] of fones.entries()) {
    for (const [fonte, tabela, { id }] of [
      ['compromisso', 'agenda_compromissos', compromisso],
      ['os', 'os', os],
    ] as const) {
      const linha = await bd.getFirstAsync<Linha>(`SELECT id FROM ${tabela} WHERE server_id = ?`, [id]);
      await reagendarPorDrag(bd, { fonte, id: linha?.id, hora: null } as EventoAgenda, `2030-05-0${6 + i}`, true);
    }
    await push();
  }
  const recusas = await fones[1]?.ler<{ erro_msg: string }>('SELECT erro_msg FROM sync_queue ORDER BY id');
  expect(recusas?.map(({ erro_msg }) => JSON.parse(erro_msg).codigo)).toEqual(['edicao_conflito', 'os_conflito']);
  expect(servico.armazem.ler(1, 'agenda_compromissos', compromisso.id)).toMatchObject({ data: '2030-05-06' });
});

test.each([
  ['first', 0],
  ['last', 1],
])(
  'who books work that has begun, chooses a technician or rewords a clause and synchronises %s undoes nothing',
  async (_, vez) => {
    const servico = await abrirServico();
    const g = (tabela: string, registro: Registro) => servico.armazem.gravar(1, tabela, registro).id;
    const os = g('os', { numero: 'OS-77', titulo: 'Portão', status: 'aberta' });
    const deUmaHora = {
      data: DIA,
      janela_inicio: '10:00',
      janela_fim: '11:00',
      duracao_prevista_min: 60,
      dia_inteiro: 0,
    };
    const visita = g('agenda_visitas', {
      titulo: 'Telhado',
      origem_tipo: 'avaliacao',
      status: 'agendado',
      ...deUmaHora,
    });
    const orcamento = g('orcamentos', { numero: 'ORC-77', status: 'enviado', cliente_nome: 'Ana', total: 10 });
    g('orcamento_itens', {
      orcamento_id: orcamento,
      tipo: 'servico',
      descricao: 'Cerca',
      quantidade: 1,
      preco_unit: 10,
      total: 10,
    });
    g('orcamento_clausulas', { orcamento_id: orcamento, titulo: 'Prazo', texto: '30 dias', ordem: 0 });
    const fones = [await ligar(servico), await ligar(servico)] as const;
    for (const fone of fones) await fone.pull();

    const reescrever = async (fone: Fone, texto: string) => {
      const { id } = await lerLinha(fone, 'orcamentos', orcamento);
      const editor = await fone.app.abrirEditor(fone.bd, { id, isNew: false, usuarioId: 1 });
      editor?.mudar({ clausulas: [{ titulo: 'Prazo', texto }] });
      await editor?.salvar([]);
      await editor?.sair();
    };
    const [escritorio, campo] = fones;
    const aMarcar = await lerLinha(escritorio, 'os', os);
    await agendarDaAprovacao(escritorio.bd, aMarcar.id, { data: DIA, hora: '09:00', duracao: 60, tecnicoId: 1 });
    const aRemarcar = await lerLinha(escritorio, 'agenda_visitas', visita);
    const tecnico = { id: 2, nome: 'Tainá' };
    const mesmaHora = { data: DIA, hora: '10:00', escolha: 'manter', chegadaAte: '' } as const;
    await remarcar(escritorio.bd, aRemarcar, { ...mesmaHora, tecnico }, true);
    await reescrever(escritorio, '45 dias');
    await aplicarStatus(campo.bd, (await lerLinha(campo, 'os', os)).id, 'em_andamento');
    const aArrastar = await lerLinha(campo, 'agenda_visitas', visita);
    await reagendarPorDrag(campo.bd, { fonte: 'agenda_visita', id: aArrastar.id } as EventoAgenda, '2030-05-08', true);
    await reescrever(campo, '60 dias');

    const emOrdem = vez ? [campo, escritorio] : [escritorio, campo];
    for (const fone of [...emOrdem, ...emOrdem, ...emOrdem]) await fone.fullSync();
    expect(servico.armazem.ler(1, 'os', os)?.status).toBe('em_andamento');
    expect(servico.armazem.ler(1, 'agenda_visitas', visita)).toMatchObject({ data: '2030-05-08', tecnico_id: 2 });
    // Nobody's words are deleted: whoever sees both decides.
    const clausulas = servico.armazem.filhos(1, 'orcamento_clausulas', [orcamento]);
    expect(clausulas.map(({ texto }) => texto).sort()).toEqual(['45 dias', '60 dias']);
  },
);
