#pragma once

#include <cstdint>

// Actions by which screens request changes of alliances and inform each other.
namespace AllianceActions {

struct TryToJoinAlliance {
  std::int64_t aid = 0;
};
struct RequestJoinAlliance {  // its leaders decide
  std::int64_t aid = 0;
};
struct AllianceJoined {  // by the local player
  std::int64_t aid = 0;
};
struct AllianceQuit {};
struct ShowEditDetails {};
struct ShowCreateDetails {};
struct SwitchAlliance {};  // opens the search for another one

}  // namespace AllianceActions
