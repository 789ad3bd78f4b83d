export { VehicleMessageBrokerService } from './services/vehicle-message-broker/vehicle-message-broker.service';
