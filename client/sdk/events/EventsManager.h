#pragma once

#include "client/sdk/hub/ManagerShell.h"

namespace Hux::Zentro {

// Holds the events that are on, with their scores and prizes.
class EventsManager : public AutoRefreshingShell {
 public:
  EventsManager() : AutoRefreshingShell("events", 3) {}
  bool HasEvent(std::string_view /*id*/) const { return false; }
};

}  // namespace Hux::Zentro
