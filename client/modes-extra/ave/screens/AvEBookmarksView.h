#pragma once

#include <string>

#include "client/rules/data/HexPos.h"
#include "client/ui/view/ViewComponent.h"

struct AvEBookmarksProperties : ReactiveViewLayer::GameObjectProperties {
  HexPos pos;
  std::string instanceId;
};

// Marks a place of a map for the squad.
class AvEBookmarksView : public ReactiveViewLayer::View<AvEBookmarksProperties> {
 public:
  static void Open(Properties props);

  ReactiveViewLayer::ElementPtr Render() override;
};
