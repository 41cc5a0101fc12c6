import { semAcento } from '@/ui/textos/semAcento';
import type { NomeIcone } from '@/ui/widgets/Ico';

type Nicho = { label: string; icone: NomeIcone };
export type GrupoDeNichos = { titulo: string; icone: NomeIcone; nichos: readonly Nicho[] };

/** The areas of work that a company can tick; each becomes a category of that name. */
export const GRUPOS_NICHOS: readonly GrupoDeNichos[] = [
  {
    titulo: 'Segurança Eletrônica',
    icone: 'shield-lock-outline',
    nichos: [
      { label: 'CFTV / Câmeras IP', icone: 'cctv' },
      { label: 'Alarme residencial', icone: 'shield-home-outline' },
      { label: 'Alarme empresarial', icone: 'office-building-outline' },
      { label: 'Alarme de incêndio', icone: 'fire-alert' },
      { label: 'Monitoramento', icone: 'monitor-eye' },
      { label: 'Cerca elétrica', icone: 'fence' },
      { label: 'Controle de acesso', icone: 'card-account-details-outline' },
      { label: 'Motor de portão / Cancela', icone: 'gate' },
    ],
  },
  {
    titulo: 'Redes & Comunicação',
    icone: 'lan',
    nichos: [
      { label: 'Rede estruturada', icone: 'lan' },
      { label: 'Fibra óptica', icone: 'transit-connection-variant' },
      { label: 'Wi-Fi / Wireless', icone: 'wifi' },
      { label: 'Interfonia / Videoporteiro', icone: 'doorbell-video' },
      { label: 'Telefonia', icone: 'phone-classic' },
      { label: 'PABX / Central telefônica', icone: 'phone-in-talk-outline' },
    ],
  },
  {
    titulo: 'Elétrica',
    icone: 'lightning-bolt-outline',
    nichos: [
      { label: 'Elétrica residencial', icone: 'home-lightning-bolt-outline' },
      { label: 'Elétrica industrial', icone: 'factory' },
      { label: 'Quadro de distribuição', icone: 'electric-switch' },
      { label: 'Laudo elétrico', icone: 'file-certificate-outline' },
      { label: 'Infraestrutura elétrica', icone: 'transmission-tower' },
    ],
  },
  {
    titulo: 'Climatização',
    icone: 'thermometer',
    nichos: [
      { label: 'Ar condicionado residencial', icone: 'air-conditioner' },
      { label: 'Ar condicionado comercial', icone: 'hvac' },
      { label: 'Refrigeração', icone: 'snowflake' },
    ],
  },
  {
    titulo: 'Energia',
    icone: 'white-balance-sunny',
    nichos: [
      { label: 'Energia solar fotovoltaica', icone: 'solar-panel' },
      { label: 'Grupo gerador / Nobreak', icone: 'battery-charging-high' },
    ],
  },
  {
    titulo: 'Automação',
    icone: 'home-automation',
    nichos: [
      { label: 'Automação residencial', icone: 'home-automation' },
      { label: 'Automação industrial', icone: 'robot-industrial' },
      { label: 'IoT / Smart home', icone: 'devices' },
    ],
  },
  {
    titulo: 'Outros serviços',
    icone: 'wrench-outline',
    nichos: [
      { label: 'Encanamento / Hidráulica', icone: 'pipe-wrench' },
      { label: 'Informática / TI', icone: 'laptop' },
      { label: 'Manutenção preventiva', icone: 'calendar-check-outline' },
      { label: 'Infraestrutura civil', icone: 'office-building-cog-outline' },
      { label: 'Instalação de antenas', icone: 'antenna' },
    ],
  },
];

/** In the order in which they are tried: an electric fence is security. */
const PALAVRAS = {
  seguranca: [
    'cftv',
    'câmera',
    'alarme',
    'monitoramento',
    'cerca',
    'controle de acesso',
    'portão',
    'cancela',
    'incêndio',
  ],
  redes: ['rede', 'fibra', 'wi-fi', 'wireless', 'interfonia', 'videoporteiro', 'telefonia', 'pabx'],
  eletrica: ['elétric', 'quadro', 'laudo'],
  climatizacao: ['ar condicionado', 'climatiz', 'refrigeração'],
  energia: ['solar', 'gerador', 'nobreak'],
  automacao: ['automação', 'iot', 'smart'],
};

export function resolverTipo(nome: string): string {
  const minusculo = nome.toLowerCase();
  const achado = Object.entries(PALAVRAS).find(([, palavras]) => palavras.some((p) => minusculo.includes(p)));
  return achado?.[0] ?? 'outros';
}

/** A group whose title matches keeps all its areas. */
export function buscarNichos(texto: string): GrupoDeNichos[] {
  const procurado = semAcento(texto.trim());
  const tem = (nome: string) => semAcento(nome).includes(procurado);
  return GRUPOS_NICHOS.map((grupo) =>
    tem(grupo.titulo) ? grupo : { ...grupo, nichos: grupo.nichos.filter(({ label }) => tem(label)) },
  ).filter(({ nichos }) => nichos.length > 0);
}
