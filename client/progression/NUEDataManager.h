#pragma once

#include <memory>
#include <optional>
#include <string>

#include "client/rules/progression/NUEData.h"
#include "client/sdk/hub/SubSystem.h"
#include "client/session/PlayerDataAPI.h"

// Knows how far the player has come in the tutorial. The backend owns the record; one that it sends takes the place of
// the old one, which stays with those who hold it.
class NUEDataManager : public Hux::Zentro::SubSystem {
 public:
  using Record = std::shared_ptr<NUEData>;

  const Record& Data() const { return nueData; }  // null before the first one has come: no tutorial
  static Record Tutorial();                       // the player's; null without one, also when it is not enabled
  static bool HasActiveModule();                  // whether a part of it runs now

  Hux::Action<const Record&> OnNUEDataChanged;  // another record counts now
  Hux::Action<const Record&> OnFetchNUEDataComplete;

  void Sync(Hux::Action<const Record&> callback);  // hears the record there is, also after a failure

  void Initialize(const Hux::Zentro::Config& config) override;
  void Startup() override { nueData = nullptr; }
  void Connect() override;
  void Disconnect(bool isLogout) override;
  void Async(const std::string& message, const Json& payload) override;

 private:
  void OnFetched(const std::string& error, const Json& table);

  Record nueData;
  std::optional<PlayerDataAPI> _api;
};
