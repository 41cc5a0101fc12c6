const campos = [
  {
    chave: 'os',
    nome: 'Consultar e registrar OS',
    sim: 'Somente nas OS autorizadas para você.',
    nao: 'Seu acesso atual não inclui OS. Peça à gestão para conferir seu cargo e escopo.',
  },
  {
    chave: 'reagendar',
    nome: 'Reagendar atendimentos',
    sim: 'Use a agenda para conferir disponibilidade e confirmar a alteração.',
    nao: 'Peça à gestão para alterar o combinado com o cliente.',
  },
  {
    chave: 'finalizar',
    nome: 'Finalizar OS',
    sim: 'A conclusão ainda depende dos requisitos do atendimento.',
    nao: 'Registre suas evidências; a conclusão fica com quem tem permissão para finalizar.',
  },
  {
    chave: 'valores',
    nome: 'Consultar valores',
    sim: 'Valores são exibidos apenas nos registros autorizados.',
    nao: 'Valores e custos ficam ocultos no seu acesso.',
  },
  {
    chave: 'roteiros',
    nome: 'Revisar e publicar roteiros',
    sim: 'Use a preparação da OS; cada publicação exige revisão.',
    nao: 'Você pode usar os roteiros disponíveis sem alterar a versão publicada.',
  },
  {
    chave: 'configurar',
    nome: 'Configurar a operação',
    sim: 'As alterações de operação valem para a empresa toda.',
    nao: 'Sua execução não altera as configurações da empresa.',
  },
  {
    chave: 'equipe',
    nome: 'Gerenciar equipe',
    sim: 'Use o cadastro existente para manter pessoas e vínculos.',
    nao: 'Peça à gestão para ajustar titular, equipe ou vínculo do seu usuário.',
  },
] as const;

const ESCOPOS = new Map([
  ['assigned', 'OS atribuídas a você ou à sua equipe'],
  ['own', 'OS do seu escopo de autoria'],
  ['all', 'OS autorizadas da empresa'],
]);

type Permissoes = Partial<Record<(typeof campos)[number]['chave'], boolean>> & { escopo?: string };

/** What the operation lets a user do, in plain sentences. */
const montar = (permissoes: Permissoes) => ({
  escopo: permissoes.os ? (ESCOPOS.get(permissoes.escopo ?? '') ?? 'Escopo definido pela gestão') : 'Sem acesso às OS',
  linhas: campos.map(({ chave, nome, sim, nao }) => {
    const permitido = permissoes[chave] === true;
    return { chave, nome, permitido, texto: permitido ? sim : nao };
  }),
});

export const OperacaoAcesso = { campos, montar };
