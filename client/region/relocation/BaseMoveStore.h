#pragma once

#include <string>

#include "client/region/relocation/BaseMoveActions.h"
#include "client/ui/view/Store.h"
#include "client/world/data/WorldActions.h"
#include "client/world/input/WorldTouchActions.h"

struct BaseMoveState {
  using DragPosition = engine::Function<engine::Vector2>;

  std::string BaseEntityID;  // the base that is being moved; empty: none
  // Destination of the base. During a drag, it is the latest result of GetBaseMoveHex; while no base is being moved, it
  // is the hex that was tapped last.
  mutable HexPos BaseMoveHex = HexPos::Invalid;
  DragPosition DragFunc;  // returns the finger's screen position while it drags the base
  bool CanMove = false;   // the finger rests on the base, and may drag it

  bool IsMovingBase() const { return !BaseEntityID.empty(); }
  bool IsDragging() const { return static_cast<bool>(DragFunc); }
  HexPos GetBaseMoveHex() const;  // the hex under the finger while it drags the base, otherwise `BaseMoveHex`
};

// Lets the player choose a new hex for the home base: its image is shown on the map and can be dragged. The world
// server is only contacted when the player pays for the move.
class BaseMoveStore : public ReactiveViewLayer::Store<BaseMoveStore, BaseMoveState> {
 public:
  BaseMoveStore();

 private:
  void HandleContinentContextChanged(const ContinentContextChanged&) { SetState({}); }
  void HandleWorldInitialized(const WorldInitialized&);
  void HandleWorldShutdown(const WorldShutdown&);
  void HandleWorldTapped(const WorldTouchTapped& action);
  void HandleWorldPressed(const WorldTouchPressed& action);
  void HandleWorldReleased(const WorldTouchReleased&);
  void HandleDragStart(const DragStart& action);
  void HandleDragEnd(const DragEnd& action);
  void HandleDragCancel(const DragCancel&) { SetDraggingState({}); }
  void StartBaseMove(const InitBaseMove& action) {
    MoveTo(action.eid, action.pos == HexPos::Invalid ? GetState()->BaseMoveHex : action.pos);
  }
  void HandleSetBaseMoveHex(const SetBaseMoveHex& action) { MoveTo(action.eid, action.pos); }
  void HandleStopBaseMove(const StopBaseMove&) { StopMove(); }

  void OnUpdate();
  void MoveTo(const std::string& eid, HexPos hex) { SetState({eid, hex, {}, false}); }
  void StopMove() { MoveTo({}, GetState()->BaseMoveHex); }
  void SetCanMove(bool canMove);
  void SetDraggingState(BaseMoveState::DragPosition dragPos);

  HexPos shownHex_ = HexPos::Invalid;  // the hex under the finger when the views were last notified
};
