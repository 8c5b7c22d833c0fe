import type { EnterpriseApp } from '@/contracts/apps';
import { sampleId } from '../company';

type Sample = Pick<EnterpriseApp, 'key' | 'name' | 'grantedScopes'> & Partial<EnterpriseApp>;

/** What the company has installed. Each is served below its key. */
export const APPS: Sample[] = [
  { key: 'hr', name: '人事服务', grantedScopes: ['profile', 'tasks:publish', 'notifications:publish'] },
  { key: 'expense', name: '费用报销', grantedScopes: ['profile', 'notifications:publish'] },
  { key: 'assets', name: '资产管理', grantedScopes: ['profile'], availability: 'coming' },
];

/** A to-do that an app has given to somebody. */
export type AppTask = {
  id: string;
  appKey: string;
  /** The first part of the person's address. */
  owner: string;
  typeName: string;
  title: string;
  stage: string;
  actionLabel: string;
  route: string;
};

export const APP_TASKS: AppTask[] = [
  {
    id: sampleId('app_task', '宋雨桐的年假申请'),
    appKey: 'hr',
    owner: 'lin',
    typeName: '请假',
    title: '宋雨桐的年假申请',
    stage: '直属上级审批',
    actionLabel: '审批',
    route: '/leave/42',
  },
];
