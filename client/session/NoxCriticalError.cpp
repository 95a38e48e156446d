#include "client/session/NoxCriticalError.h"

#include "client/assets/BundleManager.h"
#include "client/ui/text/Localizer.h"
#include "client/ui/window/critical/CriticalError.h"

namespace WylApp {

void NoxCriticalError::ShowDownloadRequired() {
  BundleManager* bundles = BundleManager::Instance();
  const auto size = bundles->GetDownloadQueue(BundleManager::DownloadQueueType::Remote).GetDownloadSizeInMB();
  const auto answer = [](int button) {
    BundleManager* asking = BundleManager::Instance();
    if (!asking) return;
    if (button == 0) {
      engine::log::Error("DOWNLOAD ACCEPTED");
      asking->AcceptRemoteDownload();
    } else {
      asking->CancelRemoteDownload();
    }
  };
  Hux::CriticalError::Open("ID_FATAL_DOWNLOAD_REQUIRED_HEADLINER",
                           Hux::Localizer::Substitute("ID_FATAL_DOWNLOAD_REQUIRED_MESSAGE", "download_size", size),
                           false, {"ID_FATAL_BUTTON_CONTINUE", "ID_FATAL_BUTTON_CANCEL"}, answer);
}

}  // namespace WylApp
