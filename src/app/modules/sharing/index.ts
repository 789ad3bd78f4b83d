export { SharingMessageService } from './sharing-message.service';
