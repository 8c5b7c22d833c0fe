export { NewSpace as default } from '@/features/spaces/new-space';
