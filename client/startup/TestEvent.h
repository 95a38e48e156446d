#pragma once

#include <string_view>

#include "client/ui/view/Dispatcher.h"
#include "engine/core/Entry.h"

// An action that the game can dispatch at startup instead of entering a mode, for developers who work on its handlers:
// ./play --developer event:ProgressShowSplashLogo
//
//   const TestEvent<ProgressShowSplashLogo> logo("ProgressShowSplashLogo");
struct AnyTestEvent : engine::Entry<AnyTestEvent> {
  void (*const dispatch)();

 protected:
  AnyTestEvent(std::string_view name, void (*dispatch)()) : Entry(name), dispatch(dispatch) {}
};

template <class T>
struct TestEvent : AnyTestEvent {
  explicit TestEvent(std::string_view name)
      : AnyTestEvent(name, [] { ReactiveViewLayer::Dispatcher::Dispatch(T()); }) {}
};
