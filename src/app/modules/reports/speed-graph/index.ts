export { SpeedGraphComponent } from './speed-graph.component';
