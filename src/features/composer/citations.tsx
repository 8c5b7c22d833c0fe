import { createContext, type ReactNode, useContext, useState } from 'react';
import type { Citation } from '@/contracts/citations';
import { CitationSheet } from './citation-sheet';

type OpenCitation = (citation: Citation) => void;

const CitationContext = createContext<OpenCitation | null>(null);

/** Shows the sources of what stands inside it, one at a time. */
export function CitationProvider({ children }: { children: ReactNode }) {
  const [citation, setCitation] = useState<Citation | null>(null);
  return (
    <CitationContext value={setCitation}>
      {children}
      <CitationSheet citation={citation} onClose={() => setCitation(null)} />
    </CitationContext>
  );
}

/** Opens the source of a citation; null where no provider stands around. */
export const useOpenCitation = (): OpenCitation | null => useContext(CitationContext);
