export { MemoryScreen as default } from '@/features/settings/memory/memory-screen';
