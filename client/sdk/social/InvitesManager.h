#pragma once

#include <string>
#include <vector>

#include "client/sdk/hub/ManagerShell.h"
#include "engine/core/Json.h"

namespace Hux::Zentro {

// Holds invitations and requests for help, sent and received.
class InvitesManager : public UpdatableShell {
 public:
  // What an answer says of the invitations that it is for. It holds none yet.
  static engine::Json BuildAnswerInviteData(const std::vector<std::string>& /*inviteIds*/) {
    return engine::Json::List();
  }
};

}  // namespace Hux::Zentro
