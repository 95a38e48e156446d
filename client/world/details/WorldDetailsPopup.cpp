#include "client/world/details/WorldDetailsPopup.h"

#include "client/fx/FloatingTextManager.h"
#include "client/social/PromptUtils.h"
#include "client/ui/kit/ReactHost.h"
#include "client/ui/window/WindowManager.h"
#include "client/world/data/WorldManager.h"
#include "engine/core/Enum.h"

REGISTER_CLASS(WorldDetailsPopup, ReactPopup);

// For the home of an alliance, shows that alliance instead of a details window.
static void ShowAllianceOfHome(const std::string& eid) {
  const auto continent = WorldManager::PrimaryContinentContext();
  const auto home = continent ? continent->continent().TryGetEntity(eid) : nullptr;
  if (!home) return;
  if (home->aid) {
    PromptUtils::ShowAllianceInfoPopup(home->aid);
  } else {
    FloatingTextManager::SpawnTextUI("ID_ALLIANCE_HOME_FREE");
  }
}

void WorldDetailsPopup::Open(Mode mode, const std::string& id) {
  if (mode == Mode::AllianceHome) return ShowAllianceOfHome(id);
  WorldDetailsProperties props;
  props.mode = mode;
  props.id = id;
  const auto info = std::make_shared<InitInfo>();
  info->sourceName = fmt::format("WorldDetailsPopup_{}_{}", engine::EnumName(mode), id);
  info->view = ReactHost::Element<DetailsControllerView>("ControllerView", {}, std::move(props));
  info->hudVisFlags = HUDVisibilityFlags::Minimal;
  info->hudCurrencyFlags = HUDCurrencyFlags::Minimal;
  Hux::WindowManager::Instance()->Open(QueltWindowLayer::Popup(), "WorldDetailsPopup", info);
}
