/*
 * Shows the units that a difficulty favors, each with the local player's level. Open passes on
 * only the config id, and Render looks up the difficulty and turns its units into card properties.
 * AvETroopGrid then pads the list to full rows and adds the cards to a scrolling grid.
 */
#include "client/modes-extra/ave/screens/AvEFeaturedTroopsModalView.h"

#include <algorithm>

#include "client/army/units/LocalUnitUtils.h"
#include "client/modes-extra/ave/rules/AvEUtils.h"
#include "client/modes-extra/ave/screens/AvEUIConfig.h"
#include "client/ui/kit/ReactModalLite.h"
#include "client/ui/kit/SimpleScrollViewComponent.h"
#include "client/ui/view/GridViewComponent.h"

using ReactiveViewLayer::ElementPtr;

void AvEFeaturedTroopsModalView::Open(const std::string& aveConfigId) {
  Properties props;
  props.aveConfigId = aveConfigId;
  ReactModalLite::Open<AvEFeaturedTroopsModalView>(std::move(props), /*showBG=*/true);
}

ElementPtr AvEFeaturedTroopsModalView::Render() {
  const AvEUIConfig& config = AvEUIConfig::Instance();
  auto root = GetComponentRoot();
  auto modal = root->Add(Prefab("FeaturedTroopsModal", "UI/SharedComponents/AvE/AvEFeaturedTroopsModal"));
  std::vector<UnitIconProperties> units;
  // An unknown config id leaves the list empty, so the grid then holds only its blank cards.
  if (const auto* difficulty = AvEUtils::GetDifficultyConfig(props->aveConfigId)) {
    for (const std::string& id : AvEUtils::GetFeaturedUnitsForLocalPlayer(*difficulty)) {
      UnitIconProperties& unit = units.emplace_back();
      unit.unitId = id;
      unit.level = LocalUnitUtils::GetUnitLevel(id);
      // A unit at level 0 shows the lock in place of a level and counts as unavailable.
      unit.showLevel = unit.isAvailable = unit.level > 0;
      unit.showLockedIcon = unit.level < 1;
    }
  }
  AvETroopGrid{config.FeaturedTroopsCardSize, config.FeaturedTroopsPerRow, config.FeaturedTroopsMinRows}.AddTo(
      *modal->Add(Bind("GridContainer")), std::move(units));
  return root;
}

void AvETroopGrid::AddTo(ReactiveViewLayer::ViewElement& container, std::vector<UnitIconProperties> units) const {
  using ReactiveViewLayer::ViewContext;
  auto grid =
      container.Add(ViewContext::Element<SimpleScrollViewComponent>("ScrollViewComponent"))
          ->Add(ViewContext::Element<ReactiveViewLayer::GridViewComponent>(
              "GridViewComponent", {.maxPerLine = perRow, .elementWidth = cardSize, .elementHeight = cardSize}));
  // Keeps the division below from dividing by zero when perRow is 0.
  const int columns = std::max(perRow, 1);
  // Rounds up to whole rows: 7 units at 5 per row give (7 + 4) / 5 = 2 rows, so 10 cards of which
  // 3 are blank. With minRows 3 it would be 15 cards.
  const int rows = std::max(minRows, (static_cast<int>(units.size()) + columns - 1) / columns);
  units.resize(static_cast<std::size_t>(std::max(rows, 0) * columns));
  for (std::size_t i = 0; i < units.size(); ++i) {
    units[i].style = UnitIconView::Style::Large;
    // The index is the key, since blank cards have no unit id to tell them apart.
    grid->Add(UnitIconView::Element(std::to_string(i), units[i]));
  }
}
