export { ProjectsScreen as default } from '@/features/spaces/list/projects-screen';
