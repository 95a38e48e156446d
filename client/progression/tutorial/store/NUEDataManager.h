#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>

#include "client/rules/progression/NUEData.h"
#include "client/sdk/hub/SubSystem.h"
#include "client/session/PlayerDataAPI.h"

class ClientContinentContext;
enum class HUDVisibilityFlags : std::int64_t;

// Holds the player's progress in the tutorial. The backend owns the record. During a session there is only one copy
// here: the tutorial changes it, and updates from the backend are written into it.
class NUEDataManager : public Hux::Zentro::SubSystem {
 public:
  using Record = std::shared_ptr<NUEData>;

  const Record& Data() const { return nueData; }  // null until the record has arrived; until then there is no tutorial
  static Record Current();                        // returns Data() of the hub's manager; null if there is none
  static Record Tutorial();                       // like Current(), but null if the tutorial is not enabled
  static bool HasActiveModule();

  // Returns what the HUD may show while no step says otherwise.
  HUDVisibilityFlags GetCurrentHUDVisibilityFlags(const ClientContinentContext* context) const;

  Hux::Action<const Record&> OnNUEDataChanged;  // another module is running, or the whole record may have changed
  Hux::Action<const Record&> OnFetchNUEDataComplete;

  void Sync(Hux::Action<const Record&> callback);  // after a failure, the callback receives the current record

  void Initialize(const Hux::Zentro::Config& config) override;
  void Startup() override;
  void Connect() override;
  void Disconnect(bool isLogout) override;
  void Async(const std::string& message, const Json& payload) override;

 private:
  void UpdateRecord(NUEData progress);
  void OnFetched(const std::string& error, const Json& table);

  Record nueData;
  std::optional<PlayerDataAPI> _api;
};
