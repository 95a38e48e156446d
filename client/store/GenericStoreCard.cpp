/*
 * Fills the texts, icons and price of a store row on behalf of derived cards, and reports a
 * shortage of an item. The optional parts, which are the price icon and the sub text, are switched
 * on or off by whether their string is empty, so a later call can bring them back.
 */
#include "client/store/GenericStoreCard.h"

#include "client/core/text/Localizer.h"
#include "client/fx/AudioClick.h"
#include "client/fx/FloatingTextManager.h"
#include "client/rules/data/GameData.h"

REGISTER_CLASS(GenericStoreCard, engine::Component);

void GenericStoreCard::Initialize(std::string_view title, std::string_view description, const std::string& iconPath) {
  LabelTitle->SetText(title);
  LabelDesc->SetText(description);
  Icon->SetBaseTexturePath(iconPath);
}

void GenericStoreCard::SetPurchaseText(std::string_view text, const std::string& iconType) {
  LabelPurchase->SetText(text);
  PurchaseIcon->Owner().SetActive(!iconType.empty());
  PurchaseIcon->SetItemId(iconType);
}

void GenericStoreCard::SetSubText(std::string_view subText) {
  LabelSub->Owner().SetActive(!subText.empty());
  LabelSub->SetText(subText);
}

void GenericStoreCard::NotEnoughItems(std::string_view itemId) {
  AudioError::Play();
  // World items are looked up first, then the general goods. If the result is a DisplayableGacha,
  // the message shows the raw id instead of a flavor name.
  const DisplayableGood* good = WorldRulesFacade::Instance().GetItemConfig(itemId);
  if (!good) good = RulesFacade::Instance().GetDisplayableGoodById(itemId, {});
  const bool isUnknown = dynamic_cast<const DisplayableGacha*>(good) != nullptr;
  const std::string name = isUnknown ? std::string(itemId) : good->FlavorName();
  FloatingTextManager::SpawnTextUI(Hux::Localizer::Substitute("ID_NOT_ENOUGH_ITEM", "item", name));
}
