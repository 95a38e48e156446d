#pragma once

#include <cstdint>

// What screens want of alliances, and what they tell each other.
namespace AllianceActions {

struct TryToJoinAlliance {
  std::int64_t aid = 0;
};
struct RequestJoinAlliance {  // its leaders decide
  std::int64_t aid = 0;
};
struct AllianceJoined {  // the player has
  std::int64_t aid = 0;
};
struct AllianceQuit {};
struct ShowEditDetails {};
struct ShowCreateDetails {};
struct SwitchAlliance {};  // shows others

}  // namespace AllianceActions
