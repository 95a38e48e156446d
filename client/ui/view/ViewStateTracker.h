#pragma once

#include <memory>
#include <string>
#include <vector>

#include "client/core/runtime/Action.h"
#include "client/ui/view/ViewState.h"
#include "engine/scene/Component.h"

namespace ReactiveViewLayer {

// Tracks what the player sees, for tutorials and tours that point at things there. Game modes push their state when
// they prepare, and are ready once everything that they show exists. Screens push their state when they open, and pop
// it when they close.
class ViewStateTracker : public engine::Component {
 public:
  using GameMode = ViewState::GameMode;
  using ViewMode = ViewState::ViewMode;
  using State = std::shared_ptr<const ViewState>;

  static ViewStateTracker* Instance();  // null before there is one

  State Push(GameMode mode);  // replaces all other states
  State Push(ViewMode view);
  void Pop(const State& state);  // removes the state wherever it is in the list; ignores a missing one

  const std::vector<State>& States() const { return states_; }  // first the game mode, then the open screens
  const ViewState& CurrentState() const;
  std::string ToString() const;

  Hux::Action<> OnViewStateChange;  // called after each push and pop
  void DispatchChangeEvent();

  bool AtRegion() const { return IsAt(GameMode::Region); }
  bool RegionReady() const;
  bool AtWorld() const { return IsAt(GameMode::World); }
  bool WorldReady() const;
  bool AtCampaign() const { return IsAt(GameMode::Campaign); }
  bool AtAvE() const { return IsAt(GameMode::AvE); }
  bool AvEReady() const;

  bool CanPointAtRegionObjects() const { return AtRegion() && CanPointAtObjects(); }
  bool CanPointAtWorldObjects() const { return WorldReady() && IsIdle(); }
  bool CanPointAtAvEObjects() const { return AvEReady() && IsIdle(); }
  bool CanPointAtObjects() const { return IsIdle() || CurrentState().View == ViewMode::BuildingUI; }

 protected:
  void OnCreate() override;

 private:
  bool IsAt(GameMode mode) const { return CurrentState().GMode == mode; }
  bool IsIdle() const { return CurrentState().View == ViewMode::Idle; }
  State Add(const ViewState& state);

  std::vector<State> states_;
};

}  // namespace ReactiveViewLayer
