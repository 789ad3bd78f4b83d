export type { Form, FormOf, FormValues, VkInput } from './form';
export { FormBuilderService } from './form-builder.service';
export { validatorsFor } from './validators-for';
