#pragma once

#include <memory>

#include "client/rules/ave/AvEData.h"
#include "client/ui/view/ViewComponent.h"

struct AvEBriefingRoomActivePanelProperties : ReactiveViewLayer::GameObjectProperties {
  std::shared_ptr<const AvE::AvEData> aveData;
};

// Shows the state of the current run, with a button to enter it.
class AvEBriefingRoomActivePanelView : public ReactiveViewLayer::View<AvEBriefingRoomActivePanelProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;

 private:
  void OnRewardsClicked();
  void OnFeaturedTroopsClicked();
  void OnEnterClicked();
};
