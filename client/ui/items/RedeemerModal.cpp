/*
 * Passes a title, a description and a reward list through InitInfo to a new modal, which then adds
 * one cost item per reward to its grid. Rewards in the SDK's form are converted first, so both
 * Open overloads share one path.
 */
#include "client/ui/items/RedeemerModal.h"

#include "client/session/goods/ClientRedeemerUtils.h"
#include "client/ui/items/CostItemFactory.h"

REGISTER_CLASS(RedeemerModal, NoxModal);

Hux::WindowInfoPtr RedeemerModal::Open(const std::string& title, const std::string& description,
                                       const std::vector<RedeemerObject>& redeemers) {
  return Show<RedeemerModal>(InitInfo{title, description, redeemers});
}

Hux::WindowInfoPtr RedeemerModal::Open(const std::string& title, const std::string& description,
                                       const std::vector<Hux::Zentro::RedeemerItem>& redeemers) {
  return Open(title, description, ClientRedeemerUtils::ToRedeemerObjects(redeemers));
}

void RedeemerModal::SetupWindow() {
  NoxModal::SetupWindow();
  const auto info = Window::InitData<InitInfo>();
  title->SetText(info.title);
  description->SetText(info.description);
  for (const RedeemerObject& redeemer : info.redeemers) InitAsItem(redeemer);
}

void RedeemerModal::InitAsItem(const RedeemerObject& redeemer) {
  // A displayOverride text in the redeemer's context replaces the amount; without it, a quantity
  // of 5 is labelled x5.
  const std::string_view labelOverride = redeemer.context["displayOverride"].Text();
  CostButton::InitData data;
  data.customLabelOverride =
      labelOverride.empty() ? "x" + std::to_string(redeemer.quantity) : std::string(labelOverride);
  data.redeemerObject = redeemer;
  data.labelStyle = CostButton::LabelStyle::Custom;
  CostItemFactory::AddCostItem(redeemerGrid->Owner(), data, /*useGoTo=*/true);
}
