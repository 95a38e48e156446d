#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

// The messages of FrayMemos.fbs that clients and the backend's lobbies exchange, as Base64 within JSON. Read returns
// nullopt for damaged ones.
namespace FrayMemos {

struct PingMemo {
  std::string uuidQueryId;
  std::int64_t uidSender = 0;
  std::int64_t tsQuerySentMillis = 0, tsQueryRecvMillis = 0, tsReplySentMillis = 0;

  std::string Write() const;
  static std::optional<PingMemo> Read(std::string_view base64);
};

struct SponsorMemo {
  std::int64_t uidSponsor = 0;

  std::string Write() const;
  static std::optional<SponsorMemo> Read(std::string_view base64);
};

struct LobbyMemo {
  struct Party {
    std::string uuidPlayer;
    std::int32_t armyDeckId = 0;
    bool flagIsReady = false;
  };
  using Squad = std::array<std::optional<Party>, 3>;

  std::string uuidFrayId;
  std::int64_t uidSponsor = 0;
  std::int64_t tymCreatedEpochSecs = 0;
  std::array<Squad, 2> squads;  // the eastern and the western squad
  bool flagAllianceOnly = false;
  std::string frayLifecycle;

  std::string Write() const;
  static std::optional<LobbyMemo> Read(std::string_view base64);
};

}  // namespace FrayMemos
