/*
 * Shows the units outside the deck as a sorted, filtered list and opens a context menu beside the
 * tapped card. PopulateUnitList refills existing cards by index, so a card may show another unit
 * after a refresh; RefreshUnitList therefore closes the menu and ends a placement first. Two
 * pointers track the choice: m_reservesContextMenuCard is set while the menu is open, and
 * m_reservesSourceCard outlives it so that OnClickAssign can hand the unit to the placement. A
 * separate one-time press on the overlay presents units that can be unlocked.
 */
#include <algorithm>

#include "client/army/units/ArmyLoadoutUI.h"
#include "client/army/units/LocalUnitUtils.h"
#include "client/army/units/UnitSlotCard.h"
#include "client/army/units/UnitSorter.h"
#include "client/core/runtime/Util.h"
#include "client/core/text/Localizer.h"
#include "client/fx/AudioClick.h"
#include "client/fx/FloatingTextManager.h"
#include "client/rules/data/EntityRows.h"
#include "client/rules/data/RulesFacade.h"
#include "client/store/GachaModal.h"
#include "client/ui/kit/GenericContextMenu.h"
#include "client/ui/kit/GenericModal.h"
#include "engine/physics/Collider.h"
#include "toolkit/input/Listener.h"
#include "toolkit/input/Touch.h"
#include "toolkit/motion/Tweens.h"

using engine::SceneObject;
using engine::Vector3;
using Hux::Localizer;
using toolkit::AlphaTween;

// The units that are not in the deck, and their context menu.

static constexpr float kUnitPageScroll = -1100;  // scroll position at which the list starts at the left edge
static constexpr float kUnitMenuFadeSeconds = 0.15f;

// The single menu is created hidden and reused for whichever card is tapped.
void ArmyLoadoutUI::SetUpReserves() {
  SceneObject* menu = Hux::Util::AddChild(m_overlayPanel, GenericContextMenuPrefab);
  menu->SetActive(false);
  m_reservesContextMenu = menu->Get<GenericContextMenu>();
}

// ---- The list

static bool PassesUnitFilter(const std::string& unitId, int filter) {
  if (filter == 0) return true;
  const EntityConfig* unit = RulesFacade::Instance().rules->EntityConfigs.Find(unitId);
  // A unit without a config passes just filter 0, which is tested before the lookup.
  return unit && unit->HasAttribute(filter == 1 ? "Ground" : "Air");
}

// Expects m_selectedArmyLookup to match the deck already; a stale lookup would list a unit that
// has just been placed.
void ArmyLoadoutUI::PopulateUnitList() {
  std::vector<UnitSlotInfo> units = m_dataProvider->GetUnitList();
  std::erase_if(units, [this](const UnitSlotInfo& unit) {
    return m_selectedArmyLookup.contains(unit.unitId) ||
           !PassesUnitFilter(unit.unitId, m_filterButton->CurrentStateValue());
  });
  UnitSorter(m_sortButton->CurrentStateValue(), m_sortDirection).Sort(units);

  m_unitsAvailable.clear();
  for (std::size_t i = 0; i < units.size(); ++i) {
    const auto& [unitId, state] = units[i];
    // Cards are requested in the order 0, 1, 2 and so on, so a new one lands at the end of the
    // grid under its own index.
    UnitSlotCard& card = GetReserveCard(i);
    const auto level = m_dataProvider->GetUnitLevel(unitId, Target());
    card.Initialize(m_dataProvider->GetUnitIconPath(unitId), unitId, level.Sum(), level.individualBuff, state);
    m_unitsAvailable.emplace_back(&card);
  }
  // Surplus cards are kept for a longer list later. If three units shrink to one, cards 1 and 2
  // are hidden.
  for (std::size_t i = units.size(); i < m_unitGrid->ChildCount(); ++i) m_unitGrid->Child(i)->SetActive(false);
  // Comes last, when it is settled which cards are active.
  m_unitGrid->Get<toolkit::Grid>()->Reposition();
}

