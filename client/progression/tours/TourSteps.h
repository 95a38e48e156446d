#pragma once

#include "client/progression/tours/BTBehavior.h"
#include "client/progression/tours/TourManager.h"
#include "client/ui/view/ViewStateTracker.h"

// A node that knows its tour.
template <class T, class Base = BTBehavior>
struct NodeOf : Base {
  explicit NodeOf(T& tour) : tour(tour) {}
  T& tour;
};

// One that the player has the usual time for, from when it begins.
template <class T>
struct StepOf : NodeOf<T> {
  using NodeOf<T>::NodeOf;
  void Initialize() override { TourManager::Instance().ResetTimout(); }
};

// What the player sees: nothing, before the game has begun.
inline const ReactiveViewLayer::ViewStateTracker& TourView() {
  using ReactiveViewLayer::ViewStateTracker;
  static const ViewStateTracker& nothing = *new ViewStateTracker;
  const ViewStateTracker* views = ViewStateTracker::Instance();
  return views ? *views : nothing;
}
