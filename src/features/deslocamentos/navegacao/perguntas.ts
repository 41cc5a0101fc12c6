import type { Opcao } from '@/ui/folhas/EscolhaSheet';
import type { ParadaRota } from '../paradas';

export type Escolha = { titulo: string; subtitulo: string; opcoes: Opcao<string>[] };

export const tituloDaParada = ({ cliente, titulo }: ParadaRota, semNome = 'Atendimento') =>
  cliente || titulo || semNome;

export const aindaVai = (parada: ParadaRota, minutos: number): Escolha => ({
  titulo: 'Horário combinado já passou',
  subtitulo: `O atendimento de ${tituloDaParada(parada)} está ${minutos} min depois do combinado. Confirme se ainda vai atendê-lo hoje.`,
  opcoes: [{ key: 'continuar', label: 'Continuar atendimento', icone: 'navigation-variant-outline' }],
});

export const marcarACaminho = (parada: ParadaRota): Escolha => ({
  titulo: 'Marcar "a caminho"?',
  subtitulo: `Sua localização fica visível para a gestão até você confirmar a chegada em ${tituloDaParada(parada, 'atendimento')}.`,
  opcoes: [
    {
      key: 'sim',
      label: 'Marcar a caminho',
      icone: 'map-marker-path',
      descricao: 'A gestão acompanha e o cliente recebe a previsão de chegada',
    },
    { key: 'nao', label: 'Só navegar', icone: 'navigation-variant-outline' },
  ],
});

export const chegou = (parada: ParadaRota): Escolha => ({
  titulo: 'Chegou?',
  subtitulo: `Confirmar a chegada em ${tituloDaParada(parada, 'atendimento')}? Isso encerra o deslocamento da OS.`,
  opcoes: [
    { key: 'sim', label: 'Confirmar chegada', icone: 'map-marker-check-outline' },
    { key: 'nao', label: 'Ainda não', icone: 'clock-outline' },
  ],
});

export const pularPara = (proxima: ParadaRota, aCaminho: boolean): Escolha => ({
  titulo: 'Pular esta parada?',
  subtitulo: aCaminho
    ? 'Esta OS está marcada "a caminho". O deslocamento continua aberto até você resolver na OS — ou expira sozinho em 6h.'
    : `Seguir direto para ${tituloDaParada(proxima, 'a próxima parada')}?`,
  opcoes: [{ key: 'pular', label: 'Pular parada', icone: 'skip-next-outline', perigo: true }],
});
