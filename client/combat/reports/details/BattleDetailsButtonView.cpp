/*
 * Builds the element tree of the HUD button from its properties. The badge and the base warning
 * are both bound in either state and switched on or off with SetActive().
 */
#include "client/combat/reports/details/BattleDetailsButtonView.h"

using BattleDetails::BaseCombatStatus;
using ReactiveViewLayer::ElementPtr;
using ReactiveViewLayer::ViewContext;

ElementPtr BattleDetailsButtonView::CreateElement(std::string id, Properties props) {
  const auto GOP = &ViewContext::GOP;
  // Count and status are copied here because props is moved into the button element below.
  const int count = props.badgeCount;
  const BaseCombatStatus status = props.baseCombatStatus;
  const bool isInDanger = status != BaseCombatStatus::None;
  auto button = ViewContext::Element<ReactiveViewLayer::PureViewComponent>(
      std::move(id), "UI/SharedComponents/HUD/BattleDetailsButton", std::move(props));
  button->Add(ViewContext::Bind("Badge", GOP().SetActive(count > 0)))
      ->Add(ViewContext::Bind("Label", GOP().SetLabelText(std::to_string(count))));
  auto warning = button->Add(ViewContext::Bind("BaseCombatIndicator", GOP().SetActive(isInDanger)));
  // The text is bound only for a visible warning; a status other than None and Combat gets the
  // incoming text.
  if (isInDanger) {
    warning->Add(ViewContext::Bind(
        "Label", GOP().SetLabelText(status == BaseCombatStatus::Combat ? "ID_BASE_COMBAT_INDICATOR_COMBAT"
                                                                       : "ID_BASE_COMBAT_INDICATOR_INCOMING")));
  }
  return button;
}
