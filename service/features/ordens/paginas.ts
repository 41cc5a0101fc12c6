import { randomBytes } from 'node:crypto';
import type { Armazem, Registro } from '@service/base/armazem';
import { lerEmpresa } from '@service/base/contas';
import { osEncerrada } from '@service/base/estados';
import type { Rotas } from '@service/base/http';
import { pagina } from '@service/base/paginas';
import { recusarPalpite } from '@service/base/palpites';
import { html } from 'hono/html';
import { nomeDaOs } from '@/registros/numeros';
import { soDigitos } from '@/ui/textos/mascaras';
import { aposConcluir } from './conclusao';

export const novaChavePublica = () => randomBytes(16).toString('hex');

/** An order of any company: its client is signed in nowhere. */
function acharOs(armazem: Armazem, onde: 'id' | "dados ->> 'avaliacao_hash'", valor: string | number) {
  const linha = armazem.db
    .prepare<[string | number], { empresa: number; id: number }>(
      `SELECT empresa, id FROM registros WHERE tabela = 'os' AND excluido = 0 AND ${onde} = ?`,
    )
    .get(valor);
  const os = linha && armazem.ler(linha.empresa, 'os', linha.id);
  if (!linha || !os) return undefined;
  const { empresa } = linha;
  return { os, empresa, gravar: (mudancas: object) => armazem.gravar(empresa, 'os', { ...os, ...mudancas }) };
}

const INDISPONIVEL = pagina('Link indisponível', html`<p>Peça um novo link à empresa que fez o serviço.</p>`);
const nomeDa = (os: Registro) => html`<p><b>${nomeDaOs(String(os.numero))}</b><br />${os.titulo}</p>`;
const NOTAS = ['Péssimo', 'Ruim', 'Regular', 'Bom', 'Excelente'];

/** Where a client confirms a service, and rates it. */
export const paginasDoCliente: Rotas = ({ app, armazem }) => {
  app.on(['GET', 'POST'], '/os/:id/conclusao', async (c) => {
    const campos = c.req.method === 'POST' ? await c.req.parseBody() : undefined;
    const achada = acharOs(armazem, 'id', Number(c.req.param('id')));
    if (!achada || achada.os.status === 'cancelada') return c.html(INDISPONIVEL, 404);
    const { os, empresa, gravar } = achada;
    const quem = lerEmpresa(armazem, empresa);
    const obrigado = html`<p>Obrigado! O recebimento do serviço está registrado.</p>`;
    const confirmado = pagina('Serviço confirmado', obrigado, quem);
    if (os.assinado_em) return c.html(confirmado);

    // The plain address can be guessed: it shows nothing of the order, and asks for what only its client knows.
    const comChave = Boolean(os._chave_conclusao) && c.req.query('chave') === os._chave_conclusao;
    const fone = soDigitos(String(os.cliente_telefone ?? '')).slice(-8);
    if (!comChave && fone.length < 8) return c.html(INDISPONIVEL, 404);
    const nome = String(campos?.nome ?? '')
      .trim()
      .slice(0, 120);
    const incompleto = 'Confira os dados informados.';
    const conferirFone = () =>
      recusarPalpite(armazem, empresa, `os:${os.id}`, {
        certo: soDigitos(String(campos?.telefone)).endsWith(fone),
        queixa: incompleto,
      });
    const queixa = nome ? !comChave && conferirFone() : campos && incompleto;
    if (nome && !queixa) {
      const agora = armazem.agora();
      // An order that waits for somebody to come back stays open.
      const conclusao =
        osEncerrada(String(os.status)) || os.retorno_necessario
          ? {}
          : { status: 'concluida', data_conclusao: agora, avaliacao_hash: os.avaliacao_hash ?? novaChavePublica() };
      armazem.transacao(() =>
        aposConcluir(armazem, empresa, gravar({ assinado_por: nome, assinado_em: agora, ...conclusao })),
      );
      return c.html(confirmado);
    }
    const formulario = html`${comChave ? nomeDa(os) : ''}
      <form method="post">
        ${queixa ? html`<p class="erro">${queixa}</p>` : ''}
        <label>Seu nome<input name="nome" required maxlength="120" value="${nome}" /></label>
        ${comChave ? '' : html`<label>Telefone que você informou à empresa<input name="telefone" type="tel" required /></label>`}
        <button class="principal">Confirmar recebimento do serviço</button>
      </form>`;
    return c.html(pagina('Conclusão do serviço', formulario, quem), campos ? 422 : 200);
  });

  app.on(['GET', 'POST'], '/avaliacao/os/:chave', async (c) => {
    const campos = c.req.method === 'POST' ? await c.req.parseBody() : {};
    const achada = acharOs(armazem, "dados ->> 'avaliacao_hash'", c.req.param('chave'));
    if (!achada) return c.html(INDISPONIVEL, 404);
    let { os } = achada;
    const quem = lerEmpresa(armazem, achada.empresa);
    const nota = Number(campos.nota);
    if (!os.avaliacao_nota && NOTAS[nota - 1])
      os = achada.gravar({
        avaliacao_nota: nota,
        avaliacao_comentario:
          String(campos.comentario ?? '')
            .trim()
            .slice(0, 500) || null,
      });
    if (os.avaliacao_nota) return c.html(pagina('Obrigado!', html`<p>Sua avaliação foi registrada.</p>`, quem));
    const formulario = html`${nomeDa(os)}
      <form method="post">
        <label>Comentário (opcional)<textarea name="comentario" maxlength="500"></textarea></label>
        ${NOTAS.map((rotulo, i) => html`<button name="nota" value="${i + 1}">${'★'.repeat(i + 1)} ${rotulo}</button>`).reverse()}
      </form>`;
    return c.html(pagina('Como foi o serviço?', formulario, quem));
  });
};
