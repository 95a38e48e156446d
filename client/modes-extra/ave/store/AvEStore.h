#pragma once

#include <cstdint>
#include <memory>

#include "client/modes-extra/ave/data/AvEActions.h"
#include "client/rules/ave/AvEData.h"
#include "client/ui/view/Store.h"

enum class AvEViewState { Invalid, Default, CommanderSelect, TeamSelect, Locked, TeamComplete, OtherSquad, Ended };

struct AvEState {
  std::shared_ptr<AvE::InstanceData> InstanceData;  // the map that the player looks at; null: none
  HexPos ActiveCombatPos = HexPos::Invalid;         // of the battle that he fights there
  bool IsPreviewingInstance = false;                // he has not joined yet

  AvEViewState ViewState() const;
  std::int32_t ReplayTS() const { return -1; }  // the moment that a replay shows
};

// Knows what the player sees of a run.
class AvEStore : public ReactiveViewLayer::Store<AvEStore, AvEState> {
 public:
  using ViewState = AvEViewState;

  AvEStore();

 private:
  void OnSetInstanceData(const AvE::SetInstanceData& action);
};
