/*
 * Connects the legend's toggles with StrategyStore. On start each toggle takes its value from the
 * store, and from then on each change is written back. A toggle's index in options is its
 * StrategyLayer, so the order in the prefab must match the enum.
 */
#include "client/world/map/strategy/StrategyLegend.h"

#include <algorithm>

#include "client/ui/kit/ScreenRatioManager.h"
#include "client/ui/view/ViewContext.h"
#include "client/world/map/strategy/StrategyStore.h"

REGISTER_CLASS(StrategyLegend, engine::Component);

ReactiveViewLayer::ElementPtr StrategyLegend::Element() {
  constexpr float kRightOfChat = 236;
  constexpr float kAboveCoordinates = 208;  // the coordinates are above the chat
  const ScreenRatioManager& screen = ScreenRatioManager::Instance();
  const engine::Vector3 position{screen.LeftWithSafeZone() + kRightOfChat, screen.Bottom() + kAboveCoordinates, 0};
  return ReactiveViewLayer::ViewContext::Prefab("Legend", "UI/SharedComponents/StrategyLegend",
                                                ReactiveViewLayer::ViewContext::GOP().SetLocalPosition(position));
}

void StrategyLegend::OnStart() {
  const auto state = StrategyStore::Instance().GetState();
  // Stops at the end of the shorter list. An unset option is skipped but keeps its index, so later
  // ones still match their layers.
  for (std::size_t i = 0; i < options.size() && i < state->strategyLayers.size(); ++i) {
    if (!options[i]) continue;
    // Set before subscribing, so that the initial value does not come back through OnToggled as a
    // change by the player.
    options[i]->SetValue(state->strategyLayers[i]);
    options[i]->onChange += {this, &StrategyLegend::OnToggled};
  }
}

void StrategyLegend::OnToggled() {
  // The callback has no parameter, so the toggle is identified by comparing pointers. A match at
  // the third place gives layer 2.
  const toolkit::Toggle* changedToggle = toolkit::Toggle::Current();
  const auto found = std::ranges::find_if(options, [&](const auto& option) { return option.Get() == changedToggle; });
  if (found == options.end()) return;
  StrategyStore::Instance().ToggleLayer(static_cast<StrategyLayer>(found - options.begin()), changedToggle->Value());
}
