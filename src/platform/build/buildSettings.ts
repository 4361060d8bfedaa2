import { readBuildSettings } from './readBuildSettings';

export const buildSettings = readBuildSettings({ serviceAddress: 'http://localhost:8000' });
