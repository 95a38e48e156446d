/*
 * Puts a unit chosen in the list into a deck slot, from marking the possible slots to the animated
 * swap. UpdateValidSlots has to fill m_validSlots first; ActivateTapTroopPlacementMode then copies
 * the source card into m_dragCard, and OnClickGrid turns the finger's position into a slot index
 * for ReplaceSelectedTroop. The deck's data changes at once, while the cards catch up in a
 * routine. m_replaceCard is set from the start of that animation until CompleteReplace, which a
 * new replacement or a press on the scroll view calls early.
 */
#include <cmath>

#include "client/army/units/ArmyLoadoutUI.h"
#include "client/army/units/UnitSlotCard.h"
#include "client/core/runtime/Util.h"
#include "client/fx/AudioClick.h"
#include "client/fx/FloatingTextManager.h"
#include "engine/core/Find.h"
#include "engine/core/Time.h"
#include "toolkit/input/Touch.h"
#include "toolkit/motion/Tweens.h"

using engine::Routine;
using engine::SceneObject;
using engine::Vector2;
using engine::Vector3;
using toolkit::Tween;

// Moves a unit from the list into a slot. The unit's menu starts the placement, and a tap on a slot completes it.

static constexpr float kPressScale = 0.98f, kValidSlotScale = 1.02f, kInvalidSlotScale = 0.97f;
static constexpr float kInvalidSlotAlpha = 0.25f, kFadedCardAlpha = 0.35f;
// Serves both as the length of the tweens and as the routines' wait, so the flying card is hidden
// just as it arrives.
static constexpr float kFlightSeconds = 0.25f;

// Has to run before any placement, since the other methods use these three cards without a null
// check. m_dragCard holds the chosen unit and its starting position, m_previewCard shows the unit
// that leaves, and m_flyCard the one that arrives.
void ArmyLoadoutUI::SetUpPlacement() {
  const auto make = [this](const char* name) {
    SceneObject* card = Hux::Util::AddChild(m_overlayPanel, UnitSlotCardPrefab);
    card->SetName(name);
    card->SetActive(false);
    return card->Get<UnitSlotCard>();
  };
  m_dragCard = make("UnitSlotCard_DragCard");
  m_previewCard = make("UnitSlotCard_PreviewCard");
  m_flyCard = make("UnitSlotCard_FlyCard");
}

// ---- Finding a slot

bool ArmyLoadoutUI::UpdateValidSlots(const UnitSlotCard& card) {
  // Without an army, each entry becomes false and so does the result.
  const auto army = m_dataProvider->ShowArmy() ? CurrentArmy() : nullptr;
  for (std::int32_t i = 0; i < kMaxSlots; ++i) {
    m_validSlots[i] = army && army->CanReplaceSlot(i, card.ItemId);
  }
  return engine::Contains(m_validSlots, /*value=*/true);
}

// Returns the index of the slot under the finger; -1 if there is none. The slots form two rows of four; each slot's
// parent marks its position.
std::int32_t ArmyLoadoutUI::GetHitCardIndex() const {
  constexpr int kColumns = 4;
  const auto& slots = m_loadoutContainer->Slots();
  const SceneObject* grid = slots.front()->Owner().Parent()->Parent();
  const auto slotPosition = [&](std::size_t slot) { return Vector2(slots[slot]->Owner().Parent()->LocalPosition()); };
  const Vector2 firstPosition = slotPosition(0);
  const Vector2 pitch(slotPosition(1).x - firstPosition.x, firstPosition.y - slotPosition(kColumns).y);
  // Slot positions are the centres of the cells, so half a cell is added on each side. The y axis
  // points up, which is why the top edge has the larger y.
  const Vector2 half(pitch.x / 2, -pitch.x / 2);
  const Vector2 topLeft = firstPosition - half;
  const Vector2 bottomRight = slotPosition(kMaxSlots - 1) + half;
  const Vector2 finger = toolkit::CurrentTouch()->PositionIn(*grid);
  // The test must come before the casts: they round toward zero, so a finger slightly left of the
  // grid would otherwise count as column 0.
  if (finger.x <= topLeft.x || finger.x >= bottomRight.x || finger.y >= topLeft.y || finger.y <= bottomRight.y)
    return -1;
  // With a pitch of 200 by 200 and the first slot at (0, 0), the top left corner is (-100, 100). A
  // finger at (250, -150) gives column 350 / 200 = 1 and row 250 / 200 = 1, so index 1 + 4 * 1 =
  // 5.
  const auto column = static_cast<std::int32_t>((finger.x - topLeft.x) / pitch.x);
  const auto row = static_cast<std::int32_t>((topLeft.y - finger.y) / pitch.y);
  const std::int32_t index = column + kColumns * row;
  // A deck may use fewer slots than the grid has cells; with six slots, cells 6 and 7 count as a
  // miss.
  return index < m_loadoutContainer->NumSlots() ? index : -1;
}

// ---- Placement mode

