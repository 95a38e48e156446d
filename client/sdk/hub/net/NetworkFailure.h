#pragma once

#include <array>
#include <cstdint>
#include <string_view>
#include <utility>

namespace Hux::Net {

// Why a request or a connection failed.
enum class NetworkFailure : std::int32_t {
  None = 0,
  Unknown = -1,
  BadUrl = -1000,
  TimedOut = -1001,  // or the connection was lost
  CannotConnectToHost = -1004,
  DNSLookupFailed = -1006,
  BadServerResponse = -1011,
  SecureConnectionFailed = -1200,
};
// The values are too far apart for names to be found automatically.
inline auto EnumNames(NetworkFailure) {
  using enum NetworkFailure;
  using Name = std::pair<std::string_view, NetworkFailure>;
  return std::to_array<Name>({{"SecureConnectionFailed", SecureConnectionFailed},
                              {"BadServerResponse", BadServerResponse},
                              {"DNSLookupFailed", DNSLookupFailed},
                              {"CannotConnectToHost", CannotConnectToHost},
                              {"TimedOut", TimedOut},
                              {"BadUrl", BadUrl},
                              {"Unknown", Unknown},
                              {"None", None}});
}

}  // namespace Hux::Net
