import type { Armazem } from '@service/base/armazem';
import { PLATAFORMA } from '@service/base/correio';
import { dia } from '@service/base/dias';
import type { Rotas } from '@service/base/http';
import { emUm, ORCAMENTO_ESPERANDO } from '@service/features/inicio/situacao';
import { lerLotes } from '@service/sync/lotes';
import { plural } from '@/ui/textos/formatos';
import { lerAuditoria } from './auditoria';
import { haDias, numerosDasEmpresas, online, somar, todasAsEmpresas, todosOsUsuarios } from './cadastros';
import { DOCUMENTOS } from './empresas';
import { medirBanco } from './saude';
import { contarLotes, inicioDeHoje, porCento } from './sincronizacao';

const deTodas = (armazem: Armazem, tabela: string) =>
  numerosDasEmpresas(armazem).flatMap((empresa) => armazem.listar(empresa, tabela));
const comStatus = (lista: Record<string, unknown>[], qual: string) =>
  lista.filter(({ status }) => status === qual).length;

/** How often each value of a field occurs, the most frequent first. */
function frequencias(lista: Record<string, unknown>[], campo: string) {
  const valores = lista.map((item) => item[campo]).filter(Boolean);
  return [...new Set(valores)]
    .map((valor) => ({ [campo]: valor, total: valores.filter((outro) => outro === valor).length }))
    .sort((a, b) => b.total - a.total);
}

function ultimosMeses() {
  const [ano = 0, mes = 0] = dia(0).split('-').map(Number);
  return [6, 5, 4, 3, 2, 1].map((atras) => new Date(Date.UTC(ano, mes - atras)).toISOString().slice(0, 7));
}

/** The platform's figures, counted from what the service holds. */
export const rotasDosNumeros: Rotas = ({ app, armazem }) => {
  const ticketsPendentes = () => comStatus(armazem.listar(PLATAFORMA, 'ia_tickets'), 'pendente');
  const novas = () => todasAsEmpresas(armazem).filter(({ created_at = '' }) => created_at > haDias(7)).length;
  const ativosHa = (dias: number) =>
    todosOsUsuarios(armazem).filter(({ last_seen_at }) => (last_seen_at ?? '') > haDias(dias)).length;

  app.get('/api/app/dev/dashboard', (c) => {
    const empresas = todasAsEmpresas(armazem);
    const usuarios = todosOsUsuarios(armazem);
    const acoes = lerAuditoria(armazem);
    const deHoje = (lista: Record<string, unknown>[]) =>
      lista.filter((item) => String(item.criado_em ?? item.created_at ?? '') >= inicioDeHoje()).length;
    return c.json({
      versao_plataforma: process.env.npm_package_version ?? '1.0.0',
      timestamp: armazem.agora(),
      saude: { db: true, response_ms: medirBanco(armazem).response_ms },
      empresas: {
        total: empresas.length,
        ativas: comStatus(empresas, 'ativa'),
        pendentes: comStatus(empresas, 'pendente'),
        novas_7dias: novas(),
      },
      usuarios: {
        total: usuarios.length,
        ativos: comStatus(usuarios, 'ativo'),
        online_agora: usuarios.filter(({ last_seen_at }) => online(last_seen_at)).length,
      },
      hoje: {
        ...Object.fromEntries(DOCUMENTOS.map((tabela) => [tabela, deHoje(deTodas(armazem, tabela))])),
        logins: deHoje(acoes.filter(({ acao }) => acao === 'login')),
        posts: deHoje(armazem.listar(PLATAFORMA, 'rede_posts')),
        acoes_audit: deHoje(acoes),
      },
      ultima_acao: acoes[0] ?? null,
      ia_tickets_pendentes: ticketsPendentes(),
    });
  });

  app.get('/api/app/dev/stats', (c) => {
    const empresas = todasAsEmpresas(armazem);
    const usuarios = todosOsUsuarios(armazem);
    const orcamentos = deTodas(armazem, 'orcamentos');
    const lotes = lerLotes(armazem);
    const horas = lerAuditoria(armazem).map(({ created_at }) => (new Date(created_at).getUTCHours() + 21) % 24);
    return c.json({
      empresas: { total: empresas.length, ativas: comStatus(empresas, 'ativa') },
      usuarios: {
        ativos_7d: ativosHa(7),
        ativos_30d: ativosHa(30),
        por_plataforma: frequencias(usuarios, 'device_platform'),
        por_versao: frequencias(usuarios, 'app_version'),
        por_dispositivo: frequencias(usuarios, 'device_model'),
      },
      orcamentos: {
        total: orcamentos.length,
        media_por_empresa: (orcamentos.length / empresas.length).toFixed(1),
        por_status: frequencias(orcamentos, 'status'),
        por_mes: ultimosMeses().map((mes) => {
          const doMes = orcamentos.filter(({ criado_em }) => String(criado_em).startsWith(mes));
          return { mes, total: doMes.length, valor_total: somar(doMes, ({ total }) => Number(total) || 0) };
        }),
        top_empresas: empresas
          .map(({ id_empresa, nome }) => ({ id_empresa, nome, total: armazem.listar(id_empresa, 'orcamentos').length }))
          .filter(({ total }) => total > 0)
          .sort((a, b) => b.total - a.total)
          .slice(0, 5),
      },
      sync: {
        total: lotes.length,
        taxa_sucesso: lotes.length
          ? porCento(lotes.filter(({ erros }) => erros.length === 0).length, lotes.length)
          : null,
        media_itens: lotes.length ? Math.round(contarLotes(lotes).total / lotes.length) : null,
      },
      atividade: {
        por_hora: Array.from({ length: 24 }, (_, hora) => ({ hora, total: horas.filter((h) => h === hora).length })),
      },
    });
  });

  app.get('/api/app/dev/insights', (c) => {
    const { erros, total } = contarLotes(lerLotes(armazem).filter(({ created_at }) => created_at > haDias(1)));
    const esperando = deTodas(armazem, 'orcamentos').filter((um) => emUm(um, ORCAMENTO_ESPERANDO)).length;
    const achados = [
      [
        erros,
        porCento(erros, total) > 5 ? 'critico' : 'aviso',
        'sync-alert',
        'sync',
        'alteração recusada',
        'alterações recusadas',
        `De ${total} enviadas nas últimas 24 horas. O Monitor de Sync mostra os motivos.`,
      ],
      [
        ticketsPendentes(),
        'aviso',
        'headset',
        'usuarios',
        'pergunta sem resposta',
        'perguntas sem resposta',
        'A assistente não soube responder e passou para o suporte.',
      ],
      [novas(), 'sucesso', 'domain', 'plataforma', 'empresa nova', 'empresas novas', 'Cadastros dos últimos 7 dias.'],
      [
        ativosHa(7),
        'info',
        'account-group-outline',
        'usuarios',
        'usuário ativo',
        'usuários ativos',
        'Abriram o aplicativo nos últimos 7 dias.',
      ],
      [
        esperando,
        'info',
        'clipboard-text-outline',
        'orcamentos',
        'orçamento em espera',
        'orçamentos em espera',
        'Aguardam a resposta do cliente.',
      ],
    ] as const;
    const insights = achados
      .filter(([quantos]) => quantos > 0)
      .map(([quantos, tipo, icone, categoria, um, varios, descricao]) => ({
        tipo,
        icone,
        categoria,
        descricao,
        titulo: plural(quantos, um, varios),
      }));
    return c.json({ insights, total: insights.length, gerado_em: armazem.agora() });
  });
};
