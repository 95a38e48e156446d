#pragma once

#include <string>
#include <vector>

#include "client/core/runtime/Action.h"
#include "client/ui/view/ViewComponent.h"

struct AllianceBadgeIconListProps : ReactiveViewLayer::GameObjectProperties {
  struct IconPropeties {
    std::string texture;
    std::string overlay;  // a second texture on it, or none
    engine::Color color;  // of the first
  };
  std::vector<IconPropeties> icons;
  int selectedIndex = 0;
  Hux::Action<int> onSelectionChanged;
};

// What one part of a badge can be like, for the player to choose.
class AllianceBadgeIconList : public ReactiveViewLayer::View<AllianceBadgeIconListProps> {
 public:
  using IconPropeties = Properties::IconPropeties;

  ReactiveViewLayer::ElementPtr Render() override;

 private:
  void OnTapped(int index);
};
