/*
 * Pairs each subscription with a closure that undoes it, so that an owner's handlers are removed
 * together with the owner.
 */
#pragma once

#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "client/sdk/hub/Hub.h"
#include "client/world/data/PortalManager.h"

// Subscribes to messages of the world server until it is stopped or destroyed:
//
//   messages_.Subscribe<WorldShared::RallyStartedMessage>("rallyStarted", {this, &RallyStore::OnRallyStarted});
class PortalListening {
 public:
  PortalListening() = default;
  ~PortalListening() { Stop(); }
  PortalListening(const PortalListening&) = delete;
  PortalListening& operator=(const PortalListening&) = delete;

  template <class T>
  void Subscribe(const std::string& type, const PortalManager::MessageHandler<T>& handler) {
    auto* portal = Hux::Zentro::Hub::Find<PortalManager>();
    if (!portal) return;
    portal->Subscribe(type, handler);
    // Copies the handler, because the manager compares it with the stored one before removing it,
    // and finds the manager anew, since it may be gone by then.
    unsubscribers_.push_back([type, handler] {
      if (auto* portal = Hux::Zentro::Hub::Find<PortalManager>()) portal->Unsubscribe(type, handler);
    });
  }
  void Stop() {
    // The list is emptied before the calls, so a second Stop does nothing.
    for (const auto& unsubscribe : std::exchange(unsubscribers_, {})) unsubscribe();
  }

 private:
  std::vector<std::function<void()>> unsubscribers_;
};
