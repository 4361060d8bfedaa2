import { useGaragePublication } from './useGaragePublication';

/** Publishes a failed item again. */
export const useRetryGarage = () => useGaragePublication({ operation: 'retry' });