void ArmyLoadoutUI::ActivateTapTroopPlacementMode() {
  m_tapTroopPlacementMode = true;
  // The copy is needed because the list's cards are refilled during the replacement, when the
  // source card may come to show another unit.
  m_dragCard->Initialize(*m_reservesSourceCard);
  m_centerOnChild->SetEnabled(true);
  m_centerOnChild->CenterOn(m_centerTarget.Get());
  // Stays zero until DeactivateTapTroopPlacementMode writes m_customMovement back, so the mode
  // must be left through that method.
  m_scrollView->customMovement = Vector2(0);
  for (const auto& card : m_unitsAvailable) {
    if (card != m_reservesSourceCard) card->AnimateAlpha(kFadedCardAlpha);
  }
  for (std::size_t i = 0; i < kMaxSlots; ++i) {
    UnitSlotCard& slot = *m_loadoutContainer->Slots()[i];
    if (!m_validSlots[i]) slot.AnimateAlpha(kInvalidSlotAlpha);
    slot.AnimateScale(m_validSlots[i] ? kValidSlotScale : kInvalidSlotScale);
  }
  ShowDeckSlots(false);
  m_loadoutContainer->ActivatePlacementMode(*m_reservesSourceCard);
}

void ArmyLoadoutUI::DeactivateTapTroopPlacementMode() {
  // Leaves m_reservesSourceCard alone if no placement is running, because an open context menu
  // still depends on it.
  if (!m_tapTroopPlacementMode) return;
  m_tapTroopPlacementMode = false;
  for (const auto& card : m_unitsAvailable) card->AnimateAlpha(1);
  for (const auto& slot : m_loadoutContainer->Slots()) {
    slot->AnimateAlpha(1);
    slot->AnimateScale(1);
  }
  m_scrollView->customMovement = m_customMovement;
  m_centerOnChild->SetEnabled(false);
  m_reservesSourceCard = nullptr;
  ShowDeckSlots(true);
  m_loadoutContainer->DeactivatePlacementMode();
}

// ---- Taps and presses

void ArmyLoadoutUI::OnClickBackground(SceneObject*) {
  CloseReservesContextMenu(/*isInstant=*/false);
  DeactivateTapTroopPlacementMode();
}

// During a placement, a tap beside the slots ends it, and a tap on an invalid slot leaves it
// running. Otherwise a tap on a visible card opens the unit's details; a slot hidden by a running
// replacement counts as a miss.
void ArmyLoadoutUI::OnClickGrid(SceneObject*) {
  const std::int32_t hitIndex = GetHitCardIndex();
  AudioClick::Play();
  if (m_tapTroopPlacementMode) {
    if (hitIndex < 0) return DeactivateTapTroopPlacementMode();
    if (m_validSlots[hitIndex]) ReplaceSelectedTroop(hitIndex);
  } else if (hitIndex >= 0 && m_loadoutContainer->Slots()[hitIndex]->Owner().IsActiveInHierarchy()) {
    OpenUnitInfoForSlot(hitIndex);
  } else {
    CloseReservesContextMenu(/*isInstant=*/false);
  }
}

void ArmyLoadoutUI::OnPressGrid(SceneObject*, bool isDown) {
  const std::int32_t hitIndex = isDown ? GetHitCardIndex() : -1;
  SetPressedCard(hitIndex < 0 ? nullptr : m_loadoutContainer->Slots()[hitIndex].Get());
}

// A press ends the placement and finishes a running replacement before the list moves. The release
// lets displaced slots settle; the old routine is stopped first, or two of them would halve the
// distances in the same frame.
void ArmyLoadoutUI::PressScrollView(SceneObject*, bool isDown) {
  if (isDown) {
    DeactivateTapTroopPlacementMode();
    CompleteReplace();
  } else if (m_dataProvider->ShowArmy()) {
    StopRoutine("ReturnCardsAndStopCor");
    StartRoutine(ReturnCardsAndStopCor(), "ReturnCardsAndStopCor");
  }
  SetPressedCard(isDown ? getScrollViewHitCard() : nullptr);
}

void ArmyLoadoutUI::SetPressedCard(UnitSlotCard* card) {
  // The old card is reset before the new one shrinks, so pressing the same card again still leaves
  // it shrunk.
  if (m_pressedCard) m_pressedCard->AnimateScale(1);
  m_pressedCard = card;
  if (card) card->AnimateScale(kPressScale);
}

