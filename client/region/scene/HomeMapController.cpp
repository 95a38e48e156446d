#include "client/region/scene/HomeMapController.h"

REGISTER_CLASS(HomeMapController, engine::Component);

void HomeMapController::Initialize() {}
void HomeMapController::OnOpenOverlayUI(const BuildingData&, float, float, float, float, float) {}
void HomeMapController::OnCloseOverlayUI(bool) {}
void HomeMapController::MapObjectTapped(engine::SceneObject&) {}
void HomeMapController::SystemObjectSelected(engine::SceneObject&) {}
