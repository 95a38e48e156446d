/*
 * Fills small price and balance widgets. The two buttons show what their caller passes in, while
 * ResourceLabel follows the player's balance by itself, through listeners that it starts in
 * OnStart and stops in OnDestroy.
 */
#include "client/ui/items/CurrencyWidgets.h"

#include "client/core/runtime/Debug.h"
#include "client/core/text/Localizer.h"
#include "client/sdk/goods/ResourcesManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NoxInventoryListener.h"

REGISTER_CLASS(CurrencyButton, engine::Component);
REGISTER_CLASS(GemCostButton, engine::Component);
REGISTER_CLASS(ResourceLabel, engine::Component);

void CurrencyButton::Initialize(std::string_view text, std::int32_t cost, const std::string& costTexturePath,
                                const Hux::Action<>& callback) {
  TextLabel->SetText(text);
  CostLabel->Owner().SetActive(cost > 0);
  CostIcon->Owner().SetActive(cost > 0);
  if (cost > 0) {
    CostLabel->SetText(std::to_string(cost));
    CostIcon->SetBaseTexturePath(costTexturePath);
  }
  // Runs after the price is shown or hidden, so that the layout fits the parts that are left.
  Aligner->Reposition();
  onClickCallback = callback;
}

void CurrencyButton::OnClick() {
  Hux::Debug::Log("OnClick");
  if (onClickCallback) onClickCallback();
}

void GemCostButton::SetGemCost(std::int32_t cost) {
  gemCost_ = cost;
  CostLabel->SetText(std::to_string(cost));
  // The balance is compared only here; after it changes, the color is right again once SetGemCost
  // is called.
  CostLabel->SetColor(LocalPlayerUtils::CanAffordHardCurrency(cost) ? engine::Color(1) : engine::Color(1, 0, 0, 1));
}

void ResourceLabel::OnStart() {
  // Fetched before listening starts, because UpdateLabel writes to it.
  label_ = Owner().Get<toolkit::Label>();
  using Hux::Zentro::ResourcesManager;
  Listen<ResourcesManager>(&ResourcesManager::OnResourceChange, &ResourceLabel::OnResourceChange);
  Listen(WYL::NoxInventoryListener::OnInventoryChange, &ResourceLabel::OnInventoryChange);  // coins are inventory items
  // The listeners report changes only, so the first balance is written here.
  UpdateLabel();
}

void ResourceLabel::UpdateLabel() {
  switch (CurrencyType) {
    case eCurrencyType::HC: return label_->SetText(Hux::Localizer::FormatLong(LocalPlayerUtils::hc()));
    case eCurrencyType::SC: return label_->SetText(Hux::Localizer::FormatLong(LocalPlayerUtils::sc()));
  }
  // Reached only by a value outside the enum.
  label_->SetText("");
}
