import { useState } from 'react';
import { SELO_CONFIG, seloDe } from '@/features/rede/selos';
import { CampoDeBusca } from '@/ui/campos/CampoDeBusca';
import { escolher } from '@/ui/folhas/escolher';
import { Tela } from '@/ui/tela/Tela';
import { useAcao } from '@/ui/tela/useAcao';
import { usePaginas } from '@/ui/tela/usePaginas';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Badge } from '@/ui/widgets/Badge';
import { Cartao } from '@/ui/widgets/Cartao';
import { Texto } from '@/ui/widgets/Texto';
import { Toque } from '@/ui/widgets/Toque';
import { anotarFalha } from '../consultas';
import { daTabela, estaOnline, iniciais, timeAgo } from '../formatos';
import { Filtros, Lista } from '../Lista';
import { AvatarComPonto, Ponto } from '../pecas';
import {
  buscarUsuarios,
  chaveDoUsuario as chave,
  type FiltroDeUsuarios,
  papelCor,
  promoverSelo,
  statusCor,
  type UsuarioDev,
} from './usuarios';

const FILTROS = [
  ['todos', 'Todos'],
  ['online', 'Online'],
  ['android', 'Android'],
  ['ios', 'iOS'],
] as const;

const plataformaIcon = (plataforma: string) => daTabela({ android: 'android', ios: 'apple' } as const, plataforma);

function Usuario({ usuario, aoTocarNoSelo }: { usuario: UsuarioDev; aoTocarNoSelo: () => void }) {
  const { nome, device_platform: plataforma, app_version, last_login_ip } = usuario;
  const online = estaOnline(usuario.last_seen_at);
  const selo = seloDe(usuario.selo);
  const icone = plataforma ? plataformaIcon(plataforma) : undefined;
  return (
    <Cartao>
      <Linha topo gap="md">
        <AvatarComPonto letras={iniciais(nome)} ponto={online ? 'sucesso' : statusCor(usuario.status)} quadrado />
        <Coluna flex gap="xs">
          <Linha>
            <Texto tipo="destaque" linhas={1} flex>
              {nome}
            </Texto>
            <Badge size="sm" {...papelCor(usuario)} />
          </Linha>
          <Texto tipo="legenda" linhas={1}>
            {usuario.email}
          </Texto>
          {usuario.empresa_nome ? (
            <Texto tipo="legenda" cor="marca">
              {usuario.empresa_nome}
            </Texto>
          ) : null}
          <Linha quebra gap="xs">
            {plataforma ? (
              <Badge
                size="sm"
                tom="neutro"
                icone={icone}
                label={`${icone ? '' : '💻 '}${usuario.device_model || plataforma}`}
              />
            ) : null}
            {app_version ? <Badge size="sm" tom="neutro" label={`v${app_version}`} /> : null}
            {last_login_ip ? <Badge size="sm" tom="neutro" label={last_login_ip} /> : null}
          </Linha>
          <Linha entre quebra>
            <Texto tipo="legenda" cor={online ? 'sucesso' : 'secundario'}>
              {online ? 'Online agora' : `Visto ${timeAgo('usuarios', usuario.last_seen_at ?? usuario.ultimo_login)}`}
            </Texto>
            <Toque rotulo={`Selo de ${nome}: ${selo.label}, editar`} onPress={aoTocarNoSelo}>
              <Linha gap="xs">
                <Ponto cor={selo.color} tamanho={8} />
                <Texto tipo="legenda" peso="bold" cor={selo.color}>
                  {selo.label}
                </Texto>
                <Texto tipo="legenda">editar ›</Texto>
              </Linha>
            </Toque>
          </Linha>
        </Coluna>
      </Linha>
    </Cartao>
  );
}

export function UsuariosDevListScreen() {
  const [busca, setBusca] = useState('');
  const [filtro, setFiltro] = useState<FiltroDeUsuarios>('todos');
  const lista = usePaginas(
    (pagina: number = 1) => buscarUsuarios(busca, filtro, pagina).catch(anotarFalha('UsuariosDevListScreen')),
    { assunto: [busca, filtro], chave },
  );
  const selar = useAcao(
    async (id: number, selo: string) => {
      await promoverSelo(id, selo);
      lista.mudarItens((usuarios) =>
        usuarios.map((usuario) => (chave(usuario) === id ? { ...usuario, selo } : usuario)),
      );
    },
    { porLinha: (id, _) => id },
  );
  const abrirSeletorSelo = ({ id_usuario, nome, selo }: UsuarioDev) =>
    escolher(`Selo de ${nome}`, 'Escolha o novo nível', [
      ...Object.entries(SELO_CONFIG).map(([nivel, { label }]) => ({
        texto: nivel === selo ? `${label} ✓` : label,
        aoPressionar: () => selar.executar(id_usuario, nivel),
      })),
      { texto: 'Cancelar', estilo: 'cancelar' },
    ]);

  return (
    <Tela titulo="Usuários" subtitulo={`${lista.dados?.total ?? '…'} cadastrados`} voltar>
      <CampoDeBusca placeholder="Buscar por nome ou e-mail..." value={busca} onChangeText={setBusca} />
      <Filtros opcoes={FILTROS} valor={filtro} aoMudar={setFiltro} />
      <Lista
        consulta={lista}
        itens={lista.itens}
        chave={chave}
        vazio={{ icon: 'account-outline', title: 'Nenhum usuário encontrado' }}
      >
        {(usuario) => <Usuario usuario={usuario} aoTocarNoSelo={() => abrirSeletorSelo(usuario)} />}
      </Lista>
    </Tela>
  );
}
