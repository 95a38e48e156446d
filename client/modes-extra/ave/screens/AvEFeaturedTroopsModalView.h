#pragma once

#include <string>
#include <vector>

#include "client/army/select/UnitIconView.h"
#include "client/ui/view/ViewComponent.h"

struct AvEFeaturedTroopsModalProperties : ReactiveViewLayer::GameObjectProperties {
  std::string aveConfigId;
};

// The units that a difficulty favors.
class AvEFeaturedTroopsModalView : public ReactiveViewLayer::View<AvEFeaturedTroopsModalProperties> {
 public:
  static void Open(const std::string& aveConfigId);

  ReactiveViewLayer::ElementPtr Render() override;
};

// A scrolling grid of units. Empty cards fill the last row, and further rows up to `minRows`.
struct AvETroopGrid {
  int cardSize = 0, perRow = 1, minRows = 0;
  void AddTo(ReactiveViewLayer::ViewElement& container, std::vector<UnitIconProperties> units) const;
};