// Moves displaced slots back to their positions, tilting them slightly on the way.
Routine ArmyLoadoutUI::ReturnCardsAndStopCor() {
  constexpr float kSettleSeconds = 0.5f, kRemainingFraction = 0.5f, kTiltAngle = -8;
  constexpr Vector3 kMaxTiltPosition(20, 80, 0);
  const auto& slots = m_loadoutContainer->Slots();
  const float end = engine::time::Game() + kSettleSeconds;
  bool isMoving = false;
  do {
    isMoving = false;
    for (const auto& slot : slots) {
      SceneObject& card = slot->Owner();
      // The distance is halved per frame, whatever the frame rate: from 100 it takes seven frames
      // to fall below 1. The limit of half a second ends the loop earlier if frames are slow.
      const Vector3 position = card.LocalPosition() * kRemainingFraction;
      const Vector3 offset = position - kMaxTiltPosition;
      isMoving |= glm::dot(position, position) >= 1;  // the distance that is left is at least 1
      card.SetLocalPosition(position);
      // The tilt is strongest at kMaxTiltPosition and fades to zero at the slot's resting place. A
      // card at (40, 160) moves to (20, 80) and gets the full -8 degrees; in the next frame, at
      // (10, 40), it gets 1 - 1700 / 6800 = 0.75 of that, or -6 degrees.
      const float tilt = engine::Clamp01(1 - glm::dot(offset, offset) / glm::dot(kMaxTiltPosition, kMaxTiltPosition));
      card.SetLocalRotation(engine::AngleAxis(tilt * kTiltAngle, {0, 0, 1}));
    }
    co_await engine::NextFrame();
  } while (isMoving && engine::time::Game() < end);
  // Removes the remainder, which halving alone would leave behind.
  for (const auto& slot : slots) {
    slot->Owner().SetLocalPosition(Vector3(0));
    slot->Owner().SetLocalRotation(engine::kNoRotation);
  }
}

// ---- Placement

void ArmyLoadoutUI::ReplaceSelectedTroop(std::int32_t index) {
  CompleteReplace();
  UnitSlotCard& slot = *m_loadoutContainer->Slots()[index];
  // Must happen before RefreshUnitList, which ends the placement and thereby clears
  // m_reservesSourceCard.
  m_dragCard->Owner().SetPosition(m_reservesSourceCard->Owner().Position());
  const bool isReplaced = CurrentArmy()->ReplaceSlot(index, m_dragCard->ItemId);
  // The lookup comes first because the list leaves out the units found in it.
  UpdateSelectedArmyLookup();
  RefreshUnitList();
  if (!isReplaced) {  // the deck has changed since the valid slots were found
    FloatingTextManager::SpawnTextUI("ID_NO_VALID_SLOTS");
    return m_loadoutContainer->RefreshUnitSlots(Target());
  }
  m_replaceCard = &slot;
  // Both routines run under one name, so CompleteReplace can stop either without knowing which was
  // chosen.
  StartRoutine(slot.ItemId.empty() ? AnimateFillEmptySlotCor() : AnimateReplaceCor(), "AnimateReplaceCor");
  // Set after the choice above, which depends on whether the slot was empty before.
  slot.ItemId = m_dragCard->ItemId;
}

Routine ArmyLoadoutUI::AnimateFillEmptySlotCor() {
  FlyIntoSlot();
  co_await engine::Seconds(kFlightSeconds);
  CompleteReplace();
}

// The replaced unit drifts away and fades. Its slot stays empty until the new one arrives.
Routine ArmyLoadoutUI::AnimateReplaceCor() {
  constexpr Vector3 kDrift(20, 100, 0);
  constexpr float kFirstTilt = -1, kTilt = -10;
  SceneObject& slot = m_replaceCard->Owner();
  SceneObject& preview = m_previewCard->Owner();
  preview.SetActive(true);
  // The previous replacement faded this card to 0.
  m_previewCard->Widget()->SetAlpha(1);
  m_previewCard->Initialize(*m_replaceCard);
  preview.SetPosition(slot.Position());
  preview.SetLocalRotation(slot.LocalRotation() * engine::AngleAxis(kFirstTilt, {0, 0, 1}));
  preview.SetLocalScale(slot.LocalScale());
  // The drift starts from the local position, so the card must already have been moved onto the
  // slot.
  toolkit::PositionTween::Begin(preview, kFlightSeconds, preview.LocalPosition() + kDrift);
  toolkit::RotationTween::Begin(preview, kFlightSeconds, {0, 0, kTilt});
  toolkit::AlphaTween::Begin(preview, kFlightSeconds, 0);
  // Hides just the card. Its parent stays active and gives FlyIntoSlot the target.
  slot.SetActive(false);
  FlyIntoSlot();
  co_await engine::Seconds(kFlightSeconds);
  CompleteReplace();
}

void ArmyLoadoutUI::FlyIntoSlot() {
  SceneObject& card = m_flyCard->Owner();
  card.SetActive(true);
  m_flyCard->Widget()->SetAlpha(1);
  m_flyCard->Initialize(*m_dragCard);
  card.SetPosition(m_dragCard->Owner().Position());
  // The flying card is a child of the overlay, so its target must be in the overlay's coordinates.
  const Vector3 target = m_overlayPanel->ToLocal(m_replaceCard->Owner().Parent()->Position());
  toolkit::PositionTween::Begin(card, kFlightSeconds, target)->method = Tween::Method::EaseInOut;
}

// Ends the replacement's animation, early if necessary, so that no slot stays hidden.
void ArmyLoadoutUI::CompleteReplace() {
  // The routines also end here, so the method may be called when nothing is left to finish.
  if (!m_replaceCard) return;
  StopRoutine("AnimateReplaceCor");
  m_previewCard->Owner().SetActive(false);
  m_flyCard->Owner().SetActive(false);
  m_loadoutContainer->RefreshUnitSlots(Target());
  m_replaceCard->AnimateFlash(engine::Color(1));
  m_replaceCard->AnimateScale(1);
  m_replaceCard = nullptr;
}
