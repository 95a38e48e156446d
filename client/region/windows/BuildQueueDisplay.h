#pragma once

#include <memory>

#include "client/ui/view/ViewComponent.h"

struct BaseData;

// Shows in the HUD how many builders are busy, and how many there are. A tap opens the list of builders.
class BuildQueueDisplay : public ReactiveViewLayer::View<> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;

 private:
  void OnBaseUpdated(const std::shared_ptr<BaseData>&) { MarkDirty(); }
  void OnClicked();
};
