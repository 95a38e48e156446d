/*
 * Ties subscriptions to the lifetime of the listening object: Listen adds a callback and stores
 * the call that removes it, and StopListening runs the stored calls.
 */
#pragma once

#include <functional>
#include <utility>
#include <vector>

#include "client/world/input/InputManager.h"

// Listens to input events, until it is destroyed or stops listening:
//
//   Listen(&InputEventDispatcher::OnTap, &CombatUIManager::OnTap);
class InputListening {
 protected:
  InputListening() = default;
  ~InputListening() { StopListening(); }
  InputListening(const InputListening&) = delete;
  InputListening& operator=(const InputListening&) = delete;

  template <class Event, class Owner, class... Parameters>
  void Listen(Event InputEventDispatcher::*event, void (Owner::*method)(Parameters...)) {
    // Without a manager nothing is subscribed, and nothing is retried later.
    const engine::Ref<InputManager> input = input_ ? input_ : engine::Ref<InputManager>(InputManager::Instance());
    if (!input) return;
    const Event callback(static_cast<Owner*>(this), method);
    input->EventDispatcher().*event += callback;
    // Keeps the manager that was used here, so a later UseInputManager doesn't redirect the
    // removal. The manager may be gone by then.
    unsubscribeCalls_.push_back([input, event, callback] {
      if (input) input->EventDispatcher().*event -= callback;
    });
  }

  // Listens to `input` instead of InputManager::Instance().
  void UseInputManager(InputManager* input) { input_ = input; }

  void StopListening() {
    // Empties the list first, so a second call does nothing.
    for (const auto& end : std::exchange(unsubscribeCalls_, {})) end();
  }

 private:
  engine::Ref<InputManager> input_;
  std::vector<std::function<void()>> unsubscribeCalls_;
};
