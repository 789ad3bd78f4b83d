import { toolbarButton } from '../common/services/toolbar-button';

/** The button "Add" of the screens that list vehicles. */
export function addVehicleButton(): void {
  toolbarButton('ADD_VEHICLE', {
    label: 'Add',
    icon: 'fa-plus-circle',
    link: 'AddVehicleComponent',
  });
}
