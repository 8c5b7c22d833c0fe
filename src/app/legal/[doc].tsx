export { LegalDocScreen as default } from '@/core/legal/legal-doc-screen';
