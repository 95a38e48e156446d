#pragma once

#include <cstdint>

// Actions by which screens request changes of alliances and inform each other.
namespace AllianceActions {

struct TryToJoinAlliance {
  std::int64_t aid = 0;
};
struct RequestJoinAlliance {  // the alliance's leaders decide
  std::int64_t aid = 0;
};
struct AllianceJoined {  // the local player has joined
  std::int64_t aid = 0;
};
struct AllianceQuit {};  // the local player has left
struct ShowEditDetails {};
struct ShowCreateDetails {};
struct SwitchAlliance {};  // opens the search for another alliance
struct ShowPermissions {};

// Changes of a member's rank, and removal of a member.
struct PromoteUser {
  std::int64_t uid = 0;
};
struct DemoteUser {
  std::int64_t uid = 0;
};
struct KickUser {
  std::int64_t uid = 0;
};
struct BecomeAllianceLeader {};

}  // namespace AllianceActions
