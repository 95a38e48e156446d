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

inline const ReactiveViewLayer::ViewStateTracker& TourView() { return *ReactiveViewLayer::ViewStateTracker::Instance(); }
