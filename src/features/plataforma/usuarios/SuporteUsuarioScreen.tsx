import { useState } from 'react';
import { ActivityIndicator } from 'react-native';
import { alertar } from '@/platform/alertas';
import { confirmar } from '@/ui/folhas/confirmar';
import type { PropsTela } from '@/ui/navegacao/rotas';
import { useAcao } from '@/ui/tela/useAcao';
import { useConsulta } from '@/ui/tela/useConsulta';
import { useCor } from '@/ui/tema/cores';
import { juntar } from '@/ui/textos/formatos';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { initials } from '@/ui/widgets/Avatar';
import { Badge } from '@/ui/widgets/Badge';
import { Cartao, Nota } from '@/ui/widgets/Cartao';
import { Dado } from '@/ui/widgets/Dado';
import { Ico } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { Toque } from '@/ui/widgets/Toque';
import { COR } from '../cores';
import { daTabela, estaOnline, formatDateTime, timeAgo } from '../formatos';
import type { LoteDeSync } from '../monitor/monitor';
import { AvatarComPonto, Numeros, Relatorio, Separados } from '../pecas';
import { buscarFicha, emojiDaPlataforma, type FichaDeSuporte, forcarLogout, papelCor } from './usuarios';

const MARCAS = {
  criar: '➕',
  editar: '✏️',
  excluir: '🗑️',
  login: '🔑',
  logout: '🚪',
  ver: '👁️',
  publicar: '📢',
  despublicar: '📭',
  aprovar: '✅',
  reprovar: '❌',
  bloquear: '🔒',
  desbloquear: '🔓',
  simular: '🎭',
};

function Identidade({ usuario }: Pick<FichaDeSuporte, 'usuario'>) {
  const online = estaOnline(usuario.last_seen_at);
  return (
    <Cartao>
      <Linha gap="md">
        <AvatarComPonto letras={initials(usuario.nome ?? '')} ponto={online ? 'sucesso' : COR.cinza} />
        <Coluna flex gap={2}>
          <Texto tipo="titulo">{usuario.nome}</Texto>
          <Texto tipo="legenda" selectable>
            {usuario.email}
          </Texto>
          {usuario.cargo ? <Texto tipo="legenda">{usuario.cargo}</Texto> : null}
        </Coluna>
      </Linha>
      <Linha quebra gap="xs">
        <Badge tom={papelCor(usuario).tom} label={usuario.papel || (usuario.is_admin ? 'administrador' : 'usuário')} />
        <Badge tom={usuario.status === 'ativo' ? 'sucesso' : 'perigo'} label={usuario.status} />
        {online && <Badge tom="sucesso" label="Online" />}
      </Linha>
    </Cartao>
  );
}

const EmpresaEAparelho = ({ usuario }: Pick<FichaDeSuporte, 'usuario'>) => (
  <>
    <Cartao titulo="EMPRESA">
      {usuario.empresa_nome ? (
        <>
          <Dado rotulo="Nome" valor={usuario.empresa_nome} />
          <Dado
            rotulo="Status"
            valor={usuario.empresa_status || '—'}
            cor={usuario.empresa_status === 'ativa' ? 'sucesso' : 'aviso'}
          />
        </>
      ) : (
        <Texto cor="secundario">Sem empresa vinculada</Texto>
      )}
    </Cartao>
    <Cartao titulo="DISPOSITIVO">
      <Dado rotulo="Último acesso" valor={timeAgo('suporte', usuario.last_seen_at)} />
      <Dado rotulo="Login anterior" valor={timeAgo('suporte', usuario.ultimo_login)} />
      <Dado
        rotulo="Dispositivo"
        valor={usuario.device_model && juntar([emojiDaPlataforma(usuario), usuario.device_model], ' ')}
      />
      <Dado rotulo="Versão app" valor={usuario.app_version && `v${usuario.app_version}`} />
      <Dado rotulo="IP" valor={usuario.last_login_ip} />
    </Cartao>
  </>
);

function Lote({ lote, aberto, aoAlternar }: { lote: LoteDeSync; aberto: boolean; aoAlternar: () => void }) {
  const cabeca = (
    <Linha>
      <Texto flex>{formatDateTime(lote.created_at)}</Texto>
      <Texto peso="bold" cor="sucesso">
        {lote.ok_count}
      </Texto>
      {lote.erro_count > 0 && <Texto peso="bold" cor="perigo">{`${lote.erro_count} ${aberto ? '▲' : '▼'}`}</Texto>}
    </Linha>
  );
  if (!(lote.erro_count > 0)) return cabeca;
  return (
    <Toque aria-expanded={aberto} onPress={aoAlternar}>
      <Nota faixa="perigo">
        {cabeca}
        {aberto &&
          lote.erros?.map(({ entity, operation, erro }, i) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: a batch's failures have no id, and never change
            <Coluna key={i} gap={0}>
              <Texto tipo="legenda" peso="bold" cor="perigo">{`${entity} · ${operation}`}</Texto>
              <Texto tipo="legenda" cor="texto" linhas={3}>
                {erro}
              </Texto>
            </Coluna>
          ))}
      </Nota>
    </Toque>
  );
}

