#pragma once

#include "client/army/rallies/RallySummaryStore.h"
#include "client/ui/view/ViewComponent.h"

struct RallySummaryModeTabProperties : ReactiveViewLayer::GameObjectProperties {
  RallySummaryMode mode{};
  bool isSelected = false;
};

// A tab that switches the summary of a rally to its mode.
class RallySummaryModeTabView : public ReactiveViewLayer::View<RallySummaryModeTabProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;

 private:
  void OnClicked();
};