// Returns the card at `index`, which is created if needed. The caller fills it.
UnitSlotCard& ArmyLoadoutUI::GetReserveCard(std::size_t index) {
  if (index < m_unitGrid->ChildCount()) {
    SceneObject* cardObject = m_unitGrid->Child(index);
    cardObject->SetActive(true);
    auto& card = *cardObject->Get<UnitSlotCard>();
    // A reused card may still be fading or scaling from a placement that has just ended.
    card.ResetAnimations();
    return card;
  }
  SceneObject* card = Hux::Util::AddChild(m_unitGrid, UnitSlotCardPrefab);
  card->SetName("UnitSlotCard_" + std::to_string(index));
  return *card->Get<UnitSlotCard>();
}

// The order matters: ending the placement restores the cards in m_unitsAvailable, which
// PopulateUnitList then clears. The menu closes at once because its card may get another unit.
void ArmyLoadoutUI::RefreshUnitList() {
  CloseReservesContextMenu(/*isInstant=*/true);
  DeactivateTapTroopPlacementMode();
  PopulateUnitList();
}

void ArmyLoadoutUI::OnClickFilter(SceneObject*) {
  m_filterButton->AdvanceState();
  RefreshUnitList();
  ScrollToReserves();
}

void ArmyLoadoutUI::OnClickSort(SceneObject*) {
  m_sortButton->AdvanceState();
  RefreshUnitList();
  ScrollToReserves();
}

void ArmyLoadoutUI::ScrollToReserves() {
  // Scrolling further into the list makes x smaller. From -1500 the view returns to -1100, the
  // list's start; at -900 it stays where it is.
  if (m_scrollView->Owner().LocalPosition().x >= kUnitPageScroll) return;
  m_scrollView->ResetPosition();
  m_scrollView->MoveRelative({kUnitPageScroll, 0});
}

// Returns the card nearest to the finger; null if even that one is more than a card's size away.
UnitSlotCard* ArmyLoadoutUI::getScrollViewHitCard() const {
  if (m_unitsAvailable.empty()) return nullptr;
  const engine::Vector2 finger = toolkit::CurrentTouch()->PositionIn(*m_unitGrid);
  const toolkit::Widget* firstCard = m_unitsAvailable.front()->Widget();
  const auto radius = static_cast<float>(std::max(firstCard->Width(), firstCard->Height()));
  // Squared distances are compared, which avoids roots. For a card of 160 by 200 the limit is 200
  // * 200 = 40000; offsets of (30, 40) and (-130, 40) give 2500 and 18500, so the first card wins.
  // On a tie, the earlier card is kept.
  float nearestSquare = radius * radius;
  UnitSlotCard* hitCard = nullptr;
  for (const auto& card : m_unitsAvailable) {
    const engine::Vector2 offset = engine::Vector2(card->Owner().LocalPosition()) - finger;
    if (glm::dot(offset, offset) >= nearestSquare) continue;
    nearestSquare = glm::dot(offset, offset);
    hitCard = card.Get();
  }
  return hitCard;
}

void ArmyLoadoutUI::OnClickScrollView(SceneObject*) {
  UnitSlotCard* card = getScrollViewHitCard();
  if (!card) return CloseReservesContextMenu(/*isInstant=*/false);
  AudioClick::Play();
  // The menu is of use only for an enabled unit and a deck to put it in; other taps lead straight
  // to the details.
  if (card->ActiveState == UnitSlotCard::State::Enabled && m_dataProvider->ShowArmy()) {
    OpenReservesContextMenu(*card);
  } else {
    OpenUnitInfoScreen(card->ItemId);
  }
}

void ArmyLoadoutUI::OpenUnitInfoScreen(const std::string& unitId) {
  // unitId may refer to the ItemId of the menu's card. Closing the menu drops the pointer to the
  // card but leaves its ItemId as it is; refilling the list here could change the text before it
  // is used.
  CloseReservesContextMenu(/*isInstant=*/true);
  m_dataProvider->ActivateUnitInfo(unitId, m_sortButton->CurrentStateValue(), m_sortDirection);
}

// ---- Context menu

