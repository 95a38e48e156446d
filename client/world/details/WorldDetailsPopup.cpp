/*
 * Opens the details window for a target on the map, or, for an alliance home, the alliance's popup
 * or a floating text. The overloads of Open lead to the one that takes properties, which packs the
 * controller view and the HUD settings into an InitInfo for ReactPopup.
 */
#include "client/world/details/WorldDetailsPopup.h"

#include "client/fx/FloatingTextManager.h"
#include "client/social/PromptUtils.h"
#include "client/ui/kit/ReactHost.h"
#include "client/world/data/WorldManager.h"
#include "engine/core/Enum.h"

REGISTER_CLASS(WorldDetailsPopup, ReactPopup);

// Shows the alliance that owns the home, because alliance homes have no details window.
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

std::string WorldDetailsPopup::MakeSourceNameFromProps(const WorldDetailsProperties& props) {
  // Mode and id both enter the name, so the same id in two modes gives two names. Battle with id 7
  // becomes WorldDetailsPopup_Battle_7.
  return fmt::format("WorldDetailsPopup_{}_{}", engine::EnumName(props.mode), props.id);
}

void WorldDetailsPopup::Open(Mode mode, const std::string& id) {
  WorldDetailsProperties props;
  props.mode = mode;
  props.id = id;
  Open(props);
}

void WorldDetailsPopup::Open(const WorldDetailsProperties& props) {
  // Returns before an InitInfo is made, so no details window opens here.
  if (props.mode == Mode::AllianceHome) return ShowAllianceOfHome(props.id);
  const auto info = std::make_shared<InitInfo>();
  info->sourceName = MakeSourceNameFromProps(props);
  info->view = ReactHost::Element<DetailsControllerView>("ControllerView", {}, WorldDetailsProperties(props));
  info->hudVisFlags = HUDVisibilityFlags::Minimal;
  info->hudCurrencyFlags = HUDCurrencyFlags::Minimal;
  ReactPopup::Open("WorldDetailsPopup", info);
}
