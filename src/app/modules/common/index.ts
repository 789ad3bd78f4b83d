export { VkCommonModule } from './vk-common-module';
export { ToolbarUtil } from './services/toolbar-util';
export type { ControlConfig } from './services/vk-form-builder.service';
export { VkFormBuilderService } from './services/vk-form-builder.service';
export { ApplicationMapComponent } from './application-map/application-map.component';
export { FooterComponent } from './footer/footer.component';
export { ToolbarComponent } from './toolbar/toolbar.component';
export { UrlModifierPipe } from './pipes/url-modifier.pipe';
