#pragma once

#include <memory>
#include <string>
#include <vector>

#include "client/army/commanders/CommanderData.h"
#include "client/core/runtime/Action.h"
#include "client/sdk/hub/ManagerShell.h"

// Holds the player's commanders.
class CommanderManager : public Hux::Zentro::SubSystemShell {
 public:
  using CommanderList = std::vector<std::shared_ptr<CommanderData>>;

  const CommanderList& Commanders() const { return commanders; }  // in the order in which they came
  Hux::Action<> OnCommandersChange;

  void Connect() override;

 private:
  void Sync();
  void OnFetchedCommanders(const std::string& error, const Json& fetched);

  CommanderList commanders;
};
