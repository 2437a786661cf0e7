export { read, write } from '@e965/xlsx';
