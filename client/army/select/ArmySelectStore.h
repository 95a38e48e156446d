/*
 * Declares the selection state and the store that changes it in response to actions. The handlers
 * are private: other code reads the state and sends actions. Handlers for stepping, selecting and
 * refreshing share a few helpers, so that the two directions and the two kinds of choice follow
 * the same rules.
 */
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "client/army/select/ArmySelectActions.h"
#include "client/modes-extra/ave/data/AvEActions.h"
#include "client/ui/view/Store.h"
#include "client/world/data/WorldActions.h"

namespace ArmySelect {

// The selected ids are not tied to the lists: either may name an entry that its list does not
// contain, for example after an empty list was set.
struct ArmySelectState {
  std::string selectedCommanderId;  // empty: none
  std::string selectedDeckId;       // empty: none
  CommanderSelectMode commanderSelectMode = CommanderSelectMode::Portrait;
  std::vector<CommanderInfo> commanders;  // the best first
  std::vector<std::string> deckIds;
  // Starts as an empty target, not null, so that readers can dereference it.
  std::shared_ptr<const TargetInfo> targetInfo = std::make_shared<TargetInfo>();
  std::int64_t refreshCommandersTS = 0;  // time of the next recovery, in milliseconds; 0: nobody is recovering
};

// The chosen commander and deck for a target, shared by all screens that offer this choice.
class ArmySelectStore : public ReactiveViewLayer::Store<ArmySelectStore, ArmySelectState> {
 public:
  ArmySelectStore();

 private:
  using CommanderIds = std::vector<std::string>;

  void OnContinentContextChanged(const ContinentContextChanged& action);
  void OnSetTargetInfo(const SetTargetInfo& action);
  void OnSetCommanderList(const SetCommanderList& action);
  void OnSetDeckList(const SetDeckList& action);
  void OnSetCommander(const SetCommander& action) { Select(&ArmySelectState::selectedCommanderId, action.commanderId); }
  void OnSetDeck(const SetDeck& action) { Select(&ArmySelectState::selectedDeckId, action.deckId); }
  void OnNextCommander(const NextCommander&) { StepCommander(1); }
  void OnPrevCommander(const PrevCommander&) { StepCommander(-1); }
  void OnNextDeck(const NextDeck&) { StepDeck(1); }
  void OnPrevDeck(const PrevDeck&) { StepDeck(-1); }
  void OnSetCommanderSelectMode(const SetCommanderSelectMode& action);
  void OnUpdateCommanderList(const UpdateCommanderList&) { UpdateCommanderInfos(); }
  void OnTryToHealCommander(const TryToHealCommander& action);
  void OnCommanderHealthChanged(const AvE::CommanderHealthChanged&) { UpdateCommanderInfos(); }

  void OnUpdate();
  void UpdateCommanderInfos();
  // Replaces the whole list and the refresh time; ids without commander data are skipped.
  void SetCommanderInfos(const CommanderIds& ids);
  void StepCommander(int step);
  void StepDeck(int step);
  void Select(std::string ArmySelectState::*choice, const std::string& id);

  // Kept outside the state, as it only feeds the sorting of commanders. Null until the first
  // ContinentContextChanged.
  std::shared_ptr<ClientContinentContext> context;
  // Set once the listeners are added, and not reset afterwards.
  bool isListening = false;
};

}  // namespace ArmySelect
