export { NewTask as default } from '@/features/tasks/new-task/new-task';
