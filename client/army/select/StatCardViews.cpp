/*
 * Builds an army's stat cards and the meter that compares its power with the enemy's.
 * `StatsGridView` puts the two together: the comparison on top when there is one, then a grid
 * padded with empty cards. Nothing is kept between calls; each one builds new elements from its
 * arguments and from `ArmySelectConfig`, which supplies the spacing and the meter's limits.
 */
#include "client/army/select/StatCardViews.h"

#include <algorithm>

#include "client/army/select/ArmySelectConfig.h"
#include "client/ui/kit/StyleGuide.h"
#include "client/ui/view/GridViewComponent.h"

using ReactiveViewLayer::ElementPtr;
using ReactiveViewLayer::ViewContext;

namespace ArmySelect {

ElementPtr StatCardView::Element(std::string id, const StatCard& card) {
  constexpr auto GOP = &ViewContext::GOP;
  auto cardProperties = GOP();
  // Cards without an action get no click handler. The action is copied because `card` may be a
  // temporary, as it is for the padding cards in `StatsGridView`.
  if (card.onClick) cardProperties.SetOnClick([onClick = card.onClick] { onClick(); });
  auto view = ViewContext::Prefab(std::move(id), "UI/SharedComponents/ArmySelect/StatCard", std::move(cardProperties));
  view->Add(ViewContext::Bind("Description", GOP().SetLabelText(card.description)));
  view->Add(ViewContext::Bind("Value",
                              GOP()
                                  .SetLabelText(card.value)
                                  .SetWidgetColor(card.isBuffed ? StyleGuide::textBuffed() : StyleGuide::textLight())));
  view->Add(ViewContext::Bind("UpArrow", GOP().SetIsRendering(card.isBuffed)));
  view->Add(ViewContext::Bind("Badge", GOP().SetIsRendering(card.isBadged)));
  return view;
}

// Returns the needle's position: 0.5 for equal armies, less if the player's is stronger.
static float MeterPosition(const ArmySelectConfig& config, float ratio) {
  // The left limit is a ratio and must be above 1. If it were 3, a ratio of 2 would give 0.25, and
  // 3 or more would give 0.
  if (ratio > 1) return 0.5f - 0.5f * engine::Clamp01((ratio - 1) / (config.PowerMeterLeftClampRatio - 1));
  // The right limit is a drop below 1, not a ratio. If it were 0.5, a ratio of 0.75 would give
  // 0.75, and 0.5 or less would give 1. A ratio of exactly 1 gives 0.5.
  return 0.5f + 0.5f * engine::Clamp01((1 - ratio) / config.PowerMeterRightClampRatio);
}

ElementPtr StatCardPowerCompareView::Element(std::string id, const PowerProperties& powers) {
  constexpr auto GOP = &ViewContext::GOP;
  const auto text = [](std::int32_t power) { return power ? std::to_string(power) : "ID_UI_POWER_NOT_APPLICABLE"; };
  auto view = ViewContext::Prefab(std::move(id), "UI/SharedComponents/ArmySelect/StatCardPowerCompare");
  view->Add(ViewContext::Bind("ValueLeft", GOP().SetLabelText(text(powers.myPower))));
  view->Add(ViewContext::Bind("ValueRight", GOP().SetLabelText(text(powers.enemyPower))));
  auto meter = view->Add(ViewContext::Bind("Meter"));
  // Fill and needle start hidden and are replaced only when there is a config and both powers are
  // positive. That check also keeps the division from meeting a zero.
  auto fill = GOP().SetIsRendering(false);
  auto needleProperties = GOP().SetIsRendering(false);
  const ArmySelectConfig* config = ArmySelectConfig::Instance();
  if (config && powers.myPower > 0 && powers.enemyPower > 0) {
    const float ratio = static_cast<float>(powers.myPower) / static_cast<float>(powers.enemyPower);
    const float position = MeterPosition(*config, ratio);
    engine::Color color = config->GetCombatInfo(ratio).bgColor;
    // Makes the fill opaque whatever alpha the config holds; `color` is a copy, so the config
    // keeps its own.
    color.a = 1;
    // The minimum applies to the fill alone, so a sliver stays visible at position 0 while the
    // needle still shows the true position.
    fill = GOP()
               .SetIsRendering(true)
               .SetSpriteFillAmount(std::max(position, config->PowerMeterMinFill))
               .SetWidgetColor(color);
    // Turns the position into an angle: 0 gives 180 degrees, 0.5 gives 90 and 1 gives 0.
    needleProperties = GOP().SetIsRendering(true).SetLocalRotation(engine::FromEuler({0, 0, 180 - 180 * position}));
  }
  meter->Add(ViewContext::Bind("IconFill", std::move(fill)));
  meter->Add(ViewContext::Bind("Needle", std::move(needleProperties)));
  return view;
}

ElementPtr StatsGridView::Element(std::string id, const std::optional<PowerProperties>& powers,
                                  const std::vector<StatCard>& cards) {
  auto group = ViewContext::Group(std::move(id));
  const ArmySelectConfig* config = ArmySelectConfig::Instance();
  // Without a config the group stays empty, and even the power comparison is left out.
  if (!config) return group;
  if (powers) group->Add(StatCardPowerCompareView::Element("ArmyPowerCompareCard", *powers));
  const int count = static_cast<int>(cards.size());
  ReactiveViewLayer::GridViewProperties props;
  // Moves the cards down by one row when the comparison takes the top.
  props.SetLocalPosition({0, powers ? -config->StatsGridVerticalSpacing : 0, 0});
  props.elementWidth = config->StatsGridHorizontalSpacing;
  props.elementHeight = config->StatsGridVerticalSpacing;
  // At least 1, because the row count below divides by it.
  props.maxPerLine = std::max(config->StatsGridCardsPerRow, 1);
  const int perRow = props.maxPerLine;
  auto grid = group->Add(ViewContext::Element<ReactiveViewLayer::GridViewComponent>("GridView", std::move(props)));
  // Rounds up: 5 cards at 3 per row need (5 + 2) / 3 = 2 rows. If the minimum were 3 rows, 9 cells
  // would be made, the last 4 of them empty.
  const int rows = std::max(config->StatsGridMinRows, (count + perRow - 1) / perRow);
  for (int i = 0; i < rows * perRow; ++i) {
    grid->Add(StatCardView::Element(std::to_string(i), i < count ? cards[i] : StatCard()));
  }
  return group;
}

}  // namespace ArmySelect
