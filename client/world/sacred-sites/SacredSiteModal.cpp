/*
 * Fills the windows that explain sacred sites. The modal shows either a grid of rewards or, if
 * there are none, the score, and never both; the popup only sets up its header and faction emblem
 * around the base setup.
 */
#include "client/world/sacred-sites/SacredSiteModal.h"

#include "client/ui/items/CostItemFactory.h"
#include "client/ui/kit/OverlayUtils.h"

REGISTER_CLASS(SacredSiteModal, NoxModal);
REGISTER_CLASS(SacredSiteRulesPopup, NoxPopup);

void SacredSiteModal::SetupWindow() {
  NoxModal::SetupWindow();
  const auto info = InitData<InitInfo>();
  Title->SetText(info.title);
  Subtitle->SetText(info.subtitle);
  Text->SetText(info.text);
  const bool hasRewards = !info.rewards.empty();
  Grid->SetActive(hasRewards);
  Score->SetActive(!hasRewards);
  if (!hasRewards) return OverlayUtils::SetSacredSiteScore(*Score, info.score, "");
  for (const RedeemerObject& reward : info.rewards) {
    CostButton* button = CostItemFactory::AddCostItem(*Grid, CostButton::InitData(reward, CostButton::LabelStyle::Buff),
                                                      /*useGoTo=*/true);
    // Adds the closing to the button's existing actions instead of replacing them, so a tap still
    // does what the factory set up.
    button->SetOnClickNotify(button->OnClickNotify() + Hux::Action<>(this, &SacredSiteModal::OnCostButtonPressed));
  }
}

void SacredSiteRulesPopup::SetupWindow() {
  SetHudState(HUDVisibilityFlags::Minimal, HUDCurrencyFlags::None, "ID_SS_RULES_TITLE");
  // The emblem is optional: a layout without this sprite works too.
  if (FactionSprite) FactionSprite->SetSpriteName(StyleGuide::GetFactionRallySprite());
  NoxPopup::SetupWindow();
}
