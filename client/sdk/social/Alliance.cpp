#include "client/sdk/social/Alliance.h"

#include <algorithm>

#include "client/sdk/hub/Hub.h"

namespace Hux::Zentro {

const AllianceMember* Alliance::GetLocalMember() const {
  const Hub* hub = Hub::Instance();
  const auto found = std::ranges::find(members, Id(hub ? hub->LocalUserId() : 0), &AllianceMember::uid);
  return found == members.end() ? nullptr : &*found;
}

}  // namespace Hux::Zentro
