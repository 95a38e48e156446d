/*
 * Shows a row of currency cards in the upper right corner. Render picks the cards by the flags in
 * the menu state and takes the position from OverlayPosition, which depends on the same state.
 * After mounting, changes of the inventory or resources and the outcome of a combat mark the view
 * as dirty; the handlers ignore the details, since the whole row is built again.
 */
#include "client/ui/hud/PlayerCurrencyOverlay.h"

#include "client/combat/session/CombatManager.h"
#include "client/fx/CurrencyHUDResourceView.h"
#include "client/sdk/goods/ResourcesManager.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/FeatureKillManager.h"
#include "client/session/NoxInventoryListener.h"
#include "client/ui/hud/CurrencyHUDShieldView.h"
#include "client/ui/kit/ScreenRatioManager.h"
#include "client/ui/view/GridViewComponent.h"
#include "engine/core/Enum.h"

using WYL::NoxInventoryListener;

ReactiveViewLayer::ElementPtr PlayerCurrencyOverlay::Render() {
  using ReactiveViewLayer::GridViewComponent;
  constexpr int kCardWidth = 64;
  auto root = GetComponentRoot();
  auto overlay = root->Add(Prefab("PlayerCurrencyOverlay", "UI/SharedComponents/HUD/PlayerCurrencyOverlay",
                                  GOP().SetActive(props->isRendering).SetLocalPosition(OverlayPosition())));
  auto grid =
      overlay->Add(Bind("GridContainer"))
          ->Add(Element<GridViewComponent>("Grid", {.elementWidth = kCardWidth, .pivot = toolkit::Pivot::TopRight}));
  // Goes from Shield down to 0, so the cards are added in the reverse order of the enum. A
  // currency with a value above Shield would never appear here.
  for (int i = static_cast<int>(HUDCurrencyType::Shield); i >= 0; --i) {
    const auto type = static_cast<HUDCurrencyType>(i);
    if (!props->menuState->IsFlagSet(FlagOf(type))) continue;
    std::string id(engine::EnumName(type));
    if (type != HUDCurrencyType::Shield) {
      grid->Add(Element<CurrencyHUDResourceView>(std::move(id), {.currencyType = type}));
    } else if (FeatureKillManager::IsFeatureActive(FeatureKillManager::SHIELD_AS_CURRENCY)) {
      grid->Add(Element<CurrencyHUDShieldView>(std::move(id)));
    }
  }
  return root;
}

// Returns the position left of the corner button, which closes a window or opens the settings. On wide screens, the
// distance from the middle is the same as on others; without a window's header, it grows by the margin for cutouts.
engine::Vector3 PlayerCurrencyOverlay::OverlayPosition() const {
  constexpr float kButtonWidth = 86;
  const ScreenRatioManager& screen = ScreenRatioManager::Instance();
  const bool hasHeader = props->menuState->IsFlagSet(HUDVisibilityFlags::WindowHeader);
  const float outwardShift = hasHeader ? 0 : screen.LeftMarginPixels();
  // With a right edge of 600, a margin of 20 and a cutout margin of 30, x is 494 below a window's
  // header and 524 without one.
  return {screen.Right() - screen.HorizontalMargin() - kButtonWidth + outwardShift, screen.Top(), 0};
}

void PlayerCurrencyOverlay::ComponentDidMount() {
  // This event is static, while the two below belong to managers and are therefore registered with
  // the manager's type.
  Listen(NoxInventoryListener::OnInventoryChange, &PlayerCurrencyOverlay::OnInventoryChange);
  using Hux::Zentro::ResourcesManager;
  Listen<ResourcesManager>(&ResourcesManager::OnResourceChange, &PlayerCurrencyOverlay::OnResourceChange);
  Listen<CombatManager>(&CombatManager::OnCombatOutcome, &PlayerCurrencyOverlay::OnCombatOutcome);
}
