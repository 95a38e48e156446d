#pragma once

#include <optional>

#include "client/army/select/ArmySelectStore.h"
#include "client/social/chat/FriendlyBattlesManager.h"
#include "client/ui/view/ViewComponent.h"

struct FriendlyBattlesProperties : ReactiveViewLayer::GameObjectProperties {
  std::optional<FBData> fbData;  // the offer to accept; if empty, the player makes a new one
};

// The popup in which the player chooses a commander and a deck for a friendly battle.
class FriendlyBattlesControllerView : public ReactiveViewLayer::View<FriendlyBattlesProperties> {
 public:
  static void Open(std::optional<FBData> fbData = {});

  ReactiveViewLayer::ElementPtr Render() override;

 private:
  void OnSave();
  static void Finish(const char* text);

  ReactiveViewLayer::FromStore<ArmySelect::ArmySelectStore> armySelect{this};
};
