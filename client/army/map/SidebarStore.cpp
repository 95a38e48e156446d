/*
 * Fills the sidebar's slots from the entities of the current continent: armies first, then free
 * slots, then those that can be rented or unlocked. Each tick and each change of entities rebuilds
 * a buffer, which is published only if it differs from the current state. After publishing, the
 * store announces the commanders who have stopped harvesting. World and region actions start and
 * stop the listening, while the continent arrives by an action of its own; without one, updates do
 * nothing.
 */
#include "client/army/map/SidebarStore.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>
#include <vector>

#include "client/army/map/ArmyActions.h"
#include "client/region/data/RegionViewUtils.h"
#include "client/region/RegionActions.h"
#include "client/rules/world/EntityUtils.h"
#include "client/rules/world/RallyUtils.h"
#include "client/session/NoxTimeManager.h"
#include "client/ui/kit/PlayerFaction.h"
#include "client/world/data/ClientContinentContext.h"
#include "client/world/data/EntityStore.h"

using WorldShared::EntityData;
using WorldShared::RallyUtils;

// Leaves the index alone: it is set once, by the constructor of the state, and StatusWithoutArmy
// depends on it.
void SidebarData::ClearData() {
  status = CmdrDisplayStatus::None;
  commanderId.clear();
  armyEntity = nullptr;
  showCombatWarning = false;
}

bool SidebarData::IsEqual(const SidebarData& other) const {
  return index == other.index && status == other.status && showCombatWarning == other.showCombatWarning &&
         armyEntity == other.armyEntity;
}

SidebarState::SidebarState() {
  for (std::int32_t index = 0; index < kMaxSlots; ++index) sidebarElements[index].index = index;
}

SidebarStore::SidebarStore() {
  RegisterHandler(&SidebarStore::HandleContinentContextChanged);
  RegisterHandler(&SidebarStore::Begin<WorldReady>);
  RegisterHandler(&SidebarStore::Begin<RegionManagerInit>);
  RegisterHandler(&SidebarStore::End<WorldShutdown>);
  RegisterHandler(&SidebarStore::End<RegionShutdown>);
  Init();
}

void SidebarStore::Init() {
  HandleModeShutDown();  // avoids listening twice
  NoxTimeManager::Instance().OnHuxTick += {this, &SidebarStore::Update};
  EntityStore::Instance().onChanged += {this, &SidebarStore::Update};
}

void SidebarStore::HandleModeShutDown() {
  NoxTimeManager::Instance().OnHuxTick -= {this, &SidebarStore::Update};
  EntityStore::Instance().onChanged -= {this, &SidebarStore::Update};
}

// Index 3 gives 1 and index 4 gives 2. Lower indexes are raised to 1.
std::string SidebarStore::GetUnlockId(std::int32_t index) {
  return fmt::format("slot{}{}", std::max(1, index - 2), BySide("", "_Kovant"));
}

// ---- Updates

// Whether the entity takes a slot, as an army away from home or as a rally that is still gathering at home.
bool SidebarStore::TakesSlot(const EntityData& entity) const {
  return entity.type == WorldShared::EntityType::Army &&
         (RallyUtils::HasGroup(entity) || !ClientCommanderUtils::IsEntityAtHome(*context, entity));
}

CmdrDisplayStatus SidebarStore::GetDisplayStatus(EntityData& army) const {
  if (DebugCombatEntityIds.contains(army.eid)) return CmdrDisplayStatus::Combat;
  return ClientCommanderUtils::GetDisplayStatus(*context, army.configId, &army);
}

bool SidebarStore::ShouldShowCombatWarning(EntityData& entity) const {
  return DebugWarningEntityIds.contains(entity.eid) || WorldShared::EntityUtils::IsEntityUnderAttack(*context, entity);
}

// The commander and the status come from the army itself, but the entity and the warning from its
// rally if it has one. The rally is looked up again by id to get the shared pointer that the slot
// keeps.
void SidebarStore::ShowArmy(SidebarData& element, const Entity& army) const {
  element.commanderId = army->configId;
  element.status = GetDisplayStatus(*army);
  const EntityData* rally = RallyUtils::GetRallyEntity(*context, *army);
  element.armyEntity = rally ? context->continent().TryGetEntity(rally->eid) : army;
  element.showCombatWarning = ShouldShowCombatWarning(*element.armyEntity);
}

// Armies fill the slots from the top, so the index alone tells what a remaining slot is. With 1
// unlocked and 0 rented, slot 0 is idle, 1 and 2 are for rent, and 3 and 4 depend on their
// unlocks. With 2 and 1, slots up to 2 are idle, 3 is for rent, and just slot 4 depends on its
// unlock.
static CmdrDisplayStatus StatusWithoutArmy(std::int32_t index, std::int32_t unlocked, std::int32_t rented) {
  if (index < unlocked + rented) return CmdrDisplayStatus::Idle;
  if (index < unlocked + SidebarState::kMaxRentalSlots) return CmdrDisplayStatus::Rental;
  const bool isUnlockable = RegionViewUtils::IsSlotUnlockable(SidebarStore::GetUnlockId(index));
  return isUnlockable ? CmdrDisplayStatus::Unlockable : CmdrDisplayStatus::Locked;
}

// Returns the commanders who have stopped harvesting. A change of slot does not count.
static std::vector<std::string> CommandersDoneHarvesting(const SidebarState& before, const SidebarState& now) {
  const auto isHarvesting = [](const SidebarData& element) { return element.status == CmdrDisplayStatus::Harvesting; };
  std::vector<std::string> stopped;
  for (const SidebarData& element : before.sidebarElements) {
    // Slots are matched by commander because an army moves up when one above it leaves.
    const bool isStillHarvesting = std::ranges::any_of(now.sidebarElements, [&](const SidebarData& other) {
      return isHarvesting(other) && other.commanderId == element.commanderId;
    });
    if (isHarvesting(element) && !isStillHarvesting) stopped.push_back(element.commanderId);
  }
  return stopped;
}

void SidebarStore::Update() {
  if (!context) return;
  // The flag is cleared before the early return below, so it covers just the first update on a new
  // continent.
  const bool wasContextNew = std::exchange(isContextNew, false);
  auto& elements = sidebarElementBuffer.sidebarElements;
  for (SidebarData& element : elements) element.ClearData();
  auto next = elements.begin();
  for (const Entity& entity : context->LocalEntities()) {
    // Once the slots are full, further armies are left out.
    if (next == elements.end() || !TakesSlot(*entity)) continue;
    ShowArmy(*next, entity);
    ++next;
  }
  const std::int32_t unlocked = ClientCommanderUtils::GetNumUnlockedMarches();
  const std::int32_t rented = ClientCommanderUtils::GetNumRentedSlots();
  for (; next != elements.end(); ++next) next->status = StatusWithoutArmy(next->index, unlocked, rented);

  // The old state is needed after the comparison too, to find out who was harvesting.
  const auto oldState = GetState();
  if (std::ranges::equal(elements, oldState->sidebarElements, &SidebarData::IsEqual)) return;
  // After a change of continent, the armies that are missing have not stopped harvesting.
  const auto stopped =
      wasContextNew ? std::vector<std::string>() : CommandersDoneHarvesting(*oldState, sidebarElementBuffer);
  // The state is set before the actions go out, so handlers that read the store find the new
  // slots.
  SetState(sidebarElementBuffer);
  for (const std::string& commanderId : stopped) ReactiveViewLayer::Dispatcher::Dispatch(OnHarvestStopped{commanderId});
}
