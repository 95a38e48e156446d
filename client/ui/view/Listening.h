#pragma once

#include <functional>
#include <utility>
#include <vector>

#include "client/sdk/hub/Hub.h"

namespace Hux {

// Lets windows and view components subscribe to events; the subscriptions end with them:
//
//   Listen<BaseManager>(&BaseManager::onBaseUpdated, &HarvesterPopup::OnBaseUpdated);
//   Listen(NoxInventoryListener::OnInventoryChange, &HarvesterPopup::OnInventoryChange);
class Listening {
 protected:
  Listening() = default;
  ~Listening() { StopListening(); }
  Listening(const Listening&) = delete;
  Listening& operator=(const Listening&) = delete;

  // Subscribes to an event of a hub manager. Does nothing if that manager doesn't exist at the moment.
  template <class M, class Event, class Source, class Owner, class... Parameters>
  void Listen(Event Source::*event, void (Owner::*method)(Parameters...)) {
    M* manager = Zentro::Hub::Find<M>();
    if (!manager) return;
    const Event callback(static_cast<Owner*>(this), method);
    manager->*event += callback;
    unsubscribers_.push_back([event, callback] {
      if (M* manager = Zentro::Hub::Find<M>()) manager->*event -= callback;
    });
  }
  // Subscribes to an event that outlives the screen.
  template <class Event, class Owner, class... Parameters>
  void Listen(Event& event, void (Owner::*method)(Parameters...)) {
    const Event callback(static_cast<Owner*>(this), method);
    event += callback;
    unsubscribers_.push_back([&event, callback] { event -= callback; });
  }

  void StopListening() {
    for (const auto& unsubscribe : std::exchange(unsubscribers_, {})) unsubscribe();
  }

 private:
  std::vector<std::function<void()>> unsubscribers_;
};

}  // namespace Hux
