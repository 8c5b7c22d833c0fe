export { PrivacyStatementScreen as default } from '@/core/consents/privacy-statement-screen';
