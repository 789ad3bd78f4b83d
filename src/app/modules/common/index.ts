export type { ControlConfig } from './services/vk-form-builder.service';
export { VkFormBuilderService } from './services/vk-form-builder.service';
