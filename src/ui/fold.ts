import { createContext, useContext, useState } from 'react';

/** Gives what folds a way to tell the list around it beforehand, so that it stays under the finger. */
export const BeforeFold = createContext((_opens: boolean) => {});

/** Something that a person folds and unfolds. */
export function useFold(isOpenAtFirst = false): [isOpen: boolean, fold: () => void] {
  const [isOpen, setIsOpen] = useState(isOpenAtFirst);
  const beforeFold = useContext(BeforeFold);
  const fold = () => {
    beforeFold(!isOpen);
    setIsOpen(!isOpen);
  };
  return [isOpen, fold];
}
