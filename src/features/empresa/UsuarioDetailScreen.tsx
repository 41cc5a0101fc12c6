import { useState } from 'react';
import { useModuloAccess } from '@/core/acesso/useModuloAccess';
import { getDb } from '@/core/db/conexao';
import { fraseDaFalha } from '@/core/session/recusa';
import { abrirLink } from '@/platform/abrirLink';
import { alertar } from '@/platform/alertas';
import { useFormulario } from '@/ui/campos/useFormulario';
import type { PropsTela } from '@/ui/navegacao/rotas';
import { BotaoDaBarra } from '@/ui/tela/AppBar';
import { Carga } from '@/ui/tela/Carga';
import { EmptyState } from '@/ui/tela/EmptyState';
import { Pagina } from '@/ui/tela/Pagina';
import { Tela } from '@/ui/tela/Tela';
import { useAcao } from '@/ui/tela/useAcao';
import { useCarga } from '@/ui/tela/useCarga';
import { linkEmail, linkTelefone } from '@/ui/textos/links';
import { Badge } from '@/ui/widgets/Badge';
import { Button } from '@/ui/widgets/Button';
import { Cartao } from '@/ui/widgets/Cartao';
import { Dado } from '@/ui/widgets/Dado';
import { Toque } from '@/ui/widgets/Toque';
import { Edicao } from './usuarios/Edicao';
import { Pessoa, SeloDeAtivo, useSouEu } from './usuarios/pecas';
import {
  abrirFormulario,
  ehNivelAdmin,
  iniciais,
  modulosLiberados,
  nivelDe,
  podeMudarOProprioAcesso,
  type Usuario,
} from './usuarios/regras';
import { buscarUsuario, salvarUsuario } from './usuarios/usuarios';

export function UsuarioDetailScreen({ route }: PropsTela<'UsuarioDetail'>) {
  const { id } = route.params;
  const carga = useCarga((bd) => buscarUsuario(bd, id), { assunto: [id] });
  const [editando, setEditando] = useState(false);
  // A form that was left with "Cancelar" keeps what was typed; until then it follows the stored row.
  const [aberturas, setAberturas] = useState({ chave: 0, guardada: false });

  const alternar = () => {
    if (!aberturas.guardada) setAberturas({ chave: aberturas.chave + 1, guardada: true });
    setEditando(!editando);
  };
  const aoSalvar = async () => {
    await carga.recarregar();
    setEditando(false);
    setAberturas({ ...aberturas, guardada: false });
  };

  return (
    <Tela
      titulo="Usuário"
      voltar
      acoes={carga.dados && <BotaoDaBarra rotulo={editando ? 'Cancelar' : 'Editar'} onPress={alternar} />}
    >
      <Carga carga={carga}>
        {(usuario) =>
          usuario ? (
            <Ficha key={aberturas.chave} usuario={usuario} editando={editando} aoSalvar={aoSalvar} />
          ) : (
            <EmptyState iconName="account-outline" title="Usuário não encontrado" />
          )
        }
      </Carga>
    </Tela>
  );
}

type Props = { usuario: Usuario; editando: boolean; aoSalvar: () => Promise<void> };

function Ficha({ usuario, editando, aoSalvar }: Props) {
  const form = useFormulario(() => abrirFormulario(usuario));
  const acesso = useModuloAccess();
  const comAcesso = !useSouEu(usuario) || podeMudarOProprioAcesso(acesso);
  const papel = editando ? form.dados.papel : usuario.papel;
  const nivel = nivelDe(papel);
  const { comissao_venda_pct: venda, comissao_instalacao_pct: instalacao } = usuario;

  const salvar = useAcao(
    async () => {
      if (!form.dados.nome.trim()) return alertar('Informe o nome');
      await salvarUsuario(await getDb(), usuario.id, form.dados, form.aoAbrir, comAcesso);
      await aoSalvar();
    },
    { mensagem: (erro) => fraseDaFalha(erro) || 'Não foi possível salvar.' },
  );

  return (
    <Pagina>
      <Cartao faixa={ehNivelAdmin(papel) ? 'info' : 'marca'}>
        <Pessoa usuario={usuario} letras={iniciais(usuario.nome, 1)} admin={ehNivelAdmin(papel)} linha={usuario.cargo}>
          <Badge label={nivel.rotulo} tom={nivel.tom} />
          <SeloDeAtivo ativo={usuario.ativo} />
          {venda ? <Badge label={`${venda}% venda`} tom="aviso" /> : null}
          {instalacao ? <Badge label={`${instalacao}% instalação`} tom="aviso" /> : null}
        </Pessoa>
      </Cartao>
      {editando ? (
        <>
          <Edicao {...form} usuario={usuario} comAcesso={comAcesso} />
          <Button title="Salvar alterações" size="lg" loading={salvar.ocupada} onPress={salvar.executar} />
        </>
      ) : (
        <Cartao titulo="Informações" icone="information-outline">
          <Contato rotulo="E-mail" valor={usuario.email} link={linkEmail} />
          <Contato rotulo="Telefone" valor={usuario.telefone} link={linkTelefone} />
          <Dado rotulo="Cargo" valor={usuario.cargo} />
          <Dado rotulo="Comissão de venda" valor={venda ? `${venda}%` : null} />
          <Dado rotulo="Comissão de instalação" valor={instalacao ? `${instalacao}%` : null} />
          <Dado rotulo="Nível de acesso" valor={nivel.rotulo} />
          {!ehNivelAdmin(papel) && (
            <Dado empilhado rotulo="Módulos liberados" valor={modulosLiberados(usuario.permissoes) || '—'} />
          )}
        </Cartao>
      )}
    </Pagina>
  );
}

const Contato = ({ rotulo, valor, link }: { rotulo: string; valor: string | null; link: (valor: string) => string }) =>
  valor ? (
    <Toque onPress={() => abrirLink(link(valor))}>
      <Dado rotulo={rotulo} valor={valor} cor="marca" />
    </Toque>
  ) : null;
