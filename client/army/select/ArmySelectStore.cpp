/*
 * Holds the choice of commander and deck and keeps the list of commanders current. A change copies
 * the present state, edits the copy and passes it to SetState. The commander infos are derived
 * from the target, the map context and CommanderManager, so a change of target, commanders or
 * health, or a recovery that has come due, leads back to SetCommanderInfos, which rebuilds them
 * from ids. The selection itself is stored as plain ids, apart from these infos.
 */
#include "client/army/select/ArmySelectStore.h"

#include <algorithm>
#include <ranges>
#include <utility>

#include "client/army/CommanderManager.h"
#include "client/army/recovery/CommanderRecoveryPopup.h"
#include "client/army/select/ArmySelectUtils.h"
#include "client/core/runtime/Time.h"
#include "client/progression/tutorial/rules/NUEStatus.h"
#include "client/rules/world/ObjectData.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/NoxTimeManager.h"
#include "engine/core/Enum.h"
#include "engine/core/Find.h"

namespace ArmySelect {

ArmySelectStore::ArmySelectStore() {
  RegisterHandler(&ArmySelectStore::OnContinentContextChanged);
  RegisterHandler(&ArmySelectStore::OnSetTargetInfo);
  RegisterHandler(&ArmySelectStore::OnSetCommanderList);
  RegisterHandler(&ArmySelectStore::OnSetDeckList);
  RegisterHandler(&ArmySelectStore::OnSetCommander);
  RegisterHandler(&ArmySelectStore::OnSetDeck);
  RegisterHandler(&ArmySelectStore::OnNextCommander);
  RegisterHandler(&ArmySelectStore::OnPrevCommander);
  RegisterHandler(&ArmySelectStore::OnNextDeck);
  RegisterHandler(&ArmySelectStore::OnPrevDeck);
  RegisterHandler(&ArmySelectStore::OnSetCommanderSelectMode);
  RegisterHandler(&ArmySelectStore::OnUpdateCommanderList);
  RegisterHandler(&ArmySelectStore::OnTryToHealCommander);
  RegisterHandler(&ArmySelectStore::OnCommanderHealthChanged);
}

// Stores exist before the hub does, so this is the first chance to add listeners.
void ArmySelectStore::OnContinentContextChanged(const ContinentContextChanged& action) {
  // Stored before the early return, so that later context changes still replace the pointer once
  // the listeners are in place.
  context = action.context;
  auto* commanderManager = Hux::Zentro::Hub::Find<CommanderManager>();
  // The flag prevents a second subscription, which would run each refresh twice. If the manager is
  // not there yet, the flag stays false and the next context change tries again.
  if (isListening || !commanderManager) return;
  isListening = true;
  commanderManager->OnCommandersChange += [this](const CommanderManager::CommanderList&) { UpdateCommanderInfos(); };
  NoxTimeManager::Instance().OnUpdate += {this, &ArmySelectStore::OnUpdate};
}

void ArmySelectStore::OnSetTargetInfo(const SetTargetInfo& action) {
  State next = *GetState();
  // Null becomes an empty target because SetCommanderInfos and other readers dereference it
  // without a check.
  next.targetInfo = action.targetInfo ? action.targetInfo : std::make_shared<TargetInfo>();
  SetState(std::move(next));
  // Has to follow SetState: the rebuild reads the target from the state, and the order of
  // commanders depends on it.
  UpdateCommanderInfos();
}

void ArmySelectStore::OnSetCommanderList(const SetCommanderList& action) {
  SetCommanderInfos(action.commanders);
  // Read after the rebuild, so that front() below is the best commander of the new list.
  const auto state = GetState();
  const bool staysSelected = engine::Contains(action.commanders, state->selectedCommanderId);
  // A selection that is still offered survives. With "b" selected and a new list of "a" and "c"
  // that sorts "c" first, "c" becomes selected. If no commander could be loaded, the old id stays.
  if (state->commanders.empty() || staysSelected) return;
  Select(&State::selectedCommanderId, state->commanders.front().commanderId);
}

void ArmySelectStore::OnSetDeckList(const SetDeckList& action) {
  State next = *GetState();
  next.deckIds = action.decks;
  // The first deck is chosen even if the previous one is in the new list. An empty list leaves the
  // old id in place.
  if (!next.deckIds.empty()) next.selectedDeckId = next.deckIds.front();
  SetState(std::move(next));
}

void ArmySelectStore::OnSetCommanderSelectMode(const SetCommanderSelectMode& action) {
  State next = *GetState();
  next.commanderSelectMode = action.mode;
  SetState(std::move(next));
}

void ArmySelectStore::OnTryToHealCommander(const TryToHealCommander& action) {
  if (action.targetType == TargetType::Invalid) return;
  for (const TargetType offMapType : {TargetType::Vivu, TargetType::Campaign, TargetType::AvE}) {
    if (action.targetType == offMapType) return;  // these battles cost no health on the map
  }
  CommanderRecoveryPopup::Open(action.commanderId);
}

void ArmySelectStore::OnUpdate() {
  const std::int64_t refreshAt = GetState()->refreshCommandersTS;
  // The comparison is strict: with a time of 5000 nothing happens at 5000, and the rebuild runs at
  // 5001. It also stores the manager's next recovery time, which replaces the one that has passed.
  if (refreshAt > 0 && refreshAt < Hux::Time::NowMS()) UpdateCommanderInfos();
}

void ArmySelectStore::UpdateCommanderInfos() {
  const auto state = GetState();
  if (state->commanders.empty()) return;
  CommanderIds ids;
  // The ids come from the current infos, so an id that was skipped for lack of data returns only
  // through OnSetCommanderList.
  for (const CommanderInfo& commander : state->commanders) ids.push_back(commander.commanderId);
  SetCommanderInfos(ids);
}

void ArmySelectStore::SetCommanderInfos(const CommanderIds& ids) {
  State next = *GetState();
  // Cleared up front, so that without a manager the state ends with an empty list and no pending
  // refresh.
  next.commanders.clear();
  next.refreshCommandersTS = 0;
  if (const CommanderManager* commanderManager = Hux::Zentro::Hub::Find<CommanderManager>()) {
    ArmySelectUtils::Commanders commanders;
    for (const std::string& id : ids) {
      if (auto commander = commanderManager->GetFirstCommanderWithCommanderId(id))
        commanders.push_back(std::move(commander));
    }
    // The context is null until the first ContinentContextChanged, so a null pointer can be passed
    // here.
    next.commanders = ArmySelectUtils::SortAndRecommendCommanders(context.get(), commanders, *next.targetInfo);
    next.refreshCommandersTS = commanderManager->GetNextRecoveredCommanderTS();
  }
  SetState(std::move(next));
}

// Returns the element `step` positions further on, wrapping around; the first one if `current` is not in the list.
template <class List>
static const auto& ElementAtOffset(const List& list, const std::string& current, int step) {
  // The list must not be empty, as front() and the modulo both need an element; the callers check
  // this. The result refers into `list`, which has to outlive it.
  const auto found = std::ranges::find(list, current);
  if (found == list.end()) return list.front();
  // Adding the size keeps the sum from going negative for a step of -1. With three elements, index
  // 0 and step -1 give (0 - 1 + 3) % 3 = 2, and index 2 with step 1 gives 6 % 3 = 0.
  return list[(found - list.begin() + step + std::ssize(list)) % std::ssize(list)];
}

void ArmySelectStore::StepCommander(int step) {
  const auto state = GetState();
  if (state->commanders.empty()) return log.Error("ArmySelectStore: no commanders in list!");
  CommanderIds ids;
  for (const CommanderInfo& commander : state->commanders) ids.push_back(commander.commanderId);
  // Steps follow the sorted list, so the next commander is the next best one, and going back from
  // the best leads to the last.
  Select(&State::selectedCommanderId, ElementAtOffset(ids, state->selectedCommanderId, step));
}

void ArmySelectStore::StepDeck(int step) {
  const auto state = GetState();
  if (state->deckIds.empty()) return log.Error("ArmySelectStore: no decks in list!");
  Select(&State::selectedDeckId, ElementAtOffset(state->deckIds, state->selectedDeckId, step));
}

// The member pointer lets one method set either id. It does not check that the id is in a list;
// stepping from an unlisted id starts again at the first element. The id is copied before SetState
// runs, so it may refer into the current state.
void ArmySelectStore::Select(std::string ArmySelectState::*choice, const std::string& id) {
  State next = *GetState();
  next.*choice = id;
  SetState(std::move(next));
}

static const NUEStatus hasTarget("TargetInfoTypeMinLvl", [](NUEStatus::Requirement requirement) {
  const auto target = ArmySelectStore::Instance().GetState()->targetInfo;
  // The requirement's text must equal the enumerator name of the target's type, so renaming a
  // TargetType value changes what matches. With "Harvest" and 3, a harvest target whose object has
  // tier 3 passes and tier 2 fails. A target without an object fails too.
  return target && engine::EnumName(target->type) == requirement.Text() && target->obj &&
         target->obj->tier >= requirement.Number(2);
});

}  // namespace ArmySelect
