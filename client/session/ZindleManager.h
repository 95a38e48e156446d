#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "client/sdk/hub/SubSystem.h"
#include "client/sdk/hub/Updatable.h"
#include "client/session/ZindleAPI.h"

// Sends the player's commands to the game server, in order, and shows their effect at once. When the server refuses
// one, the player is told, and what he owns, his bases, commanders, units and the campaign are asked for anew. The rest
// stays as it is here until the server's pushes, or the next login, tell otherwise.
class ZindleManager : public Hux::Zentro::SubSystem, public Hux::Zentro::Updatable {
 public:
  // ZindleManager::QueueCommand(std::make_shared<Zindle::Region::MoveBuilding>(base, building, pos)) throws what the
  // command does. One that is queued by another's ExecuteClient leaves after it. Without a session nothing happens: the
  // screens of one player must not command the next.
  static void QueueCommand(std::shared_ptr<ZindleCommand> command);
  // The same for what a player taps: his screen may be behind, so a refusal is no fault. It is logged as a warning, and
  // false says that it had no effect, and the screen should show what is true now.
  static bool TryCommand(std::shared_ptr<ZindleCommand> command);
  static void QueueCommandServerOnly(std::shared_ptr<ZindleCommand> command);  // without its effect here
  void Flush() { dispatchCommands(); }
  // For what is asked for in other ways, and has had its effect here: that is taken back, unless its session is over.
  void OnRefused(const std::string& error, int session) const;  // tells the player too
  void TakeBack(int session) const;

  void Initialize(const Hux::Zentro::Config& config) override;
  void Connect() override { SetState(Hux::Zentro::SubSystemState::Connected); }
  void Disconnect(bool /*isLogout*/) override { SetState(Hux::Zentro::SubSystemState::Disconnected); }
  void Update() override {}

 private:
  bool queueCommand(const std::shared_ptr<ZindleCommand>& command, bool skipClient);  // whether it had its effect
  void dispatchCommands();

  std::optional<ZindleAPI> _api;
  std::vector<std::shared_ptr<ZindleCommand>> m_commands;
  int m_entryCount = 0;  // commands that are just being queued, one within the other
};
