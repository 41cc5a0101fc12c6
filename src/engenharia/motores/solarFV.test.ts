/*
 * Exercises the photovoltaic engine from the outside: a sample house is altered, run through the
 * electrical engine, and the solar part of the result is compared with figures worked out by hand.
 * The helper usina does the altering and running, so a test states just what differs from the
 * house. Besides the calculation, the tests cover the generation estimate, the blocks for the
 * printed documents, the form and the size of the diagram. Expected messages are compared word for
 * word, so rewording an alert breaks them.
 */
import { describe, expect, it } from 'vitest';
import { ambiente, casa } from './casaDeTeste';
import { MotorEletrico } from './motorEletrico';
import type { AjustesSolar, Equipamento, ModeloInversor, Projeto } from './projeto';
import type { ResultadoSolar } from './solar/resultado';
import { SolarFV } from './solarFV';

/** The house with other photovoltaic settings, another inverter model or other equipment. */
function usina(mudar: {
  ajustes?: AjustesSolar;
  inversor?: ModeloInversor;
  equipamentos?: (e: Equipamento) => Equipamento;
  eletrica?: object;
}) {
  const st = casa();
  // The merge is shallow: a given uc or list of strings replaces the one of the house entirely.
  const solar = { ...st.solar, ...mudar.ajustes };
  // The change goes into every inverter model of the settings.
  const inversores = solar.inversores?.map((i) => ({ ...i, ...mudar.inversor }));
  const andares = st.andares.map((a) => ({
    ...a,
    equipamentos: a.equipamentos?.map(mudar.equipamentos ?? ((e) => e)),
  }));
  const projeto: Projeto = {
    ...st,
    eletrica: { ...st.eletrica, ...mudar.eletrica },
    andares,
    solar: { ...solar, inversores },
  };
  const el = MotorEletrico.calcular(projeto, ambiente);
  // Narrows the type for the lines below and stops a test whose change has switched the generation
  // off.
  if (!el.solar.ativo) throw new Error('no generation');
  return { el, s: el.solar, avisos: el.solar.alertas.map((a) => a.t) };
}