void ArmyLoadoutUI::OpenReservesContextMenu(UnitSlotCard& card) {
  // A second tap on the same card leaves the open menu as it is, without restarting its fade.
  if (m_reservesContextMenuCard == &card) return;
  if (m_reservesContextMenuCard) m_reservesContextMenuCard->SelectedBackSplash->SetRendering(false);
  m_reservesContextMenuCard = &card;
  // Closing the menu does not clear this pointer; the end of a placement does.
  m_reservesSourceCard = &card;
  card.SelectedBackSplash->SetRendering(true);

  using enum GenericContextMenu::ButtonStyle;
  const bool canUpgrade = card.UpgradeIcon->IsRendering();
  const char* infoLabel = canUpgrade ? "ID_ARMY_SLOT_UPGRADE" : "ID_ARMY_SLOT_INFO";
  // Unlocking takes precedence over the other two labels, while the button's style still depends
  // on canUpgrade alone.
  if (card.UnlockIcon->IsRendering()) infoLabel = "ID_UI_UNLOCK";
  SceneObject& menu = m_reservesContextMenu->Owner();
  // Set before the menu is activated, so that it fades in from nothing.
  m_reservesContextMenu->Widget()->SetAlpha(0);
  menu.SetActive(true);
  // On a locked deck, the assign button looks disabled but keeps its callback, which then explains
  // why.
  m_reservesContextMenu->Initialize({{infoLabel, {this, &ArmyLoadoutUI::OnClickInfo}, canUpgrade ? Primary : Secondary},
                                     {"ID_ARMY_SLOT_ASSIGN",
                                      {this, &ArmyLoadoutUI::OnClickAssign},
                                      m_dataProvider->IsLocked() ? Disabled : Secondary}},
                                    /*width=*/178, /*buff=*/10);

  // A card below the overlay's origin gets the menu above it, with the pointer downwards;
  // otherwise the menu goes below. The sign is fixed here, so the menu does not change sides while
  // the list scrolls.
  const bool isAbove = PositionOnOverlay(card).y < 0;
  m_reservesContextMenuAbove = isAbove ? 1 : -1;
  m_reservesContextMenu->SetPointer(isAbove ? GenericContextMenu::Direction::Down : GenericContextMenu::Direction::Up);
  AlphaTween::Begin(menu, kUnitMenuFadeSeconds, 1)->method = toolkit::Tween::Method::EaseIn;
  // A closing routine that was still waiting would hide the reopened menu.
  StopRoutine("CloseReservesContextMenuCor");
  StopRoutine("ReservesContextMenuUpdatePosCor");
  StartRoutine(ReservesContextMenuUpdatePosCor(), "ReservesContextMenuUpdatePosCor");
}

Vector3 ArmyLoadoutUI::PositionOnOverlay(const UnitSlotCard& card) const {
  return m_overlayPanel->ToLocal(card.Owner().Position());
}

void ArmyLoadoutUI::PlaceReservesContextMenu() {
  constexpr int kGap = 4;
  Vector3 position = PositionOnOverlay(*m_reservesSourceCard);
  // The distance between the two centres. With a menu 120 high and a card 200 high it is 60 + 100
  // + 4 = 164, so a card at y = -50 puts the menu at y = 114.
  const int distance = m_reservesContextMenu->Height() / 2 + m_reservesSourceCard->Widget()->Height() / 2 + kGap;
  position.y += static_cast<float>(distance * m_reservesContextMenuAbove);
  m_reservesContextMenu->Owner().SetLocalPosition(position);
}

// Keeps the menu next to its card while the list scrolls.
engine::Routine ArmyLoadoutUI::ReservesContextMenuUpdatePosCor() {
  // Runs until CloseReservesContextMenu stops it or the source card is cleared.
  while (m_reservesSourceCard) {
    PlaceReservesContextMenu();
    co_await engine::NextFrame();
  }
}

void ArmyLoadoutUI::CloseReservesContextMenu(bool isInstant) {
  if (!m_reservesContextMenuCard) return;
  // OnClickAssign must therefore close the menu before it starts the placement, which switches
  // centring on again.
  m_centerOnChild->SetEnabled(false);
  m_reservesContextMenuCard->SelectedBackSplash->SetRendering(false);
  m_reservesContextMenuCard = nullptr;
  // The menu may stay visible for the fade, but m_reservesContextMenuCard is already null and
  // OnClickInfo would dereference it.
  m_reservesContextMenu->DisableInput();
  StopRoutine("ReservesContextMenuUpdatePosCor");
  StopRoutine("CloseReservesContextMenuCor");
  if (isInstant) {
    m_reservesContextMenu->Owner().SetActive(false);
  } else {
    StartRoutine(CloseReservesContextMenuCor(), "CloseReservesContextMenuCor");
  }
}

