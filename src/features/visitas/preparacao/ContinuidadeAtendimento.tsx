import { useState } from 'react';
import { paraData } from '@/core/datas';
import { getDb } from '@/core/db/conexao';
import { osPorIdRemoto } from '@/core/sync/nomes/localizar';
import { nomeDaOs } from '@/registros/numeros';
import { Input } from '@/ui/campos/Input';
import { useAbrir } from '@/ui/navegacao/abrir';
import { useAcao } from '@/ui/tela/useAcao';
import { fmt, juntar } from '@/ui/textos/formatos';
import { Cartao } from '@/ui/widgets/Cartao';
import { Texto } from '@/ui/widgets/Texto';
import { Link } from '@/ui/widgets/Toque';
import { estados } from './diagnostico/catalogo';
import { contem, Entrada, Frase, type Nota, Opcoes, POR_BUSCA, partesDoAtivo, Recado } from './pecas';
import type { Ativo, ContinuidadeAtivos, RegistroDoHistorico } from './tipos';

const TODOS = 0;

/** What is installed at the client, and what earlier visits measured and concluded. */
export const ContinuidadeAtendimento = ({ dados }: { dados: ContinuidadeAtivos | undefined }) => (
  <Cartao titulo="Histórico dos ativos do cliente" icone="history">
    <Texto tipo="legenda">
      A associação é escolhida no diagnóstico. Histórico limitado aos atendimentos autorizados na última atualização.
    </Texto>
    {dados ? (
      <Inventario {...dados} />
    ) : (
      <Texto>Atualize o atendimento para preparar o inventário e o histórico neste aparelho.</Texto>
    )}
  </Cartao>
);

function situacaoDe({ status, data_instalacao, garantia_ate }: Ativo) {
  const instalacao = data_instalacao ? fmt.date(data_instalacao) : 'não informada';
  const garantia = garantia_ate ? fmt.date(garantia_ate) : 'não informado';
  return `Situação: ${status ?? ''}. Instalação: ${instalacao}. Prazo de garantia registrado: ${garantia}.`;
}

function Inventario({ ativos, historico, ativos_limitados, historico_limitado }: ContinuidadeAtivos) {
  const [busca, setBusca] = useState('');
  const [escolhido, setEscolhido] = useState(TODOS);
  const [nota, setNota] = useState<Nota>();
  const abrir = useAbrir();
  const abrirOs = useAcao(async (idRemoto: number) => {
    const os = await osPorIdRemoto(await getDb(), Number(idRemoto));
    if (os) abrir('OSDetail', { id: os.id, aba: 'historico' });
    else setNota({ texto: 'Esta OS não está disponível no aparelho. O resumo técnico abaixo continua consultável.' });
  });

  const achados = ativos
    .map((ativo) => [ativo.id, juntar(partesDoAtivo(ativo))] as const)
    .filter(([, rotulo]) => contem([rotulo], busca));
  const ativo = ativos.find(({ id }) => id === escolhido);
  const registros = historico.filter(({ ativo_id }) => escolhido === TODOS || ativo_id === escolhido);
  return (
    <>
      <Input
        accessibilityLabel="Buscar ativo por modelo, série ou local"
        placeholder="Buscar modelo, série ou local"
        returnKeyType="search"
        value={busca}
        onChangeText={setBusca}
      />
      <Opcoes
        discreto
        rotulo="Ativos do cliente"
        opcoes={[[TODOS, 'Todos os ativos'], ...achados.slice(0, POR_BUSCA)]}
        valor={escolhido}
        aoMudar={setEscolhido}
      />
      <Frase
        tipo="legenda"
        valor={achados.length > POR_BUSCA && `Mostrando 20 de ${achados.length}. Refine a busca.`}
      />
      <Frase valor={ativo && situacaoDe(ativo)} />
      <Frase
        tipo="legenda"
        valor={ativos_limitados && 'Inventário parcial: até 200 ativos. Consulte a ficha do cliente para os demais.'}
      />
      <Frase
        tipo="legenda"
        valor={historico_limitado && 'Histórico parcial: exibindo os registros recentes disponíveis.'}
      />
      <Frase
        cor="secundario"
        valor={registros.length === 0 && 'Nenhum diagnóstico associado disponível neste recorte.'}
      />
      <Recado nota={nota} />
      {registros.map((registro) => (
        <Registro key={registro.id} {...registro} aoAbrir={() => abrirOs.executar(registro.id_os)} />
      ))}
    </>
  );
}

function Registro({ numero, em, dados, aoAbrir }: RegistroDoHistorico & { aoAbrir: () => void }) {
  const medidos = (dados.testes ?? []).filter(({ valor, valor_antes }) => valor || valor_antes);
  return (
    <Entrada>
      <Texto tipo="destaque">{juntar([numero, dados.estado && (estados[dados.estado] ?? dados.estado)])}</Texto>
      <Texto tipo="legenda">
        {juntar([...partesDoAtivo(dados.ativo_snapshot ?? {}), !!paraData(em) && fmt.datetime(em)])}
      </Texto>
      <Frase valor={dados.conclusao || dados.relato} />
      <Frase antes="Próxima ação: " valor={dados.proxima_acao} />
      {medidos.map(({ chave, valor, valor_antes, unidade }) => (
        <Texto key={chave} peso="semibold">
          {`${chave}: ${valor_antes ? `antes ${valor_antes} → ` : ''}${valor || 'sem leitura atual'} ${unidade ?? ''}`}
        </Texto>
      ))}
      <Link texto={`Abrir ${nomeDaOs(numero)}`} onPress={aoAbrir} />
    </Entrada>
  );
}
