#include "client/startup/faction/FactionSelectManager.h"

namespace WylApp {

REGISTER_CLASS(FactionSelectManager, engine::Component);

void FactionSelectManager::OnStart() {
  if (Camera && CameraWiggler) return;
  engine::log::Error(
      "Faction Select Manager script in Account Select scene is missing camera/camera wiggler references");
}

}  // namespace WylApp
