export { VehicleMessageBrokerService } from './vehicle-message-broker.service';
