#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "client/startup/IStartFrag.h"

namespace engine {
class WebRequest;
}

namespace WylApp {

enum enClientCompat { COMPAT_ClientOkay = 0, COMPAT_ServerMaint = 1, COMPAT_ClientOutdated = 2 };

// What the backend's status page says: lines such as "tag: LOCAL", "mode: maintenance" and "dev_version: 120".
struct CompatVersionInfo {
  bool isLocalServer = false;
  bool isServerMaintenance = false;
  std::int32_t verClientChangelist = 0;          // of this client
  std::int32_t verServerExplicitChangelist = 0;  // the first version on the page; 0: none
  std::vector<std::int32_t> listValidChangelists;

  static CompatVersionInfo ParseForSingle(std::string_view page, std::int32_t clientChangelist);
  enClientCompat CheckVersionReasonable() const;
};

// Checks the backend's status page for maintenance, which stops the startup. Requests the page until it arrives.
class StartFrag_CheckClientVersion : public IStartFrag {
 public:
  static inline bool ENABLE_VERSION_CHECK = false;

  void StartFrag_Init(StartupSequencer& cogStartSeq) override;
  void StartFrag_Enter(StartupSequencer& cogStartSeq) override;
  bool StartFrag_UpdateUntilDone(StartupSequencer& cogStartSeq, float dt) override;

 private:
  static constexpr int TIMEOUT_THRESH = 5;  // in seconds

  void BeginQuery();

  std::shared_ptr<engine::WebRequest> taskQueryServer;  // null unless a request is pending
  bool isMaintenance_ = false;                          // the player has to restart the game
};

}  // namespace WylApp
