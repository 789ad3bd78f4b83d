export type { DialogAction, DialogContent } from './confirm-dialog/confirm-dialog.component';
export { ConfirmDialogService, type Confirmation } from './confirm-dialog/confirm-dialog.service';
