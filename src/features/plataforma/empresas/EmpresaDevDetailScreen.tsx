/*
 * Shows one company in full and lets the operator simulate, block, unblock or promote it. Two
 * queries feed the page: the company detail, which decides whether the page can be drawn, and the
 * affiliate record, which fills one card. `Cadastro` and `Pessoas` only lay out parts of the
 * detail. The buttons run entries of `ACOES` through one shared `useAcao`, and the entries that
 * change the company reload both queries afterwards, so what is shown comes from the service and
 * not from a local guess.
 */
import { alertar } from '@/platform/alertas';
import { confirmar } from '@/ui/folhas/confirmar';
import type { PropsTela } from '@/ui/navegacao/rotas';
import { SelosDaBarra } from '@/ui/tela/AppBar';
import { Carga } from '@/ui/tela/Carga';
import { Pagina } from '@/ui/tela/Pagina';
import { Tela } from '@/ui/tela/Tela';
import { useAcao } from '@/ui/tela/useAcao';
import { useAtualizar } from '@/ui/tela/useAtualizar';
import { useConsulta } from '@/ui/tela/useConsulta';
import { pontuar } from '@/ui/textos/formatos';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Badge } from '@/ui/widgets/Badge';
import { Button } from '@/ui/widgets/Button';
import { Cartao } from '@/ui/widgets/Cartao';
import { Dado } from '@/ui/widgets/Dado';
import { Texto } from '@/ui/widgets/Texto';
import { alertarFalha } from '../consultas';
import { COR } from '../cores';
import { formatDateTime } from '../formatos';
import { Numeros, Separados } from '../pecas';
import {
  bloquearEmpresa,
  buscarAfiliado,
  buscarEmpresa,
  corDaAcao,
  desbloquearEmpresa,
  type EmpresaDevDetalhe,
  localDe,
  promoverEmpresa,
  situacaoDaEmpresa,
} from './empresas';
import { iniciarSimulacao } from './simulacao';

/**
 * The trade name gets a row only when it differs from the legal name. Inactive users are not sent
 * but derived: 12 in total with 9 active shows 3. Without `docs` the whole documents card is left
 * out, rather than shown with zeros.
 */
const Cadastro = ({ empresa, docs }: Pick<EmpresaDevDetalhe, 'empresa' | 'docs'>) => (
  <>
    <Cartao titulo="DADOS">
      <Dado rotulo="Razão Social" valor={empresa.razao_social || '–'} />
      {empresa.nome_fantasia !== empresa.razao_social && <Dado rotulo="Nome Fantasia" valor={empresa.nome_fantasia} />}
      <Dado rotulo="CNPJ" valor={pontuar(empresa.cnpj, 'cpfCnpj')} />
      <Dado rotulo="Localização" valor={localDe(empresa)} />
      <Dado rotulo="Tipo" valor={empresa.tipo_pessoa || '–'} />
      <Dado rotulo="Cadastrada em" valor={formatDateTime(empresa.created_at)} />
      <Dado rotulo="Último acesso" valor={formatDateTime(empresa.ultimo_acesso)} />
      <Dado rotulo="Último visto" valor={formatDateTime(empresa.ultimo_visto)} />
    </Cartao>
    <Cartao titulo="USUÁRIOS">
      <Numeros
        de={[
          ['Total', empresa.total_usuarios, 'marca'],
          ['Ativos', empresa.usuarios_ativos, 'sucesso'],
          ['Inativos', empresa.total_usuarios - empresa.usuarios_ativos, 'neutro'],
        ]}
      />
    </Cartao>
    {docs && (
      <Cartao titulo="DOCUMENTOS">
        <Numeros
          de={[
            ['Orçamentos', docs.orcamentos, COR.ciano],
            ['OS', docs.os, 'aviso'],
            ['Contratos', docs.contratos, COR.roxo],
            ['Recibos', docs.recibos, 'sucesso'],
          ]}
        />
      </Cartao>
    )}
  </>
);

/**
 * Both cards are optional. The list of actions is tested with a ternary because `acoes?.length &&
 * …` would yield the number 0 for an empty list, and React Native cannot draw a bare number
 * outside a text element. Actions carry no id, so the row key joins their time and description.
 */
const Pessoas = ({ admin, ultimas_acoes: acoes }: Pick<EmpresaDevDetalhe, 'admin' | 'ultimas_acoes'>) => (
  <>
    {admin && (
      <Cartao titulo="ADMINISTRADOR">
        <Dado rotulo="Nome" valor={admin.nome} />
        <Dado rotulo="Email" valor={admin.email} />
        <Dado rotulo="Papel" valor={admin.papel || 'administrador'} />
        <Dado rotulo="Último login" valor={formatDateTime(admin.ultimo_login)} />
      </Cartao>
    )}
    {acoes?.length ? (
      <Cartao titulo="ÚLTIMAS AÇÕES">
        <Separados>
          {acoes.map(({ acao, descricao, usuario_nome, created_at }) => (
            <Linha key={created_at + descricao} topo>
              <Coluna flex gap={2}>
                <Texto linhas={2}>{descricao}</Texto>
                <Texto tipo="legenda">{`${usuario_nome} · ${formatDateTime(created_at)}`}</Texto>
              </Coluna>
              <Badge size="sm" label={acao} tom={corDaAcao(acao)} />
            </Linha>
          ))}
        </Separados>
      </Cartao>
    ) : null}
  </>
);