describe('calculation', () => {
  it('holds a string against its inverter at the site temperatures', () => {
    const { el, s } = usina({});
    const [string] = s.strings;
    // 12 modules × 550 Wp = 6600 W.
    expect(s.kWp).toBeCloseTo(6.6, 9);
    // 12 × 49.5 V × (1 + 0.0027 × 30), from 25 °C down to −5 °C.
    expect(string?.vocFrio).toBeCloseTo(642.114, 3);
    expect(string?.tCelula).toBe(66.25);
    // 12 × 41.5 × (1 − 0.0027 × 41.25)
    expect(string?.vmpQuente).toBeCloseTo(442.535, 3);
    // 2 × 13.25 A × 0.02 km × 3.08 × 1.2751 Ω/km
    expect(string?.dV).toBeCloseTo(2.0815, 3);
    expect(string?.iCalculo).toBeCloseTo(17.5, 9);
    // The stored limit appears as typed, while the calculated voltage is rounded to whole volts.
    expect(s.alertas).toContainEqual({
      n: 'invalido',
      t: 'String 1: Voc de 642 V a -5 °C passa do máximo do inversor (600 V)',
    });
    // One invalid alert of the generation decides the state of the whole electrical result.
    expect(el.estadoGeral).toBe('invalido');
  });

  it('passes a value equal to the limit', () => {
    // The current limit is exactly the Imp of the string, 13.25 A. The state is still "estimado"
    // rather than better because the generation figure always adds an estimate alert.
    expect(usina({ inversor: { vMaxCC: 642.12, iMaxMppt: 13.25 } }).s.estado).toBe('estimado');
  });

  // Each row changes one thing and names the alert it must cause. The start voltage is given as
  // text, so these rows also cover numbers stored as strings.
  it.each<[string, Parameters<typeof usina>[0], string]>([
    [
      'start voltage',
      { inversor: { vPartida: '450' } },
      'String 1: Vmp de 443 V em temperatura alta abaixo da partida do inversor (450 V)',
    ],
    [
      'MPPT number',
      { inversor: { nMppt: 1 }, ajustes: { strings: [{ id: '1', inversor: 'inv', mppt: 2, L: 1 }] } },
      'String 1: MPPT 2 não existe nesse inversor (1)',
    ],
    [
      'MPPT current',
      { inversor: { iMaxMppt: 12.5 } },
      'Inversor da garagem, MPPT 1: corrente de 13,3 A acima do limite de 12.5 A',
    ],
    [
      'DC cable',
      { ajustes: { caboCC: { sec: 4, iz: 17.4, fator: 1.25 } } },
      'String 1: corrente de cálculo de 17,5 A acima da capacidade do cabo (17.4 A)',
    ],
    [
      'network voltage',
      { inversor: { vCA: 240 } },
      'Inversor da garagem: tensão de 240 V incompatível com a rede 127/220 V',
    ],
    [
      'unit phases',
      { ajustes: { uc: { fases: 1, disjuntor: 63 } } },
      'Inversor da garagem: pede 2 fases e a unidade consumidora tem 1',
    ],
    [
      'available power',
      { ajustes: { uc: { fases: 2, disjuntor: 16 } } },
      'Potência instalada de 5,0 kW acima da disponibilizada de 4,1 kW pelo disjuntor geral: é preciso solicitar aumento',
    ],
    ['missing string', { ajustes: { strings: [] } }, 'Placa ligada a uma string que não existe: 1'],
    [
      'missing micro-inverter',
      { equipamentos: (e) => (e.uid === 'p0' ? { ...e, microUid: 'sumiu' } : e) },
      'Placa ligada a um microinversor que não existe',
    ],
    ['distributor', { eletrica: { perfil: '' } }, 'Escolha uma distribuidora com regras de geração distribuída'],
  ])('checks the %s', (_, mudanca, aviso) => {
    // Only the presence of the message is required, since the house raises other alerts of its
    // own.
    expect(usina(mudanca).avisos).toContain(aviso);
  });

  it('sizes the AC circuit, hotter than the temperature table too', () => {
    const [ca] = usina({}).s.ca;
    // 4 m to the board: 4 × 1.3 + 3
    expect(ca).toMatchObject({ V: 220, fasesRede: 2, I: 23, In: 25, sec: '4', secPE: '4', Lestimado: true });
    expect(ca?.L).toBeCloseTo(8.2, 9);
    // 230 V is still taken as the 220 V network and keeps two phases, whereas the 240 V of the
    // table above is refused.
    expect(usina({ inversor: { vCA: 230 } }).s.ca[0]).toMatchObject({ V: 230, fasesRede: 2 });
    // At 55 °C 4 mm² carries 32 × 0.71 = 22.7 A and 6 mm² 29.1 A.
    expect(usina({ eletrica: { temp: 55 } }).s.ca[0]).toMatchObject({ In: 25, sec: '6' });
    // Cold does not raise the capacity: at 5 °C the 4 mm² conductor keeps the 32 A it has before
    // any correction.
    expect(usina({ eletrica: { temp: 5 } }).s.ca[0]).toMatchObject({ In: 25, sec: '4', Iz: 32 });
  });

  it('lists whole-number strings first and warns about three in parallel', () => {
    // The ids are given out of order on purpose, as the result must not follow the order of entry
    // for whole numbers.
    const strings = ['norte', '10', '2'].map((id) => ({ id, inversor: 'inv', mppt: 1, L: 10 }));
    const { s } = usina({
      ajustes: { strings },
      // The number in the uid, modulo 3, deals the twelve modules out evenly, four to each string.
      // Equal lengths keep the alert about unequal strings away.
      equipamentos: (e) =>
        e.tipo === 'placa_solar' ? { ...e, stringId: strings[Number(e.uid?.slice(1)) % 3]?.id } : e,
    });
    expect(s.strings.map((x) => [x.id, x.n])).toEqual([
      ['2', 4],
      ['10', 4],
      ['norte', 4],
    ]);
    // Three strings in parallel: 3 × 13.25 A.
    expect(s.mppts[0]?.imp).toBeCloseTo(39.75, 9);
    expect(s.pendencias[0]).toBe(
      'Inversor da garagem, MPPT 1: mais de duas strings em paralelo: confira a proteção de sobrecorrente de cada string na NBR 16690',
    );
    // The conductor is 3 × 8.2 = 24.6 m rounded up, the DC cable 3 strings × 2 × 10 m.
    expect(s.materiais).toEqual([
      { nome: 'Disjuntor DIN 2P 25 A curva C (geração)', qtd: 1, un: 'un' },
      { nome: 'Condutor CA 4 mm² (geração)', qtd: 25, un: 'm' },
      { nome: 'Cabo solar CC 6 mm²', qtd: 60, un: 'm' },
    ]);
  });

  it('checks modules on a micro-inverter', () => {
    // The model's type alone makes the drawn inverter a micro-inverter; the equipment itself is
    // not changed.
    const { s, avisos } = usina({
      inversor: { tipo: 'micro', vMaxCC: 53, entradas: 4, iMaxEntrada: 13, wpMax: 500 },
      // Two modules move to the micro-inverter and the others stay on string 1, which brings about
      // the last alert expected below.
      equipamentos: (e) => (['p0', 'p1'].includes(e.uid ?? '') ? { ...e, microUid: 'inv' } : e),
    });
    expect(s.micros).toMatchObject([{ n: 2, nome: 'Inversor da garagem' }]);
    // The voltage of one module, 49.5 × 1.081, not multiplied by the two that are connected.
    expect(s.micros[0]?.vocFrio).toBeCloseTo(53.5095, 4);
    // The first three alerts belong to the first module, in the order of the checks; the second
    // module repeats them.
    expect(s.micros[0]?.alertas.map((a) => a.t).slice(0, 3)).toEqual([
      'Inversor da garagem: Voc de 53,5 V acima do máximo de 53 V',
      'Inversor da garagem: Imp de 13.25 A acima do limite de 13 A por entrada',
      'Inversor da garagem: módulo de 550 Wp acima do recomendado de 500 Wp',
    ]);
    expect(avisos).toContain('String 1: microinversor não usa string: ligue cada placa ao microinversor');
  });
});

