import { useEffect, useRef, useState } from 'react';
import { temCoordenada } from '@/core/distancias';
import { lerRecusa } from '@/core/session/recusa';
import { novaChave } from '@/platform/chave';
import { Mapa } from '@/platform/mapa';
import type { Ponto } from '@/platform/mapa.tipos';
import { Input } from '@/ui/campos/Input';
import { Janela } from '@/ui/folhas/Janela';
import { BotaoDaBarra } from '@/ui/tela/AppBar';
import { Tela } from '@/ui/tela/Tela';
import { useEstavel } from '@/ui/tela/useEstavel';
import { spacing } from '@/ui/tema/tema';
import { Coluna } from '@/ui/widgets/Arranjo';
import { Button } from '@/ui/widgets/Button';
import { Texto } from '@/ui/widgets/Texto';
import { Toque } from '@/ui/widgets/Toque';
import { BRASIL, noMapa } from '../marcadores';
import type { PontoRota } from './plano';
import { buscarLugar, buscarSugestoes, type Sugestao } from './servico';

const PAUSA_MS = 400;

type Props = {
  label: string;
  inicial?: PontoRota | null;
  /** Gets the chosen place, and null whenever the user edits the text. */
  onPonto: (ponto: PontoRota | null) => void;
};

type Busca = { ocupada?: boolean; sugestoes?: Sugestao[]; mensagem?: string };

/** A place, by the service's search or by a pin on the map. */
export function EnderecoRotaField({ label, inicial, onPonto }: Props) {
  const valido = temCoordenada(inicial) ? inicial : null;
  const [texto, setTexto] = useState(inicial?.rotulo ?? '');
  const [pino, setPino] = useState<PontoRota | null>(valido);
  const [{ ocupada, sugestoes = [], mensagem }, setBusca] = useState<Busca>({});
  const [noMapaAberto, setNoMapaAberto] = useState(false);
  const informar = useEstavel(onPonto);
  const emCurso = useRef<AbortController>(null);
  const token = useRef<string>(undefined);
  useEffect(() => () => emCurso.current?.abort(), []);

  /** Whatever was under way counts no more. */
  function recomecar(busca: Busca = {}) {
    emCurso.current?.abort();
    emCurso.current = new AbortController();
    setBusca(busca);
    return emCurso.current.signal;
  }

  function digitar(novo: string) {
    const signal = recomecar();
    setTexto(novo);
    setPino(null);
    informar(null);
    if (novo.trim().length < 3) return;
    setTimeout(async () => {
      if (signal.aborted) return;
      setBusca({ ocupada: true });
      token.current ??= novaChave();
      const resultado = await buscarSugestoes(novo.trim(), { session_token: token.current, signal }).then(
        (achadas) =>
          achadas.length > 0
            ? { sugestoes: achadas }
            : { mensagem: 'Nenhum lugar encontrado. Confira o que digitou ou escolha no mapa.' },
        (erro) => ({
          mensagem: lerRecusa(erro).corpo?.mensagem || 'A busca precisa de conexão. Você também pode escolher no mapa.',
        }),
      );
      if (!signal.aborted) setBusca(resultado);
    }, PAUSA_MS);
  }

  function usar(ponto: PontoRota) {
    token.current = undefined;
    setTexto(ponto.rotulo ?? '');
    setPino(ponto);
    informar(ponto);
  }

  async function escolher(sugestao: Sugestao) {
    const signal = recomecar({ ocupada: true });
    const ponto = await buscarLugar(sugestao, { session_token: token.current, signal }).catch(() => null);
    if (signal.aborted) return;
    if (ponto) usar(ponto);
    setBusca({
      mensagem: ponto ? 'Ponto selecionado.' : 'Não foi possível selecionar. Tente novamente ou escolha no mapa.',
    });
  }

  function abrirMapa() {
    recomecar();
    token.current = undefined;
    setNoMapaAberto(true);
  }

  const fecharMapa = () => setNoMapaAberto(false);
  const marcar = ({ latitude, longitude }: Ponto) => setPino({ lat: latitude, lng: longitude });
  const coordenadas = pino && `${pino.lat.toFixed(5)}, ${pino.lng.toFixed(5)}`;
  const centro = pino ?? valido;
  const confirmacao = (
    <>
      <Texto centro>{coordenadas ?? 'Toque para escolher'}</Texto>
      <Button
        title="Usar este ponto"
        disabled={!temCoordenada(pino)}
        onPress={() => {
          if (pino) usar({ ...pino, rotulo: pino.rotulo || `Ponto no mapa (${coordenadas})` });
          fecharMapa();
        }}
      />
    </>
  );

  return (
    <Coluna>
      <Input label={label} placeholder="Busque rua, empresa, cidade ou CEP" value={texto} onChangeText={digitar} />
      {ocupada && <Texto tipo="legenda">Buscando…</Texto>}
      {sugestoes.map((sugestao) => (
        <Toque key={sugestao.place_id} onPress={() => escolher(sugestao)} style={{ padding: spacing.xs }}>
          <Texto peso="bold">{sugestao.principal || sugestao.texto}</Texto>
          {sugestao.secundario ? <Texto tipo="legenda">{sugestao.secundario}</Texto> : null}
        </Toque>
      ))}
      {sugestoes.length > 0 && (
        <Texto tipo="legenda" cor="apagado" style={{ alignSelf: 'flex-end' }}>
          Google Maps
        </Texto>
      )}
      <Button title="Escolher no mapa" icone="map-marker-outline" variant="outline" size="sm" onPress={abrirMapa} />
      {mensagem ? (
        <Texto tipo="legenda" role="status">
          {mensagem}
        </Texto>
      ) : null}
      {noMapaAberto && (
        <Janela animationType="slide" statusBarTranslucent navigationBarTranslucent onRequestClose={fecharMapa}>
          <Tela
            titulo={label}
            naBarra={
              <Texto tipo="legenda">Toque no mapa ou arraste o pino. Não é necessário informar rua ou CEP.</Texto>
            }
            acoes={<BotaoDaBarra rotulo="Cancelar" onPress={fecharMapa} />}
            rodape={confirmacao}
          >
            <Mapa
              centro={centro ? noMapa(centro) : BRASIL}
              vao={centro ? 0.02 : 40}
              minhaPosicao
              marcadores={pino ? [{ id: 'pino', ...noMapa(pino), titulo: label, aoSoltar: marcar }] : []}
              aoPressionar={marcar}
            />
          </Tela>
        </Janela>
      )}
    </Coluna>
  );
}
