import type { LinkingOptions, ParamListBase } from '@react-navigation/native';

/** The phone has a key of its own for the way back. */
export const historico: LinkingOptions<ParamListBase> | undefined = undefined;
