#include "client/startup/faction/FactionSelectManager.h"

#include <algorithm>
#include <cmath>

namespace WylApp {

REGISTER_CLASS(FactionSelectManager, engine::Component);

void FactionSelectManager::OnStart() {
  if (Camera) fieldOfView_ = Camera->fieldOfView;
  if (Camera && CameraWiggler) return;
  engine::log::Error(
      "Faction Select Manager script in Account Select scene is missing camera/camera wiggler references");
}

// On displays narrower than 16:9, widens the view so that the whole width of the scene stays visible.
void FactionSelectManager::OnUpdate() {
  constexpr float kUsualAspect = 16.0f / 9;
  if (!Camera) return;
  const float height = std::tan(glm::radians(fieldOfView_ / 2)) * std::max(kUsualAspect / Camera->Aspect(), 1.0f);
  Camera->fieldOfView = glm::degrees(2 * std::atan(height));
}

}  // namespace WylApp
