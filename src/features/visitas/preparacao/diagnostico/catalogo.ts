/** A test without a unit takes no measure. */
export type TesteDoPerfil = { chave: string; nome: string; unidade: string };

const perfil = (nome: string, ...testes: [chave: string, nome: string, unidade?: string][]) => ({
  nome,
  testes: testes.map(([chave, nome, unidade = '']): TesteDoPerfil => ({ chave, nome, unidade })),
});

export const modelos = {
  cftv: perfil(
    'Câmeras / CFTV',
    ['alimentacao', 'Alimentação', 'V'],
    ['link', 'Link de rede', 'Mbps'],
    ['imagem', 'Imagem e gravação'],
  ),
  alarme: perfil(
    'Alarme',
    ['alimentacao', 'Alimentação', 'V'],
    ['bateria', 'Bateria', 'V'],
    ['zonas', 'Zonas e comunicação'],
  ),
  acesso: perfil(
    'Controle de acesso',
    ['alimentacao', 'Alimentação', 'V'],
    ['acionamento', 'Acionamento'],
    ['comunicacao', 'Comunicação'],
  ),
  rede: perfil(
    'Rede',
    ['link', 'Link de rede', 'Mbps'],
    ['latencia', 'Latência', 'ms'],
    ['conectividade', 'Conectividade'],
  ),
  outro: perfil('Outro equipamento', ['funcionamento', 'Funcionamento']),
  eletrica: perfil(
    'Instalação elétrica',
    ['identificacao', 'Quadro, circuito e ponto identificados'],
    ['tensao', 'Tensão registrada', 'V'],
    ['corrente', 'Corrente registrada', 'A'],
    ['funcional', 'Resultado do ensaio funcional'],
  ),
  climatizacao: perfil(
    'Ar-condicionado',
    ['conjunto', 'Evaporadora e condensadora identificadas'],
    ['temperatura', 'Temperatura registrada', '°C'],
    ['corrente', 'Corrente registrada', 'A'],
    ['drenagem', 'Drenagem e funcionamento'],
  ),
  solar: perfil(
    'Energia solar',
    ['conjunto', 'Inversor e string identificados'],
    ['tensao', 'Tensão registrada', 'V'],
    ['corrente', 'Corrente registrada', 'A'],
    ['monitoramento', 'Funcionamento e monitoramento'],
  ),
  automacao: perfil(
    'Automação',
    ['dispositivo', 'Controlador e dispositivo identificados'],
    ['comunicacao', 'Comunicação'],
    ['entradas_saidas', 'Entradas e saídas'],
    ['cenas', 'Cenas e comportamento esperado'],
  ),
  rede_estruturada: perfil(
    'Cabeamento estruturado',
    ['pontas', 'Rack, porta e tomada identificados'],
    ['ensaio', 'Ensaio do cabeamento e referência do arquivo'],
    ['link', 'Link negociado (não equivale a certificação)', 'Mbps'],
  ),
};

export const processos = {
  instalacao: 'Instalação',
  preventiva: 'Manutenção preventiva',
  corretiva: 'Manutenção corretiva',
  comissionamento: 'Comissionamento',
  vistoria: 'Vistoria',
};

export const resultados = {
  nao_testado: 'Não testado',
  conforme: 'Conforme',
  nao_conforme: 'Não conforme',
  nao_aplica: 'Não se aplica',
  impossivel: 'Não foi possível testar',
  nao_reproduzido: 'Falha não reproduzida',
};

export const estados = {
  em_teste: 'Em teste',
  identificado: 'Problema identificado',
  resolvido: 'Resolvido nos testes realizados',
  retorno: 'Requer retorno',
  impedido: 'Atendimento impedido',
  inconclusivo: 'Diagnóstico inconclusivo',
  escalado: 'Requer especialista',
};

export type Perfil = keyof typeof modelos;
export type Processo = keyof typeof processos;
export type Resultado = keyof typeof resultados;
export type Estado = keyof typeof estados;

/** Such a test has to say why. */
export const naoConcluido = (resultado: Resultado) => resultado === 'impossivel' || resultado === 'nao_reproduzido';

/** Such a diagnosis has to say why, and what comes next. */
export const encaminhado = (estado: Estado) => ['impedido', 'inconclusivo', 'escalado', 'retorno'].includes(estado);

/** What the service sends may be of a newer catalogue: then the key stands for itself. */
export const nomeDoTeste = (perfil: Perfil, chave: string) =>
  modelos[perfil]?.testes.find((teste) => teste.chave === chave)?.nome ?? chave;

export const NOMES_DOS_PERFIS = (Object.keys(modelos) as Perfil[]).map(
  (chave) => [chave, modelos[chave].nome] as const,
);
