export { SharingMessageService } from './services/sharing-message/sharing-message.service';
