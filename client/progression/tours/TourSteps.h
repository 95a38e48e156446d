#pragma once

#include "client/progression/tours/BTBehavior.h"
#include "client/progression/tours/TourManager.h"
#include "client/ui/view/ViewStateTracker.h"
#include "engine/core/NeverDestroyed.h"

// A node with a reference to its tour.
template <class T, class Base = BTBehavior>
struct NodeOf : Base {
  explicit NodeOf(T& tour) : tour(tour) {}
  T& tour;
};

// A node that restarts the tour's timeout when it begins.
template <class T>
struct StepOf : NodeOf<T> {
  using NodeOf<T>::NodeOf;
  void Initialize() override { TourManager::Instance().ResetTimout(); }
};

// Returns the current view state; an empty one before the game has started.
inline const ReactiveViewLayer::ViewStateTracker& TourView() {
  using ReactiveViewLayer::ViewStateTracker;
  static const engine::NeverDestroyed<ViewStateTracker> emptyTracker;
  const ViewStateTracker* views = ViewStateTracker::Instance();
  return views ? *views : *emptyTracker;
}
