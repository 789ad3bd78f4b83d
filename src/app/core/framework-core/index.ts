export { GenerateTemplateComponent } from './generate-template.component';
export { GenerateViewComponent } from './generate-view.component';
export { WidgetResolverService } from './widget-resolver.service';
export { WIDGETS, type Widget, fetchLikely } from './widgets';
