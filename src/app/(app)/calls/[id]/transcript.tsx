export { CallTranscriptScreen as default } from '@/features/calls/call-transcript-screen';
