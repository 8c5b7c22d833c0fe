export { ObjectDetail as default } from '@/features/panels/object-detail';