type PropsDoSync = FichaDeSuporte['sync'] & { abertos: number[]; toggleSync: (id: number) => void };

function Sincronizacao({ resumo, historico, abertos, toggleSync }: PropsDoSync) {
  if (resumo.total_batches === 0)
    return (
      <Cartao titulo="SINCRONIZAÇÃO">
        <Texto cor="secundario">Nenhum sync registrado para este usuário.</Texto>
      </Cartao>
    );
  return (
    <>
      <Cartao titulo="SINCRONIZAÇÃO">
        <Numeros
          de={[
            ['Batches', resumo.total_batches, 'marca'],
            ['Itens', resumo.total_items, COR.ciano],
            ['Erros', resumo.total_erros, resumo.total_erros > 0 ? 'perigo' : 'sucesso'],
            ['Taxa erro', `${resumo.taxa_erro_pct}%`, resumo.taxa_erro_pct > 5 ? 'perigo' : 'sucesso'],
          ]}
        />
        {resumo.ultimo_sync ? (
          <Texto tipo="legenda" style={{ textAlign: 'right' }}>
            Último: {formatDateTime(resumo.ultimo_sync)}
          </Texto>
        ) : null}
      </Cartao>
      {historico.length > 0 && (
        <Cartao titulo={`Últimos ${historico.length} syncs`} cor="secundario">
          <Separados>
            {historico.map((lote) => (
              <Lote
                key={lote.id}
                lote={lote}
                aberto={abertos.includes(lote.id)}
                aoAlternar={() => toggleSync(lote.id)}
              />
            ))}
          </Separados>
        </Cartao>
      )}
    </>
  );
}

const UltimasAcoes = ({ auditoria }: Pick<FichaDeSuporte, 'auditoria'>) => (
  <Cartao titulo="ÚLTIMAS AÇÕES">
    {auditoria.length === 0 && <Texto cor="secundario">Nenhuma ação registrada para este usuário.</Texto>}
    <Separados>
      {auditoria.map(({ id, acao, descricao, entidade, created_at }) => (
        <Linha key={id} topo>
          <Texto>{daTabela(MARCAS, acao) ?? '📌'}</Texto>
          <Coluna flex gap={2}>
            <Texto linhas={2}>{descricao}</Texto>
            <Linha quebra>
              {entidade ? <Badge size="sm" tom="marca" label={entidade} /> : null}
              <Texto tipo="legenda">{formatDateTime(created_at)}</Texto>
            </Linha>
          </Coluna>
        </Linha>
      ))}
    </Separados>
  </Cartao>
);

export function SuporteUsuarioScreen({ route }: PropsTela<'DevSuporteUsuario'>) {
  const { id, nome = 'Usuário' } = route.params;
  const consulta = useConsulta(() => buscarFicha(id), { assunto: [id] });
  const vermelho = useCor('perigo');
  const [abertos, setAbertos] = useState<number[]>([]);
  const toggleSync = (lote: number) =>
    setAbertos((antes) => (antes.includes(lote) ? antes.filter((outro) => outro !== lote) : [...antes, lote]));
  const { executar: handleForceLogout, ocupada } = useAcao(async () => {
    const pergunta = `Isso vai invalidar todos os tokens de "${nome}". O usuário será deslogado na próxima requisição. Confirma?`;
    if (!(await confirmar('Forçar logout', pergunta, { sim: 'Confirmar', destrutivo: true }))) return;
    await forcarLogout(id);
    alertar('Concluído', 'Sessão do usuário encerrada. O app será deslogado na próxima requisição.');
  });

  return (
    <Relatorio titulo={nome} consulta={consulta} espera="Carregando perfil...">
      {({ usuario, sync, auditoria }) => (
        <>
          <Identidade usuario={usuario} />
          <Cartao titulo="AÇÕES">
            <Toque disabled={ocupada} onPress={handleForceLogout} style={ocupada && { opacity: 0.5 }}>
              <Linha gap="md">
                {ocupada ? <ActivityIndicator color={vermelho} /> : <Ico name="logout" size={20} color="perigo" />}
                <Coluna flex gap={0}>
                  <Texto tipo="destaque" cor="perigo">
                    Forçar logout
                  </Texto>
                  <Texto tipo="legenda">Invalida todos os tokens — usuário será deslogado</Texto>
                </Coluna>
                <Ico name="chevron-right" size={22} color="secundario" />
              </Linha>
            </Toque>
          </Cartao>
          <EmpresaEAparelho usuario={usuario} />
          <Sincronizacao {...sync} abertos={abertos} toggleSync={toggleSync} />
          <UltimasAcoes auditoria={auditoria} />
        </>
      )}
    </Relatorio>
  );
}
