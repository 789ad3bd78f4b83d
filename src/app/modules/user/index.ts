export { MyProfileComponent } from './my-profile/my-profile.component';
