/*
 * Lets the player pick an item and ask the alliance for it. Opening the window hides tabs that
 * have nothing to offer and fills the grid for the first tab; switching tabs rebuilds the grid. A
 * tap on a card opens the item's dialog, whose confirmation checks the storage cap and sends the
 * request. From that point on the code works with copies, since this window may already be gone.
 */
#include "client/social/chat/views/RequestItemPopup.h"

#include <array>

#include "client/core/text/Localizer.h"
#include "client/fx/FloatingTextManager.h"
#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/region/data/StorageUtils.h"
#include "client/rules/data/DonationUtils.h"
#include "client/rules/data/RulesFacade.h"
#include "client/sdk/social/AlliancesManager.h"
#include "client/session/FeatureBlockerManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/notifications/NotificationManager.h"
#include "client/session/RefusalText.h"
#include "client/social/AllianceUtils.h"
#include "client/ui/items/CostItemFactory.h"
#include "client/ui/items/ItemModal.h"
#include "client/ui/items/LocalItemUtils.h"
#include "client/ui/kit/UIHelper.h"
#include "client/ui/view/Dispatcher.h"
#include "client/world/finder/LocateUtils.h"

using Hux::Localizer;

REGISTER_CLASS(RequestItemPopup, NoxModal);

// The order must match the toggles in TabGrid, because a toggle's index selects the type here. A
// toggle beyond the last entry would make at() throw.
static constexpr std::array kTabTypes = {Item::ItemType::RawMaterial, Item::ItemType::Processed,
                                         Item::ItemType::Consumable, Item::ItemType::Shard};

// Items can be requested only once the player can also get them in other ways.
bool RequestItemPopup::CanRequest(const Item& item) {
  return DonationUtils::CanBeRequested(item, LocalPlayerUtils::Faction(), LocalPlayerUtils::GetCommonsLevel()) &&
         LocateUtils::IsItemUnlocked(item.id);
}

// While the tutorial explains requests, it may restrict them to a few items.
static std::vector<const Item*> OfferedItems(Item::ItemType type) {
  std::vector<const Item*> items;
  // An empty list also makes SetupWindow hide the tab, so a tab that the tutorial blocks
  // disappears.
  if (!NUEUtils::IsValidTabForNUE(type)) return items;
  for (const Item* item : RulesFacade::Instance().GetAllItemConfigs()) {
    if (item->type == type && NUEUtils::IsValidRequestItemForNUE(*item) && RequestItemPopup::CanRequest(*item)) {
      items.push_back(item);
    }
  }
  return items;
}

void RequestItemPopup::Open(const InitInfo& info) { Show<RequestItemPopup>(info, ""); }

void RequestItemPopup::SetupWindow() {
  NoxModal::SetupWindow();
  if (const auto* info = FindInitData<InitInfo>()) initInfo = *info;
  const auto tabs = TabGrid->Toggles();
  for (std::size_t i = 0; i < tabs.size(); ++i) {
    tabs[i]->Owner().SetActive(!OfferedItems(kTabTypes.at(i)).empty());
  }
  TabGrid->SetIndex(0);
  // Subscribing after SetIndex keeps the initial selection from calling ShowTab. The direct call
  // below fills the grid instead.
  TabGrid->onChange += {this, &RequestItemPopup::ShowTab};
  ShowTab();
}

void RequestItemPopup::ShowTab() {
  // The old cards must go first, or those of the previous tab would stay in the grid beside the
  // new ones.
  UIHelper::DestroyChildren(&Grid->Owner());
  for (const Item* item : OfferedItems(kTabTypes.at(TabGrid->Index()))) AddCard(*item);
  Grid->Reposition();
  ScrollView->ResetPosition();
}

void RequestItemPopup::AddCard(const Item& item) {
  CostButton::InitData data;
  data.item = &item;
  data.labelStyle = CostButton::LabelStyle::Custom;
  // The label shows how many the player owns, not a price.
  data.customLabelOverride = Localizer::FormatInteger(LocalItemUtils::GetItemCount(item.id));
  constexpr float kScale = 1.5f;
  CostButton* card =
      CostItemFactory::AddCostItem(Grid->Owner(), data, /*useGoTo=*/true, /*hideCTA=*/false, /*scaleFactor=*/kScale);
  // Undoes the card's enlargement for the label: 1.5 times 1/1.5 is 1, so the text keeps its
  // normal size.
  card->SetLabelScale(1 / kScale);
  card->SetLabelPosition({0, -42, 0});  // above the card's border
  card->Owner().SetName(item.id);
  // Holds a Ref and a copy of the ID, and tests the Ref, so a late click does nothing once the
  // window is destroyed.
  card->SetOnClickOverride([self = engine::Ref(this), id = item.id] {
    if (self) self->OnItemSelect(id);
  });
}

// The item's dialog closes all other windows before it calls back, so the callback must not use this one.
void RequestItemPopup::OnItemSelect(const std::string& itemId) const {
  if (!FeatureBlockerManager::Instance().IsElementEnabled(GameElement::REQUEST)) return;
  // Captures copies of the ID and the callback instead of the window.
  const auto onConfirm = [itemId, onRequested = initInfo.confirmationCallback](const engine::Value&) {
    // Checked at confirmation, since the stock may have changed while the dialog was open. With a
    // cap of 100, owning 99 still sends the request, while 100 only shows the text.
    if (LocalItemUtils::GetItemCount(itemId) < StorageUtils::StorageCapForBaseItemName(itemId)) {
      return Request(itemId, onRequested);
    }
    FloatingTextManager::SpawnTextUI("ID_REQUEST_AT_MAX");
  };
  const Item* item = RulesFacade::Instance().GetItemConfig(itemId);
  ItemModal::Open({.data = static_cast<const DisplayableGood*>(item), .cb = onConfirm, .requesting = true});
}

void RequestItemPopup::Request(std::string_view itemId, const Hux::Action<>& onRequested) {
  // Returns without any message or callback if there is no item or no alliance.
  if (itemId.empty() || !AllianceUtils::IsInAlliance()) return;
  const auto onReply = [onRequested](const std::string& error, const Hux::Zentro::AlliancesDB&) {
    // Dispatched before the error check, so that listeners hear of a refusal too. The steps after
    // the check run only on success.
    ReactiveViewLayer::Dispatcher::Dispatch(RequestItemHelp());
    if (!error.empty()) return ShowRefusal(error);
    FloatingTextManager::SpawnTextUI("ID_MISSING_ITEM_REQUESTED");
    NotificationManager::Instance().UpdateItemRequestNotif();
    if (onRequested) onRequested();
  };
  Hux::Zentro::AlliancesManager::Instance()->RequestItemHelp(AllianceUtils::LocalAID(), itemId, onReply);
}