describe('generation', () => {
  // Twelve modules of this power add up to exactly 5 kWp, which keeps the expected energy round.
  const cinco = { wp: 5000 / 12 };
  const modulos = casa().solar?.modulos?.map((m) => ({ ...m, ...cinco }));
  const texto = (s: ResultadoSolar) => s.alertas.find((a) => a.t.startsWith('Geração'))?.t;

  it('gives 600 kWh a month for 5 kWp, 5 sun hours and 20 % of losses', () => {
    const { s } = usina({ ajustes: { modulos } });
    // 5 kWp × 5 h × 0.8 = 20 kWh a day, times 30 days here and 365 below.
    expect(s.geracao?.kWhMes).toBeCloseTo(600, 6);
    expect(s.geracao?.kWhAno).toBeCloseTo(7300, 6);
    expect(texto(s)).toBe(
      'Geração é uma estimativa, sem correção de inclinação e orientação, sem sombreamento calculado',
    );
  });

  it('applies orientation and shading, a stated zero included', () => {
    // Shading of 0 leaves the energy at 600 × 0.9 = 540, yet it counts as stated and so changes
    // the wording of the alert.
    const { s } = usina({ ajustes: { modulos, fatorOrientacao: 0.9, sombreamentoPct: 0 } });
    expect(s.geracao?.kWhMes).toBeCloseTo(540, 6);
    expect(texto(s)).toBe('Geração é uma estimativa, com sombreamento informado');
  });

  // With both losses at 150 % the factors would be −0.5 × −0.5 = 0.25, a plausible positive
  // energy, so that case is tested apart from a single loss.
  it.each<[string, Parameters<typeof usina>[0]]>([
    ['losses above 100 %', { ajustes: { perdasPct: 150 } }],
    ['losses and shading above 100 %', { ajustes: { perdasPct: 150, sombreamentoPct: 150 } }],
    ['no source of the irradiation', { ajustes: { hspFonte: '' } }],
    ['a module without a model', { equipamentos: (e) => (e.uid === 'p3' ? { ...e, moduloId: 'x' } : e) }],
  ])('answers nothing with %s', (_, mudanca) => {
    expect(usina(mudanca).s.geracao).toBeNull();
  });

  it('sizes a system from the consumption', () => {
    const pedido = { consumo: 500, hsp: 5, eficienciaPct: 80, wp: 550 };
    const e = SolarFV.estimativa(pedido);
    // 500 kWh / (5 × 30 × 0.8 = 120 h) = 4.1667 kWp, or 7.58 modules of 550 Wp, rounded up to 8.
    expect(e).toMatchObject({ nPaineis: 8, kwpInstalado: 4.4, hsp: 5 });
    expect(e?.kwpNecessario).toBeCloseTo(4.1667, 4);
    // 4.4 kWp × 120 h, 8 × 1.8 m² by default, then 0.75 and 1.2 times 4.4 kWp.
    expect([e?.geracaoMes, e?.areaM2, e?.invMin, e?.invMax].map((v) => v?.toFixed(2))).toEqual([
      '528.00',
      '14.40',
      '3.30',
      '5.28',
    ]);
    // At 4.5 sun hours the month has 108 h, so 4.63 kWp are needed: 8.42 modules, rounded up to 9.
    expect(SolarFV.estimativa({ ...pedido, hsp: SolarFV.HSP_UF.SP })?.nPaineis).toBe(9);
    expect(SolarFV.estimativa({ ...pedido, hsp: 0 })).toBeNull();
  });
});

it('is inactive when all of its equipment is hidden', () => {
  const st = casa();
  // The floors keep nothing but their equipment, every piece of it hidden.
  const andares = st.andares.map((a) => ({ equipamentos: a.equipamentos?.map((e) => ({ ...e, oculto: true })) }));
  expect(SolarFV.ativo({ ...st, andares })).toBe(false);
  expect(SolarFV.blocosPdf({ ativo: false }, MotorEletrico.calcular({ andares }, ambiente))).toEqual([]);
});

