/*
 * Keeps a list of shared states, the last of which is the current one. Pushing a game mode empties
 * the list first, while pushing a view adds to it; Pop takes out a single entry. All three end in
 * OnViewStateChange. The Ready queries combine the current mode with a flag that the code of that
 * mode keeps.
 */
#include "client/ui/view/ViewStateTracker.h"

#include <fmt/format.h>

#include "client/core/runtime/BugsnagNox.h"
#include "client/modes/ave/AvEMode.h"
#include "client/modes/world/WorldMode.h"
#include "client/region/RegionManager.h"
#include "engine/core/Enum.h"
#include "engine/core/NotifyAll.h"

namespace ReactiveViewLayer {

REGISTER_CLASS(ViewStateTracker, engine::Component);

static engine::Ref<ViewStateTracker> instance;

std::string ViewState::ToString() const {
  return fmt::format("{}.{}", engine::EnumName(GMode), engine::EnumName(View));
}

ViewStateTracker* ViewStateTracker::Instance() { return instance.Get(); }

void ViewStateTracker::OnCreate() { instance = this; }

ViewStateTracker::State ViewStateTracker::Push(GameMode mode) {
  BugsnagNox::LeaveBreadcrumb(fmt::format("ViewState Push Game Mode: {}", engine::EnumName(mode)));
  states_.clear();
  return Add({.GMode = mode});
}

ViewStateTracker::State ViewStateTracker::Push(ViewMode view) {
  BugsnagNox::LeaveBreadcrumb(fmt::format("ViewState Push View Mode: {}", engine::EnumName(view)));
  // The new entry copies the game mode: after Region, pushing BuildingUI gives Region.BuildingUI.
  return Add({CurrentState().GMode, view});
}

ViewStateTracker::State ViewStateTracker::Add(const ViewState& state) {
  // A copy of the pointer, as a handler of the event may change the list.
  const State addedState = states_.emplace_back(std::make_shared<const ViewState>(state));
  DispatchChangeEvent();
  return addedState;
}

void ViewStateTracker::Pop(const State& state) {
  BugsnagNox::LeaveBreadcrumb("ViewState Pop: " + (state ? state->ToString() : std::string()));
  // Compares pointers, so an equal state pushed by someone else stays.
  std::erase(states_, state);
  DispatchChangeEvent();
}

const ViewState& ViewStateTracker::CurrentState() const {
  // Static, because a reference to it is returned.
  static const ViewState nothing;
  return states_.empty() ? nothing : *states_.back();
}

std::string ViewStateTracker::ToString() const {
  return fmt::format("[ViewStateTracker: State={}]", CurrentState().ToString());
}

void ViewStateTracker::DispatchChangeEvent() {
  engine::NotifyAll("ViewStateTracker.OnViewStateChange", OnViewStateChange);
}

bool ViewStateTracker::RegionReady() const {
  const auto* region = RegionManager::Instance();
  return AtRegion() && region && region->StateReady;
}

bool ViewStateTracker::WorldReady() const { return AtWorld() && WylGameplay::WorldMode::Ready; }

bool ViewStateTracker::AvEReady() const { return AtAvE() && WylGameplay::AvEMode::Ready; }

}  // namespace ReactiveViewLayer
