import { View } from 'react-native';
import type { Ordem } from '@/negocio/ordens/registros';
import { rotuloDe, TIPOS_DE_OS } from '@/negocio/ordens/regras';
import type { StatusOs } from '@/registros/status/ordens';
import { doStatus } from '@/registros/status/tabela';
import { useContorno, useTom } from '@/ui/tema/cores';
import { radius, spacing } from '@/ui/tema/tema';
import { fmt, juntar } from '@/ui/textos/formatos';
import { Coluna, Linha, letrasGrandes } from '@/ui/widgets/Arranjo';
import { Texto, Trecho } from '@/ui/widgets/Texto';

const PASSOS: Readonly<Record<StatusOs, number>> = {
  aberta: 0,
  agendada: 1,
  em_andamento: 2,
  pausada: 2,
  concluida: 3,
  faturada: 3,
  cancelada: 3,
};
const URGENCIAS = new Map([
  ['urgente', { texto: 'Urgente', cor: 'aviso' }],
  ['emergencial', { texto: 'Emergência', cor: 'perigo' }],
]);

function Andamento({ status }: { status: string }) {
  const { cor } = useTom('marca');
  const vazio = useContorno();
  const atual = doStatus(PASSOS, status) ?? 3;
  const passos = [
    'Aberta',
    'Agendada',
    status === 'pausada' ? 'Pausada' : 'Em andamento',
    status === 'faturada' ? 'Faturada' : 'Concluída',
  ];
  // Four names beside each other have no room then.
  const grandes = letrasGrandes();
  const elo = (ate: number) => (
    <View
      style={{ flex: 1, height: 3, backgroundColor: ate < 1 || ate > 3 ? undefined : ate <= atual ? cor : vazio }}
    />
  );
  return (
    <Linha
      topo
      quebra={grandes}
      gap={0}
      accessible
      role="img"
      aria-label={`Andamento: ${passos[atual]}`}
      style={{ marginTop: spacing.sm }}
    >
      {passos.map((passo, i) => {
        const lado = i === atual ? 18 : 10;
        return (
          <Coluna key={passo} gap="xs" style={{ flexGrow: 1 }}>
            <Linha gap={0} style={{ height: 18 }}>
              {elo(i)}
              <View
                style={{
                  width: lado,
                  height: lado,
                  borderRadius: radius.full,
                  backgroundColor: i <= atual ? cor : vazio,
                }}
              />
              {elo(i + 1)}
            </Linha>
            {!grandes && (
              <Texto
                tipo="legenda"
                centro
                cor={i === atual ? 'texto' : 'secundario'}
                peso={i === atual ? 'bold' : undefined}
              >
                {passo}
              </Texto>
            )}
          </Coluna>
        );
      })}
      {grandes && (
        <Texto peso="bold" style={{ width: '100%' }}>
          {passos[atual]}
        </Texto>
      )}
    </Linha>
  );
}

export function Cabecalho({ os, comValor }: { os: Ordem; comValor: boolean }) {
  const urgencia = URGENCIAS.get(os.prioridade ?? '');
  const valor =
    os.valor_final && os.valor_final > 0
      ? `valor cobrado ${fmt.brl(os.valor_final)}`
      : `valor estimado ${fmt.brl(os.valor ?? 0)}`;
  return (
    <Coluna gap="xs">
      <Texto role="heading" tipo="titulo" style={{ fontSize: 22 }}>
        {os.titulo || 'OS sem título'}
      </Texto>
      <Texto tamanho="md" cor="secundario">
        {juntar([os.cliente_nome, rotuloDe(TIPOS_DE_OS, os.tipo).toLowerCase()], ', ') || 'Sem cliente'}
      </Texto>
      {(urgencia || comValor) && (
        <Texto cor="secundario">
          {urgencia && (
            <Trecho cor={urgencia.cor} peso="bold">
              {urgencia.texto}
            </Trecho>
          )}
          {comValor && (urgencia ? `, ${valor}` : valor)}
        </Texto>
      )}
      {os.status === 'cancelada' ? (
        <Texto cor="perigo" peso="bold">
          Esta OS foi cancelada.
        </Texto>
      ) : (
        <Andamento status={os.status ?? 'aberta'} />
      )}
    </Coluna>
  );
}
