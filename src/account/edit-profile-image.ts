import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonProgressBar } from '@ionic/angular/ion-progress-bar';
import { TranslatePipe } from '@ngx-translate/core';
import { ImageCropperComponent, type ImageCroppedEvent } from 'ngx-image-cropper';
import { DataStorageService } from '../core/data/data-storage';
import { injectState } from '../core/store/state';
import { uuid } from '../core/uuid';
import { Session } from '../customer/session/session';
import { upload } from '../platform/upload';
import { injectDialogs, injectPopup } from '../ui/dialogs';
import { IconComponent } from '../ui/icon';
import { PopupShellComponent } from '../ui/popup-shell';
import { injectWithErrorAlert } from '../ui/with-error-alert';

/** Lets the customer crop a photo and uploads the result as their profile picture. */
@Component({
  selector: 'app-edit-profile-image-modal',
  imports: [IconComponent, ImageCropperComponent, IonButton, IonProgressBar, PopupShellComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  templateUrl: './edit-profile-image.html',
  styleUrl: './edit-profile-image.scss',
})
export class EditProfileImageModalComponent {
  readonly popup = injectPopup();

  private readonly state = injectState();
  private readonly data = inject(DataStorageService);
  private readonly session = inject(Session);
  private readonly dialogs = injectDialogs();
  private readonly withErrorAlert = injectWithErrorAlert();

  protected readonly photo = signal<File | undefined>(undefined);
  /** Last photo that the browser could decode. */
  protected readonly readablePhoto = signal<File | undefined>(undefined);
  protected readonly croppedImage = signal<ImageCroppedEvent | undefined>(undefined);
  private readonly zoomTenths = signal(10);
  protected readonly transform = computed(() => ({ scale: this.zoomTenths() / 10 }));
  protected readonly saving = signal(false);
  protected readonly uploadProgress = signal(0);

  protected choosePhoto(event: Event) {
    const [photo] = (event.target as HTMLInputElement).files ?? [];
    if (photo) this.photo.set(photo);
  }

  /**
   * Restores the last readable photo if the browser can't decode the new one. Otherwise the button would save a picture
   * that is no longer displayed.
   */
  protected restorePhoto() {
    this.photo.set(this.readablePhoto());
    void this.dialogs.toast('account-settings.unreadable-image');
  }

  protected zoomBy(tenths: number) {
    this.zoomTenths.update(zoom => Math.max(1, zoom + tenths));
  }

  protected async save() {
    const file = this.croppedImage()?.blob;
    const [group, customer_id] = [this.state.group()?.group, this.state.user()?.customer_id];
    if (!file || !group || !customer_id) return;
    this.saving.set(true);
    const fileName = `${uuid()}.jpg`;
    const uploadTarget = await this.withErrorAlert(
      this.data.startImageUpload({ fileName, directory: `${group}/${customer_id}/${fileName}` }),
    );
    if (uploadTarget && (await this.uploadPhoto(uploadTarget.data.signedUrl, file))) {
      void this.session.loadCustomer();
      this.popup.close();
    }
    this.saving.set(false);
    this.uploadProgress.set(0);
  }

  private async uploadPhoto(url: string, file: Blob): Promise<boolean> {
    try {
      await upload(url, file, progress => this.uploadProgress.set(progress));
      return true;
    } catch {
      void this.dialogs.alertUnreachable();
      return false;
    }
  }
}
