/*
 * Turns touches and actions into the state of a base move: which base, which hex, and whether a
 * finger may drag or is dragging it. Handlers replace the whole state instead of editing it,
 * mostly through MoveTo, SetCanMove and SetDraggingState. A drag passes through a press on the
 * base, the drag start, an update per changed hex, and the end or release.
 */
#include "client/region/relocation/BaseMoveStore.h"

#include <utility>

#include "client/army/map/ArmyActions.h"
#include "client/session/FeatureBlockerManager.h"
#include "client/session/NoxTimeManager.h"
#include "client/world/camera/WorldCameraActions.h"
#include "client/world/data/HexGrid.h"
#include "client/world/map/SelectionActions.h"
#include "engine/core/SetIfChanged.h"

using ReactiveViewLayer::Dispatcher;

// Stores the result although the method is const, so the last hex under the finger remains once
// DragFunc is dropped.
HexPos BaseMoveState::GetBaseMoveHex() const {
  if (DragFunc) BaseMoveHex = HexGrid::ScreenToHex(DragFunc());
  return BaseMoveHex;
}

BaseMoveStore::BaseMoveStore() {
  RegisterHandler(&BaseMoveStore::HandleContinentContextChanged);
  RegisterHandler(&BaseMoveStore::HandleWorldInitialized);
  RegisterHandler(&BaseMoveStore::HandleWorldShutdown);
  RegisterHandler(&BaseMoveStore::HandleWorldTapped);
  RegisterHandler(&BaseMoveStore::HandleWorldPressed);
  RegisterHandler(&BaseMoveStore::HandleWorldReleased);
  RegisterHandler(&BaseMoveStore::HandleDragStart);
  RegisterHandler(&BaseMoveStore::HandleDragEnd);
  RegisterHandler(&BaseMoveStore::HandleDragCancel);
  RegisterHandler(&BaseMoveStore::StartBaseMove);
  RegisterHandler(&BaseMoveStore::HandleSetBaseMoveHex);
  RegisterHandler(&BaseMoveStore::HandleStopBaseMove);
}

void BaseMoveStore::HandleWorldInitialized(const WorldInitialized&) {
  HandleWorldShutdown({});  // one map may follow another without a shutdown
  NoxTimeManager::Instance().OnUpdate += {this, &BaseMoveStore::OnUpdate};
  StopMove();
}

// Also runs before the first map is set up, when there is nothing to remove yet. The move itself
// is kept until the next WorldInitialized.
void BaseMoveStore::HandleWorldShutdown(const WorldShutdown&) {
  NoxTimeManager::Instance().OnUpdate -= {this, &BaseMoveStore::OnUpdate};
}

// Without a move, a tap records the hex that InitBaseMove uses by default. During a move, a tap
// elsewhere ends it but keeps the base's hex: with the base at {9, 7}, a tap on {6, 8} leaves {9,
// 7}.
void BaseMoveStore::HandleWorldTapped(const WorldTouchTapped& action) {
  if (FeatureBlockerManager::Instance().IsElementDisabled(GameElement::WM_TAP)) return;
  const HexPos hex = action.hitInfo.hexPos;
  if (!GetState()->IsMovingBase()) {
    MoveTo({}, hex);
  } else if (hex != GetState()->BaseMoveHex) {
    StopMove();
  }
}

// Only a press on the moving base takes the drag away from the camera; elsewhere the finger still
// moves the map.
void BaseMoveStore::HandleWorldPressed(const WorldTouchPressed& action) {
  if (!GetState()->IsMovingBase() || action.hitInfo.hexPos != GetState()->BaseMoveHex) return;
  Dispatcher::Dispatch(DisableDragCamera{true});
  SetCanMove(true);
}

// Runs on every release, even without a move, so the camera cannot stay locked.
void BaseMoveStore::HandleWorldReleased(const WorldTouchReleased&) {
  Dispatcher::Dispatch(DisableDragCamera{false});
  SetCanMove(false);
}

void BaseMoveStore::HandleDragStart(const DragStart& action) {
  if (!GetState()->IsMovingBase() || !GetState()->CanMove) return;
  shownHex_ = GetState()->BaseMoveHex;
  SetDraggingState(action.getDragPos);
  Dispatcher::Dispatch(ClearSelectionAction());
}

void BaseMoveStore::HandleDragEnd(const DragEnd& action) {
  const auto state = GetState();
  if (!state->IsMovingBase() || !state->CanMove) return;
  Dispatcher::Dispatch(MoveArmyToHex{state->BaseEntityID, HexGrid::ScreenToHex(action.endPos)});
  // Reads the finger's hex one last time while the old state still has its DragFunc, then drops
  // the function.
  SetDraggingState({});
}

// Notifies the views when the finger has dragged the base to another hex.
void BaseMoveStore::OnUpdate() {
  const auto state = GetState();
  // GetBaseMoveHex has already updated the stored hex, but listeners only hear of it through a new
  // state. A finger resting on one hex causes none.
  if (state->IsDragging() && engine::SetIfChanged(shownHex_, state->GetBaseMoveHex())) {
    SetDraggingState(state->DragFunc);
  }
}

void BaseMoveStore::SetCanMove(bool canMove) {
  SetState({GetState()->BaseEntityID, GetState()->GetBaseMoveHex(), {}, canMove});
}

void BaseMoveStore::SetDraggingState(BaseMoveState::DragPosition dragPos) {
  SetState({GetState()->BaseEntityID, GetState()->GetBaseMoveHex(), std::move(dragPos), GetState()->CanMove});
}
