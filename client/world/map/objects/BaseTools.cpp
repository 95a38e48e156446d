// Developer menu items for states of bases that normally appear on the map only around an attack.

#include "client/world/data/SectorStore.h"
#include "client/world/map/objects/BaseViewComponent.h"
#include "engine/gui/DevMenu.h"

using Bases = BaseViewComponent;

static void Toggle(bool& option) {
  option = !option;
  SectorStore::Instance().ForceDirty();
}

static const engine::DevMenu shields("Bases/Shields", [] { Toggle(Bases::DebugShowShields); });
static const engine::DevMenu garrisons("Bases/Reinforcements", [] { Toggle(Bases::DebugShowMaxReinforcements); });
static const engine::DevMenu health("Bases/Next state of health", [] {
  using enum Bases::BaseHealthState;
  auto& healthState = Bases::DebugHealthState;
  if (!healthState) {
    healthState = Damaged;
  } else if (healthState == Damaged) {
    healthState = Zeroed;
  } else {
    healthState.reset();
  }
  SectorStore::Instance().ForceDirty();
});
