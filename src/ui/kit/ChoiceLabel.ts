import { createContext } from 'react';

/** What is chosen with the chips below a label. Screen readers hear it after a chip's name: "1 час, Цикл". */
export const ChoiceLabel = createContext('');
