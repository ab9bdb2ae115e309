export { parseJson } from '@/shared/util/json';
