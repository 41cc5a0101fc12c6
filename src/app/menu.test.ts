import { expect, test } from 'vitest';
import { type Situacao, secoesVisiveis } from './menu';

const tudo: Situacao = {
  temAcesso: () => true,
  podePlataforma: () => true,
  isAdmin: true,
  isAfiliado: true,
  redeLiberada: true,
  sozinho: false,
  tecnico: true,
  podeAlterarOperacao: true,
};
const sem =
  (...modulos: string[]) =>
  (modulo: string) =>
    !modulos.includes(modulo);

const rotulos = (situacao: Partial<Situacao>) =>
  secoesVisiveis({ ...tudo, ...situacao }).flatMap(({ titulo, entradas }) => [
    titulo,
    ...entradas.map(({ rotulo }) => rotulo),
  ]);

test.each<[string, Partial<Situacao>, string[]]>([
  ['module recibos', { temAcesso: sem('recibos') }, ['Recibos']],
  ['module rede', { temAcesso: sem('rede') }, ['BROVELABOOK', 'Publicações', 'Mensagens']],
  ['a released network', { redeLiberada: false }, ['BROVELABOOK', 'Publicações', 'Mensagens']],
  ['a team', { sozinho: true }, ['Gestão de Equipe', 'Usuários']],
  ['module os, but with agenda', { temAcesso: sem('os') }, []],
  ['modules os and agenda', { temAcesso: sem('os', 'agenda') }, ['Central de operações']],
  ['being a technician', { tecnico: false }, ['Minha jornada']],
  ['rights on the platform', { podePlataforma: () => false }, ['PLATAFORMA', 'Painel Dev']],
  ['being an affiliate', { isAfiliado: false }, ['AFILIADOS', 'Meu Painel de Afiliado']],
  ['being an administrator', { isAdmin: false }, ['ADMINISTRADOR', 'Gerenciar Taxas do Cartão']],
])('the menu without %s', (_, situacao, faltam) => {
  const completo = rotulos({});
  expect(completo.filter((rotulo) => !rotulos(situacao).includes(rotulo))).toEqual(faltam);
});
