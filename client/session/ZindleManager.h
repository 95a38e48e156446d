#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "client/sdk/hub/SubSystem.h"
#include "client/sdk/hub/Updatable.h"
#include "client/session/ZindleAPI.h"

// Sends the player's commands to the game server, in order, and shows their effect immediately. If the server refuses
// one, nothing is undone here: its effect stays until a push or the next login corrects it.
class ZindleManager : public Hux::Zentro::SubSystem, public Hux::Zentro::Updatable {
 public:
  // Applies a command here, and sends it if it took effect:
  //
  //   ZindleManager::QueueCommand(std::make_shared<Zindle::Region::MoveBuilding>(base, building, pos));
  //
  // Throws what the command throws. Commands that it queues in its ExecuteClient are sent after it. Without a session
  // nothing happens, so that one player's screens can't give commands for the next player.
  static void QueueCommand(std::shared_ptr<ZindleCommand> command);
  // Like QueueCommand, for commands that a tap gives. The screen may be out of date, so an exception is only logged as
  // a warning. Returns false if the command had no effect; the screen should then refresh.
  static bool TryCommand(std::shared_ptr<ZindleCommand> command);
  static void QueueCommandServerOnly(std::shared_ptr<ZindleCommand> command);  // sends it without applying it here
  void Flush() { dispatchCommands(); }
  // Handles the refusal of a request, other than a command, whose change was already applied here. Shows the error, and
  // undoes the change by fetching the player's data again. Does nothing if `session`, in which the change was made, is
  // over.
  void OnRefused(const std::string& error, int session) const;
  void RefetchPlayerData(int session) const;  // does nothing if this session is over

  void Initialize(const Hux::Zentro::Config& config) override;
  void Connect() override { SetState(Hux::Zentro::SubSystemState::Connected); }
  void Disconnect(bool /*isLogout*/) override { SetState(Hux::Zentro::SubSystemState::Disconnected); }
  void Update() override {}

 private:
  bool queueCommand(const std::shared_ptr<ZindleCommand>& command, bool skipClient);  // returns whether it took effect
  void dispatchCommands();

  std::optional<ZindleAPI> _api;
  std::vector<std::shared_ptr<ZindleCommand>> m_commands;
  int m_entryCount = 0;  // nesting depth of commands that queue others
};
