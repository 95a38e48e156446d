#pragma once

#include "client/ui/view/ViewComponent.h"

struct BaseData;

// In the HUD: how many builders work, and how many there are. A tap shows them.
class BuildQueueDisplay : public ReactiveViewLayer::View<> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;

 private:
  void OnBaseUpdated(const std::shared_ptr<BaseData>&) { MarkDirty(); }
  void OnClicked();
};
