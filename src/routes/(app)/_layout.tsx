export { AppLayoutOnDemand as default } from '@/start/AppLayoutOnDemand';
