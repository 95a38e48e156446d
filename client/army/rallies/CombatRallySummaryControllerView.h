#pragma once

#include "client/army/rallies/RallySummaryStore.h"
#include "client/ui/view/ViewComponent.h"

// Both sides of the rally that the player fights in, how many of each still stand, and the way into its next battle.
class CombatRallySummaryControllerView : public ReactiveViewLayer::View<> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;

 private:
  ReactiveViewLayer::ElementPtr Header();
  ReactiveViewLayer::ElementPtr Layout();
  void AddSide(ReactiveViewLayer::ViewElement& header, const char* side, const RallySummaryState::Side& entity);
  void OnPlayNow();
  void OnTapToContinueClicked();

  ReactiveViewLayer::FromStore<RallySummaryStore> rally{this};
};
