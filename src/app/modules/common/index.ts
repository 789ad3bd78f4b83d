export { VkCommonModule } from './vk-common-module';
export { ToolbarUtil } from './services/toolbar-util';
export type { ControlConfig } from './services/vk-form-builder.service';
export { VkFormBuilderService } from './services/vk-form-builder.service';
export { FooterComponent } from './footer/footer.component';
export { ToolbarComponent } from './toolbar/toolbar.component';
export { SearchNamePipe } from './pipes/search-name.pipe';
export { StateNamePipe } from './pipes/state-name.pipe';
export { UrlModifierPipe } from './pipes/url-modifier.pipe';
