#pragma once

#include <memory>

#include "client/sdk/hub/ManagerShell.h"
#include "client/sdk/social/Alliance.h"

namespace Hux::Zentro {

// Holds the player's alliance, and those that were searched for.
class AlliancesManager : public UpdatableShell {
 public:
  struct AllianceDB {
    std::shared_ptr<Alliance> currentAlliance;  // the player's; null without one
    bool IsInAlliance() const { return currentAlliance != nullptr; }
  } DB;

  using LocalUserEvent = Action<const std::shared_ptr<Alliance>&>;
  LocalUserEvent OnLocalUserLeft, OnLocalUserKicked;  // with the alliance that the player was in
  LocalUserEvent OnLocalUserChangedAlliance;          // with the new one; null without

  // Asks the members of the player's alliance for an item. The callback hears an error, or "" with what is known now.
  void RequestItemHelp(Id /*uid*/, Id /*aid*/, std::string_view /*itemId*/,
                       const Action<const std::string&, const AllianceDB&>& callback) {
    callback("no alliance", DB);
  }
  // Fetches all of it. The callback hears the same.
  void Refresh(const Action<const std::string&, const AllianceDB&>& callback) { callback("no alliance", DB); }
};

}  // namespace Hux::Zentro
