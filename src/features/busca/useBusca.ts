import { useModuloAccess } from '@/core/acesso/useModuloAccess';
import { useDebounce } from '@/ui/campos/useDebounce';
import { useCarga } from '@/ui/tela/useCarga';
import { buscarNoAparelho, buscarNoServico, juntarResultados, type ResultadoBusca } from './busca';

const MINIMO = 2;

type Resposta = { texto: string; resultados: ResultadoBusca[]; semConexao: boolean };

async function perguntarAoServico(texto: string): Promise<Resposta> {
  if (texto.length < MINIMO) return { texto, resultados: [], semConexao: false };
  return buscarNoServico(texto).then(
    (resultados) => ({ texto, resultados, semConexao: false }),
    () => ({ texto, resultados: [], semConexao: true }),
  );
}

/** Searches as the user types: what the phone has shows at once, and what only the service has follows. */
export function useBusca(digitado: string) {
  const texto = digitado.trim();
  const procurado = useDebounce(texto, 280);
  const { loading, podeVerValores } = useModuloAccess();
  const comValores = !loading && podeVerValores;
  const aparelho = useCarga(
    async (bd) => ({
      texto: procurado,
      resultados: procurado.length < MINIMO ? [] : await buscarNoAparelho(bd, procurado, comValores),
    }),
    { filtros: [procurado, comValores] },
  );
  const servico = useCarga(() => perguntarAoServico(procurado), { filtros: [procurado] });

  const curto = texto.length < MINIMO;
  const daqui = aparelho.estado === 'pronto' && !curto ? aparelho.dados.resultados : [];
  const resposta = servico.estado === 'pronto' && !curto ? servico.dados : undefined;
  const respondida = resposta?.texto === procurado;
  // Without a connection the service fails sooner than the phone answers.
  const lida = aparelho.estado === 'falhou' || (aparelho.estado === 'pronto' && aparelho.dados.texto === procurado);
  return {
    texto,
    curto,
    resultados: respondida ? juntarResultados(daqui, resposta.resultados) : daqui,
    /** A search is under way; the text may be about to change. */
    buscando: !curto && !(respondida && lida),
    /** Nothing more is coming for this text. */
    completa: respondida && lida && texto === procurado,
    semConexao: resposta?.semConexao ?? false,
  };
}
