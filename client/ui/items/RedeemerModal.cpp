#include "client/ui/items/RedeemerModal.h"

#include "client/session/goods/ClientRedeemerUtils.h"
#include "client/ui/items/CostItemFactory.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/window/WindowManager.h"

REGISTER_CLASS(RedeemerModal, NoxModal);

Hux::WindowInfoPtr RedeemerModal::Open(const std::string& title, const std::string& description,
                                       const std::vector<RedeemerObject>& redeemers) {
  const auto info = std::make_shared<Hux::WindowInitInfo>();
  info->sourceName = "RedeemerModal.Open";
  info->data = InitInfo{title, description, redeemers};
  return Hux::WindowManager::Instance()->Open(QueltWindowLayer::Modal(), "RedeemerModal", info);
}

Hux::WindowInfoPtr RedeemerModal::Open(const std::string& title, const std::string& description,
                                       const std::vector<Hux::Zentro::RedeemerItem>& redeemers) {
  return Open(title, description, ClientRedeemerUtils::ToRedeemerObjects(redeemers));
}

void RedeemerModal::SetupWindow() {
  NoxModal::SetupWindow();
  const auto shown = Window::InitData<InitInfo>();
  title->SetText(shown.title);
  description->SetText(shown.description);
  for (const RedeemerObject& redeemer : shown.redeemers) InitAsItem(redeemer);
}

void RedeemerModal::InitAsItem(const RedeemerObject& redeemer) {
  const std::string_view own = redeemer.context["displayOverride"].Text();
  CostButton::InitData data;
  data.customLabelOverride = own.empty() ? "x" + std::to_string(redeemer.quantity) : std::string(own);
  data.redeemerObject = redeemer;
  data.labelStyle = CostButton::LabelStyle::Custom;
  CostItemFactory::AddCostItem(redeemerGrid->Owner(), data, true);
}