export function EmpresaDevDetailScreen({ navigation, route }: PropsTela<'DevEmpresaDetail'>) {
  const { id } = route.params;
  // `alertarFalha` tells the user and then throws again, so `useConsulta` still learns that the
  // load failed. An ended session passes through without an alert.
  const detalhe = useConsulta(() => buscarEmpresa(id).catch(alertarFalha()), { assunto: [id] });
  // Kept apart from the detail: `Carga` is given only `detalhe`, so this query does not hold back
  // the rest of the page. While it is loading, its card shows neither data nor the promote button,
  // since offering promotion would be premature before the answer is known.
  const afiliacao = useConsulta(() => buscarAfiliado(id), { assunto: [id] });
  // Shared by the refresh control and by the actions below. The two requests start together
  // instead of waiting for each other.
  const recarregar = () => Promise.all([detalhe.recarregar(), afiliacao.recarregar()]);
  const { refreshControl } = useAtualizar(recarregar, { sincronizar: false });
  const empresa = detalhe.dados?.empresa;
  const afiliado = afiliacao.dados;
  const nome = `"${empresa?.nome}"`;

  // Every entry asks for confirmation first and returns with nothing done when the operator
  // declines. In the three that change the company, the service call comes first, then the reload,
  // then the message, so a rejected call skips both later steps and no success is announced. The
  // keys also name the buttons, through `botao`.
  const ACOES = {
    async simular() {
      const pergunta = `Entrar na plataforma como administrador de ${nome}?\n\nUm banner vermelho ficará visível enquanto a simulação estiver ativa.`;
      if (!(await confirmar('Simular Login', pergunta, { sim: 'Simular' }))) return;
      // A false result needs no message here, because `iniciarSimulacao` has already told the
      // operator of a refusal or failure. Staying on this screen is enough.
      if (await iniciarSimulacao(id)) navigation.navigate('Home');
    },
    async bloquear() {
      const pergunta = `Tem certeza que deseja bloquear ${nome}?\n\nOs usuários desta empresa não conseguirão acessar o sistema.`;
      if (!(await confirmar('Bloquear empresa', pergunta, { sim: 'Bloquear', destrutivo: true }))) return;
      await bloquearEmpresa(id);
      await recarregar();
      alertar('Empresa bloqueada', `${nome} foi bloqueada com sucesso.`);
    },
    async desbloquear() {
      if (!(await confirmar('Desbloquear empresa', `Desbloquear ${nome}?`, { sim: 'Desbloquear' }))) return;
      await desbloquearEmpresa(id);
      await recarregar();
      alertar('Empresa desbloqueada', `${nome} foi desbloqueada.`);
    },
    async promover() {
      const pergunta = `Tornar ${nome} um afiliado? Um cupom e link exclusivos serão gerados.`;
      if (!(await confirmar('Promover a Afiliado', pergunta, { sim: 'Promover' }))) return;
      // The coupon and link for the message come from this response, so the message does not
      // depend on what the reload brings.
      const { codigo_cupom, slug_link } = await promoverEmpresa(id);
      await recarregar();
      alertar('Afiliado criado', `Cupom: ${codigo_cupom}\nLink: /r/${slug_link}`);
    },
  };
  // The action's own name serves as its row, which lets `ocupadaEm` tell which of the buttons is
  // at work.
  const acao = useAcao((qual: keyof typeof ACOES) => ACOES[qual](), { porLinha: (qual) => qual });
  // Only the pressed button shows the spinner, but all of them are disabled while one action runs,
  // so blocking cannot start in the middle of a promotion.
  const botao = (qual: keyof typeof ACOES) => ({
    onPress: () => acao.executar(qual),
    loading: acao.ocupadaEm(qual),
    disabled: acao.ocupada,
  });

  // Until the detail arrives, the title uses the name handed over by the route, then the plain
  // word 'Empresa'. The status badge has no such substitute and waits for the company.
  return (
    <Tela
      titulo={empresa?.nome ?? route.params.nome ?? 'Empresa'}
      voltar
      acoes={
        empresa && (
          <SelosDaBarra>
            <Badge {...situacaoDaEmpresa(empresa.status)} />
          </SelosDaBarra>
        )
      }
    >
      <Carga carga={detalhe}>
        {(dados) => (
          <Pagina refreshControl={refreshControl}>
            <Cadastro empresa={dados.empresa} docs={dados.docs} />
            <Cartao titulo="AFILIADO">
              {afiliado ? (
                <>
                  <Dado rotulo="Cupom" valor={afiliado.codigo_cupom} />
                  <Dado rotulo="Link" valor={`/r/${afiliado.slug_link}`} />
                  <Dado rotulo="Status" valor={afiliado.status} />
                  <Dado rotulo="Indicações convertidas" valor={afiliado.total_indicacoes_convertidas} />
                </>
              ) : (
                afiliacao.estado !== 'carregando' && (
                  <Button title="Promover a Afiliado" variant="outline" {...botao('promover')} />
                )
              )}
            </Cartao>
            <Pessoas admin={dados.admin} ultimas_acoes={dados.ultimas_acoes} />
            <Cartao titulo="AÇÕES">
              <Button title="Simular Login nesta empresa" {...botao('simular')} />
              {dados.empresa.status === 'bloqueada' ? (
                <Button title="Desbloquear empresa" variant="outline" {...botao('desbloquear')} />
              ) : (
                <Button title="Bloquear empresa" variant="danger" {...botao('bloquear')} />
              )}
            </Cartao>
          </Pagina>
        )}
      </Carga>
    </Tela>
  );
}
