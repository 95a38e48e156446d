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

// Knows how far the player has come in the tutorial. The backend owns the record. There is one from the start of a
// session on: the tutorial goes on in it, and what the backend sends is written there.
class NUEDataManager : public Hux::Zentro::SubSystem {
 public:
  using Record = std::shared_ptr<NUEData>;

  const Record& Data() const { return nueData; }  // null before the first one has come: no tutorial
  static Record Current();                        // the same for who need not know the manager
  static Record Tutorial();                       // the player's; null without one, also when it is not enabled
  static bool HasActiveModule();                  // whether a part of it runs now

  // What the HUD may show while no step says otherwise.
  HUDVisibilityFlags GetCurrentHUDVisibilityFlags(const ClientContinentContext* context) const;

  Hux::Action<const Record&> OnNUEDataChanged;  // another module runs now, or everything may differ
  Hux::Action<const Record&> OnFetchNUEDataComplete;

  void Sync(Hux::Action<const Record&> callback);  // hears the record there is, also after a failure

  void Initialize(const Hux::Zentro::Config& config) override;
  void Startup() override;
  void Connect() override;
  void Disconnect(bool isLogout) override;
  void Async(const std::string& message, const Json& payload) override;

 private:
  void Take(NUEData progress);
  void OnFetched(const std::string& error, const Json& table);

  Record nueData;
  std::optional<PlayerDataAPI> _api;
};
