#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "client/ui/items/ItemView.h"
#include "client/ui/view/ViewComponent.h"

struct StorageGroupViewProps : ReactiveViewLayer::GameObjectProperties {
  std::string Title;                                  // in the player's language
  std::int32_t ProtectedCount = -1, OwnedCount = -1;  // -1: not shown
  int maxPerLine = 0, elementWidth = 0, elementHeight = 0;
  engine::Vector3 gridOffset{0};
  std::vector<const DisplayableGood*> Items;
  ItemViewProperties::Selected OnItemPackSelected;
  bool displayProtected = true;
  bool perItemProtection = false;  // each cell shows how much of its good is protected from theft
};

// A titled group of the player's goods. Goods that the player does not own are left out.
class StorageGroupView : public ReactiveViewLayer::View<StorageGroupViewProps> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;

 private:
  ReactiveViewLayer::ElementPtr Cell(const DisplayableGood& good, std::int32_t owned) const;
};
