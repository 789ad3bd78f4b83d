export { FormBuilderBackendService } from './files/form-builder-backend.service';
export type { Form, FormOf, FormValues, VkInput } from './form';
export { FormBuilderService } from './form-builder.service';
export { EMAIL, NAME, PASSWORD } from './patterns';
export { FormComponent } from './renderer/form.component';
export { InputBeans } from './renderer/input-resolver.service';
export { validatorsFor } from './validators-for';
export { withoutBlanks } from './without-blanks';
export { UserManagementValidator } from './user-management-validator';