engine::Routine ArmyLoadoutUI::CloseReservesContextMenuCor() {
  SceneObject& menu = m_reservesContextMenu->Owner();
  AlphaTween::Begin(menu, kUnitMenuFadeSeconds, 0)->method = toolkit::Tween::Method::EaseIn;
  // The menu is deactivated after the fade; doing it sooner would cut the fade short.
  co_await engine::Seconds(kUnitMenuFadeSeconds);
  menu.SetActive(false);
}

void ArmyLoadoutUI::OnClickInfo() {
  AudioClick::Play();
  OpenUnitInfoScreen(m_reservesContextMenuCard->ItemId);
}

// Leads to one of four results: a modal if the deck is locked, the placement if some slot accepts
// the unit, or else one of two floating texts, depending on whether there is a deck to edit.
void ArmyLoadoutUI::OnClickAssign() {
  AudioClick::Play();
  if (m_dataProvider->IsLocked()) {
    return GenericModal::Open(
        {.title = "ID_DECK_COMMANDER_ACTIVE_TITLE", .msg = "ID_DECK_COMMANDER_ACTIVE_BODY", .leftButtonText = "ID_OK"});
  }
  // The deck may have changed since the menu was opened.
  const bool hasValidSlots = UpdateValidSlots(*m_reservesSourceCard);
  CloseReservesContextMenu(/*isInstant=*/false);
  if (hasValidSlots) return ActivateTapTroopPlacementMode();
  FloatingTextManager::SpawnTextUI(
      m_dataProvider->ShowArmy()
          ? Localizer::GetString("ID_NO_VALID_SLOTS")
          : Localizer::Substitute("ID_CANNOT_EDIT", "armyNAme", Localizer::GetString("ID_THISARMY")));
}

void ArmyLoadoutUI::OpenUnitInfoForSlot(std::int32_t index) {
  // The copy is needed because units() returns its list by value, and a reference into that list
  // would dangle after this line.
  const std::string unitId = CurrentArmy()->units().at(index);
  if (unitId.empty()) return CloseReservesContextMenu(/*isInstant=*/false);
  OpenUnitInfoScreen(unitId);
}

// ---- Unlockable units

void ArmyLoadoutUI::InitOverlayCollider() {
  m_overlayPanel->Get<engine::BoxCollider>()->SetEnabled(true);
  toolkit::Listener::Get(*m_overlayPanel).onPress = {this, &ArmyLoadoutUI::RevealUnlocks};
}

void ArmyLoadoutUI::RevealUnlocks(SceneObject*, bool isDown) {
  if (!isDown) return;
  // Happens even if there turns out to be nothing to show, so the overlay takes just this one
  // press.
  m_overlayPanel->Get<engine::BoxCollider>()->SetEnabled(false);
  std::vector<RedeemerObject> shards;
  for (const UnitSlotInfo& unit : m_dataProvider->GetUnitList()) {
    // Looks for units that are not enabled yet but can be unlocked now.
    if (unit.state == UnitSlotInfo::State::Enabled || !LocalUnitUtils::CanUnlockUnit(unit.unitId)) continue;
    shards.push_back({.type = "inv", .data = "shrd_" + unit.unitId, .quantity = 0});
  }
  if (shards.empty()) return;
  GachaModal::ShowRewards(shards, Localizer::GetString("ID_UI_COMMANDER_STORE_REWARD_TITLE"),
                          Localizer::GetString("ID_UI_COMMANDER_STORE_REWARD_DESC"),
                          {this, &ArmyLoadoutUI::OnUnlocksShown});
}

void ArmyLoadoutUI::OnUnlocksShown() {
  // Replaces a refresh that is still pending, so two never run side by side.
  StopRoutine("DelayedRefreshCor");
  StartRoutine(DelayedRefreshCor(), "DelayedRefreshCor");
}
