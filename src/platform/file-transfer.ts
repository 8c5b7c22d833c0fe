/** What both variants of `files` take and give. */
export type FileFacts = { size: number; mime: string | null };

export type FileTransfer = {
  method: 'POST' | 'PUT';
  url: string;
  headers: Record<string, string>;
  signal?: AbortSignal;
  onProgress?: (sent: number, total: number) => void;
};

export type TransferAnswer = { status: number; body: string };
