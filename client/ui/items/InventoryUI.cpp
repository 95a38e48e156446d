/*
 * Keeps a grid of cards in step with the inventory, one for each valid item that the player has.
 * Creation builds all cards and subscribes to two events: a change of one item adds, updates or
 * removes its card, while a change of the maximum rebuilds all of them at the end of the frame.
 * `m_cards` mirrors the objects in the card container, so both must change together. The container
 * starts hidden, and showing it refreshes the pictures and the background's height.
 */
#include "client/ui/items/InventoryUI.h"

#include <algorithm>

#include "client/army/units/LocalUnitUtils.h"
#include "client/core/runtime/Util.h"
#include "client/region/data/BuildingData.h"
#include "client/region/data/LocalBuildingUtils.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/RulesFacade.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/NoxInventoryListener.h"
#include "client/ui/items/LocalItemUtils.h"
#include "client/ui/kit/UIHelper.h"
#include "engine/core/Log.h"
#include "toolkit/input/Listener.h"

REGISTER_CLASS(InventoryUI, engine::Component);

using WYL::NoxInventoryListener;

// Set on creation, so with several panels the one created last is returned.
static engine::Ref<InventoryUI> latestInventory;

InventoryUI* InventoryUI::Instance() { return latestInventory.Get(); }

// Baskets is the building that stores items; an upgrade makes room for more of them.
static bool CanUpgradeBaskets() {
  if (!Hux::Zentro::Hub::Instance()) return false;
  const auto baskets = LocalBuildingUtils::GetHighestLevelBuildingOfType("Baskets");
  const BuildingConfig* config = baskets ? baskets->Config() : nullptr;
  // An upgrade may be named without having a config in the rules, so it is looked up as well.
  return config && !config->UpgradesTo.empty() &&
         RulesFacade::Instance().GetBuildingConfig(config->UpgradesTo, /*allowInvalid=*/true);
}

void InventoryUI::OnCreate() {
  latestInventory = this;
  HeaderText->SetText("");
  // Must be found before InitCards, which repositions the grid.
  m_cardGrid = Hux::Util::FindComponent<toolkit::Grid>(InventoryContainer);
  InitCards();
  Listen(NoxInventoryListener::OnInventoryChange, &InventoryUI::OnInventoryChange);
  Listen(NoxInventoryListener::OnInventoryMaxChange, &InventoryUI::OnInventoryMaxChange);
  InventoryContainer->SetActive(false);
  if (auto* button = Hux::Util::GetObjectExactMatch(&Owner(), "UpgradeButton")) {
    button->SetActive(CanUpgradeBaskets());
    button->GetOrAdd<toolkit::Listener>().onClick = [](engine::SceneObject*) { engine::log::Error("FIX ME"); };
  }
}

void InventoryUI::InitCards() {
  UIHelper::DestroyChildren(InventoryCardContainer);
  m_cards.clear();
  for (const std::string& id : LocalItemUtils::ItemNames()) {
    if (LocalItemUtils::IsValidItemId(id) && LocalItemUtils::GetItemCount(id) > 0) AddCard(id);
  }
  m_cardGrid->Reposition();
}

void InventoryUI::AddCard(std::string_view id) {
  auto* card = UIHelper::AddChild(InventoryCardContainer, InventoryCardPrefab.Get())->Get<DisplayableItem>();
  card->Initialize(id);
  m_cards.emplace_back(card);
}

// The second argument may be the amount used, so the count is read from the inventory.
void InventoryUI::OnInventoryChange(std::string_view item, std::int32_t) {
  if (LocalUnitUtils::IsUnit(item) || !LocalItemUtils::IsValidItemId(item)) return;
  const auto card = std::ranges::find(m_cards, item, [](const auto& it) -> std::string_view { return it->id(); });
  if (LocalItemUtils::GetItemCount(item) > 0) {
    if (card == m_cards.end()) {
      AddCard(item);
    } else {
      (*card)->UpdateCount();
    }
  } else if (card != m_cards.end()) {
    // The iterator leads to the card's object, so the object is destroyed before the entry is
    // erased.
    Hux::Util::Destroy(&(*card)->Owner());
    m_cards.erase(card);
  }
  m_cardGrid->Reposition();
}

void InventoryUI::OnInventoryMaxChange() {
  // Replaces a rebuild that is still waiting, so several changes within a frame cause only one.
  StopRoutine("QueueMultiChangeCor");
  StartRoutine(QueueMultiChangeCor(), "QueueMultiChangeCor");
}

engine::Routine InventoryUI::QueueMultiChangeCor() {
  co_await engine::EndOfFrame();
  InitCards();
}

void InventoryUI::ToggleInventory() {
  const bool isShown = InventoryContainer->IsActive();
  InventoryContainer->SetActive(!isShown);
  // `isShown` holds the state before the switch, so this runs only when the panel has just
  // appeared.
  if (!isShown) RefreshCards();
}

void InventoryUI::RefreshCards() {
  constexpr int kBorder = 15;
  for (const auto& card : m_cards) {
    if (auto* image = Hux::Util::FindComponent<Hux::UITextureRef>(&card->Owner())) image->RefreshTexture();
  }
  m_cardGrid->Reposition();
  const int perLine = std::max(m_cardGrid->maxPerLine, 1);
  // Rounds up: 7 cards at 3 per line give (7 + 2) / 3 = 3 rows. No cards give 0 rows, which leaves
  // only the border as height. The minimum of 1 above prevents a division by zero.
  const int rows = (static_cast<int>(m_cards.size()) + perLine - 1) / perLine;
  Background->SetHeight(static_cast<int>(m_cardGrid->cellHeight * static_cast<float>(rows)) + kBorder);
}
