export { AiNoticeScreen as default } from '@/core/consents/ai-notice-screen';
