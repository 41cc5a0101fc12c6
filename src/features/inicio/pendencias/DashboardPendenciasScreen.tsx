import { useEffect, useState } from 'react';
import { getErrorMessage } from '@/core/session/api';
import { Input } from '@/ui/campos/Input';
import type { PropsTela } from '@/ui/navegacao/rotas';
import { EmptyState } from '@/ui/tela/EmptyState';
import { Loading } from '@/ui/tela/Loading';
import { Pagina } from '@/ui/tela/Pagina';
import { Tela } from '@/ui/tela/Tela';
import { useAtualizar } from '@/ui/tela/useAtualizar';
import { fmt } from '@/ui/textos/formatos';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Aviso } from '@/ui/widgets/Aviso';
import { Button } from '@/ui/widgets/Button';
import { Paginador } from '@/ui/widgets/Paginador';
import { Texto } from '@/ui/widgets/Texto';
import { Link } from '@/ui/widgets/Toque';
import { useAcessoDoInicio } from '../useAcessoDoInicio';
import { CartaoDaPendencia } from './CartaoDaPendencia';
import { useAcoesDaPendencia } from './useAcoesDaPendencia';
import { usePendencias } from './usePendencias';

/** The records of one kind of pending work, page by page. */
export function DashboardPendenciasScreen({ navigation, route }: PropsTela<'DashboardPendencias'>) {
  const tipo = String(route.params?.tipo ?? 'semos');
  const acesso = useAcessoDoInicio();
  const [digitado, setDigitado] = useState('');
  const [{ pagina, busca }, setPedido] = useState({ pagina: 1, busca: '' });
  const { resposta, carregando, erro, recarregar } = usePendencias(
    `/${encodeURIComponent(tipo)}?page=${pagina}&q=${encodeURIComponent(busca)}`,
  );
  const { refreshControl } = useAtualizar(recarregar, { sincronizar: false });
  const acoes = useAcoesDaPendencia(tipo, recarregar);

  const permitido = !resposta || acesso.loading || acesso.temAcesso(resposta.meta?.modulo ?? '');
  const registros = (permitido && resposta?.registros?.data) || [];
  const ultima = Math.max(1, resposta?.registros?.last_page ?? 1);
  // The last record of the last page was settled: the page before still has work.
  const sumiu = resposta !== undefined && !carregando && pagina > ultima;
  useEffect(() => {
    if (sumiu) setPedido({ pagina: ultima, busca });
  }, [sumiu, ultima, busca]);

  const buscar = () => setPedido({ pagina: 1, busca: digitado.trim() });
  const vazio = busca
    ? { title: 'Nenhum resultado', description: 'Tente outro cliente ou número.' }
    : { title: 'Tudo certo por aqui', description: 'Não há registros nesta pendência.' };

  return (
    <Tela titulo="Precisa de você" voltar={() => !acoes.gerando && navigation.goBack()}>
      <Pagina key={pagina} refreshControl={refreshControl}>
        <Coluna gap="xs">
          <Texto tipo="rotulo" cor="marca">
            UMA PENDÊNCIA, UMA PRÓXIMA AÇÃO
          </Texto>
          <Texto role="heading" tipo="numero">
            {resposta?.meta?.titulo ?? 'Carregando pendências'}
          </Texto>
          <Texto cor="secundario">{resposta?.meta?.sub ?? 'Confira os registros que precisam da sua atenção.'}</Texto>
        </Coluna>
        <Linha>
          <Input
            aria-label="Buscar cliente ou número"
            placeholder="Buscar cliente ou número"
            value={digitado}
            onChangeText={setDigitado}
            maxLength={120}
            returnKeyType="search"
            onSubmitEditing={buscar}
            containerStyle={{ flex: 1, marginBottom: 0 }}
          />
          <Button title="Buscar" onPress={buscar} />
        </Linha>
        {resposta && permitido && (
          <Texto tipo="legenda" anuncia>
            {resposta.registros?.total ?? 0} registro(s){busca ? ' nesta busca' : ' para revisar'}
          </Texto>
        )}
        {resposta?.offline && (
          <Aviso
            tom="aviso"
            texto={`Sem conexão · mostrando dados de ${fmt.datetime(resposta.atualizado_em)}. Atualize antes de concluir uma ação.`}
          />
        )}
        {erro !== undefined && (
          <Aviso tom="perigo" texto={getErrorMessage(erro)}>
            <Link texto="Tentar novamente" onPress={recarregar} />
          </Aviso>
        )}
        {!permitido && <Aviso tom="aviso" texto="Seu acesso a esta pendência não está disponível." />}
        {registros.map((registro) => (
          <CartaoDaPendencia
            key={registro.id}
            tipo={tipo}
            registro={registro}
            acoes={acoes}
            verValores={!acesso.loading && acesso.podeVerValores}
            offline={Boolean(resposta?.offline)}
          />
        ))}
        {registros.length === 0 &&
          (carregando || sumiu ? (
            <Loading />
          ) : (
            resposta && permitido && <EmptyState iconName={busca ? 'magnify' : 'check-circle-outline'} {...vazio} />
          ))}
        <Paginador
          pagina={pagina}
          ultima={ultima}
          parado={carregando}
          aoVirar={(outra) => setPedido({ pagina: outra, busca })}
        />
      </Pagina>
    </Tela>
  );
}
