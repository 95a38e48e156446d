#pragma once

#include <string>
#include <vector>

#include "client/core/runtime/Action.h"
#include "client/ui/view/ViewComponent.h"

struct AllianceBadgeIconListProps : ReactiveViewLayer::GameObjectProperties {
  struct IconPropeties {
    std::string texture;
    std::string overlay;  // a second texture on top; may be empty
    engine::Color color;  // of the first texture
  };
  std::vector<IconPropeties> icons;
  int selectedIndex = 0;
  Hux::Action<int> onSelectionChanged;
};

// Lets the player choose one part of an alliance badge, such as its icon or a color.
class AllianceBadgeIconList : public ReactiveViewLayer::View<AllianceBadgeIconListProps> {
 public:
  using IconPropeties = Properties::IconPropeties;

  ReactiveViewLayer::ElementPtr Render() override;

 private:
  void OnTapped(int index);
};