describe('documents', () => {
  // The quotes and the ampersand show whether text is escaped in the HTML and left as typed in the
  // form.
  const folha = { endereco: 'Rua "A" & B', proprietario: 'Ana' };

  it('builds titled blocks with their heights', () => {
    const { el, s } = usina({});
    const blocos = SolarFV.blocosPdf(s, el, folha, { art: true });
    // The block of pending items grows by 6 for each alert and each pending item, so its expected
    // height is derived from the result.
    const avisos = s.alertas.length + s.pendencias.length;
    expect(blocos.map((b) => [b.titulo, b.mm])).toEqual([
      ['Sistema fotovoltaico', 62],
      ['Equipamentos da geração', 54],
      ['Strings e circuito CA', 52],
      ['Diagrama unifilar básico da geração', 109],
      ['Planta de situação', 20],
      ['Dados da planta de situação', 38],
      ['Dados para o formulário da distribuidora', 90],
      ['Pendências da geração', 14 + 6 * avisos],
      ['Documentos para protocolo', 24 + 7 * 9],
    ]);
    const html = blocos.map((b) => b.html).join('');
    expect(html).toContain('<td>Sol 550 &lt;N&gt;</td><td>12</td><td>550</td><td>49,5</td>');
    expect(html).toContain('<td>Rua &quot;A&quot; &amp; B</td>');
    expect(html).toContain(
      '<td>Inversor da garagem</td><td>5,0</td><td>220</td><td>23,00</td><td>25 A C</td><td>4/4</td>',
    );
    expect(html).toContain('<td>Disjuntor geral</td><td>63 A (faixa B1)</td>');
    expect(html).toContain(
      '<td>ART ou TRT do projeto, emitida no conselho</td><td>Sistema externo</td><td>Pronto</td>',
    );
    // An absent value must show as a dash or a word, never as the text JavaScript makes of it.
    expect(html).not.toMatch(/undefined|null|NaN/);
  });

  it('leaves the document list out without a distributor', () => {
    const { el, s } = usina({ eletrica: { perfil: '' } });
    // One block fewer than the nine above.
    expect(SolarFV.blocosPdf(s, el)).toHaveLength(8);
  });

  it('prepares the form with what is known', () => {
    // An installation number of 0 is a stated value and must come through as 0, not as absent.
    const { el, s } = usina({ ajustes: { uc: { numero: 0 } } });
    expect(SolarFV.formulario(s, el, folha).slice(0, 8)).toEqual([
      ['Número da instalação', 0],
      ['Titular da unidade consumidora', 'Ana'],
      ['Logradouro e número', 'Rua "A" & B'],
      ['Tipo de edificação', undefined],
      ['Tensão de atendimento (V)', '127/220'],
      ['Disjuntor individual (A)', 63],
      ['Tipo de fonte de geração', 'Solar fotovoltaica'],
      ['Potência ativa instalada total de geração (kW)', '5,00'],
    ]);
  });

  const svg = (s: ResultadoSolar, el: Parameters<typeof SolarFV.dubSvg>[1]) => {
    const desenho = SolarFV.dubSvg(s, el);
    // The height is read from the first height attribute in the markup; without one H would be NaN
    // and the comparison would fail.
    return { desenho, H: Number(desenho.match(/height="(\d+)"/)?.[1]) };
  };

  it('draws a long string in short', () => {
    const { el, s } = usina({});
    const [string] = s.strings;
    // 25 modules exceed what is drawn singly: 20 symbols and a "+5". Emptying ca also shows the
    // placeholders for an unsized breaker and an unknown AC power.
    const { desenho } = svg({ ...s, strings: string ? [{ ...string, n: 25 }] : [], ca: [] }, el);
    expect(desenho.match(/width="8" height="10"/g)).toHaveLength(20);
    expect(desenho).toContain('>+5</text>');
    expect(desenho).toContain('>— curva C</text>');
    expect(desenho).toContain('>kW CA a definir</text>');
  });

  it.each([
    ['rows', 3, 1, 362, 127],
    ['inverters', 1, 3, 410, 136],
  ])('grows with its %s', (_, strings, circuitos, altura, mm) => {
    const { el, s } = usina({});
    // Repeats the same entries, so the copies share ids; only their number matters for the height.
    const repetir = <T>(lista: T[], n: number) => Array.from({ length: n }, () => lista).flat();
    const maior = { ...s, strings: repetir(s.strings, strings), ca: repetir(s.ca, circuitos) };
    expect(svg(maior, el).H).toBe(altura);
    // The block's height in the document has to follow the drawing, so both are checked for the
    // same result.
    expect(SolarFV.blocosPdf(maior, el).find((b) => b.titulo.startsWith('Diagrama'))?.mm).toBe(mm);
  });
});
