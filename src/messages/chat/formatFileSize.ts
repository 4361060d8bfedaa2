const KB = 1024;
const MB = KB * KB;

/** 1536 bytes are "2 КБ". */
export function formatFileSize(bytes: number): string {
  if (bytes < KB) return `${bytes} Б`;
  return bytes < MB ? `${Math.round(bytes / KB)} КБ` : `${(bytes / MB).toFixed(1)} МБ`;
}
