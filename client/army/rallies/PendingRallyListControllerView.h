#pragma once

#include <memory>

#include "client/army/rallies/RallyStore.h"
#include "client/ui/view/ViewComponent.h"

// The popup with the rallies of the player's alliance: one tab with rallies to join, one with rallies to watch.
class PendingRallyListControllerView : public ReactiveViewLayer::View<> {
 public:
  static constexpr int kEntryHeight = 190;
  static constexpr const char* kStatusPrefab = "UI/SharedComponents/PendingRallies/PendingRallyListStatusWidget";

  static void Open();
  static void Sort(const ClientContinentContext& context, RallyState::Rallies& rallies);  // most urgent first

  ReactiveViewLayer::ElementPtr Render() override;

 private:
  void AddTabs(ReactiveViewLayer::ViewElement& root);
  void OnTabClicked(int tabIndex);

  int modeIndex = 0;  // 0: to join, 1: to watch
  ReactiveViewLayer::Context<std::shared_ptr<ClientContinentContext>> continentContext{this, "continentContext"};
  ReactiveViewLayer::FromStore<RallyStore> store{this};
};
