/*
 * Applies the player's commands on this client and then sends them to the game server. The static
 * functions lead to queueCommand, which collects the commands in `m_commands` while they run. When
 * the outermost call ends, dispatchCommands sends them one by one and hands each reply to its
 * command. After a refusal, the local data can be fetched again, because the change was already
 * made here.
 */
#include "client/session/ZindleManager.h"

#include <algorithm>
#include <stdexcept>

#include "client/army/CommanderManager.h"
#include "client/fx/FloatingTextManager.h"
#include "client/kernel/WylLogger.h"
#include "client/progression/campaign/CampaignManager.h"
#include "client/region/BaseManager.h"
#include "client/sdk/goods/InventoryManager.h"
#include "client/sdk/goods/ResourcesManager.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/PlayerDataManager.h"
#include "client/session/RefusalText.h"
#include "client/ui/kit/StyleGuide.h"
#include "engine/core/Log.h"

namespace {

ZindleManager& TheManager() {
  if (auto* manager = Hux::Zentro::Hub::Find<ZindleManager>()) return *manager;
  throw std::logic_error("Cannot send a command: the hub does not exist yet");
}

}  // namespace

void ZindleManager::QueueCommand(std::shared_ptr<ZindleCommand> command) {
  TheManager().queueCommand(command, /*skipClient=*/false);
}
bool ZindleManager::TryCommand(std::shared_ptr<ZindleCommand> command) {
  const std::string name = command->ClassName();
  try {
    // Looks up the manager inside the try block, so a missing hub also ends in a warning and
    // false.
    return TheManager().queueCommand(command, /*skipClient=*/false);
  } catch (const std::exception& error) {
    engine::log::Warning("{} was refused: {}", name, error.what());
    return false;
  }
}

void ZindleManager::QueueCommandServerOnly(std::shared_ptr<ZindleCommand> command) {
  TheManager().queueCommand(command, /*skipClient=*/true);
}

// dispatchCommands uses `_api` without a check, so this has to run before the first command is
// sent.
void ZindleManager::Initialize(const Hux::Zentro::Config&) { _api.emplace(*Hub().ApiEndPoint()); }

bool ZindleManager::queueCommand(const std::shared_ptr<ZindleCommand>& command, bool skipClient) {
  WylCommon::WylLogger::GetLogger<ZindleManager>().Info("QueueCommand {0}", command->ClassName());
  command->ClassDescription();  // throws for commands that can't be sent, before they take effect
  // Comes before ExecuteClient, so that nothing changes here that the server would not hear of.
  if (State() != Hux::Zentro::SubSystemState::Connected) {
    engine::log::Warning("{} was dropped: no player is logged in", command->ClassName());
    return false;
  }
  // Counts nested calls, because ExecuteClient may queue further commands. Those only join the
  // list, and the outermost call sends everything.
  ++m_entryCount;
  // Added before it runs, so that it is sent ahead of the commands it queues: if A queues B, the
  // order is A, B.
  m_commands.push_back(command);
  bool isWanted = skipClient;
  std::exception_ptr failure;
  try {
    // An exception must not leave here directly, or the count would never return to 0 and no later
    // command would be sent.
    isWanted = isWanted || command->ExecuteClient();
  } catch (...) {
    failure = std::current_exception();
  }
  // Removes just this command. Those it has queued stay in the list.
  if (!isWanted) std::erase(m_commands, command);
  // Sends even after a failure, because commands that this one has queued have already taken effect here.
  if (--m_entryCount == 0) {
    if (failure) {
      // Guarded, so that trouble with sending doesn't replace the failure that the caller is about
      // to receive.
      engine::Guarded("sending commands", [&] { dispatchCommands(); });
    } else {
      dispatchCommands();
    }
  }
  if (failure) std::rethrow_exception(failure);
  return isWanted;
}

void ZindleManager::dispatchCommands() {
  // Empties the member first. A command queued during the sending then starts a new list and
  // doesn't change the one in this loop.
  const auto commands = std::exchange(m_commands, {});
  // Checks all commands before the first is sent, so that a group is not sent in part.
  for (const auto& command : commands) {
    if (command->uid == 0) throw std::logic_error("UID = 0 for cmd = " + command->ClassName());
  }
  for (const auto& command : commands) {
    // Holds a shared pointer, which keeps the command alive until its reply arrives.
    const auto onReply = [command](const std::string& err, const Json& data) {
      const Json& reply = data[command->tid];
      // A command without a table of its own in the reply gets a null value, as it does after an
      // error.
      command->HandleResponse(err, reply.IsTable() ? reply : Json());
      if (!err.empty() && command->onRefused) command->onRefused();
    };
    // Guards each command separately, so that one failure doesn't keep the others from being sent.
    engine::Guarded("sending a command", [&] { _api->ExecuteCommand(*command, onReply); });
  }
}

void ZindleManager::OnRefused(const std::string& error, int session) const {
  // A refusal from an earlier session says nothing about the player who is logged in now.
  if (session != Hub().Session()) return;
  engine::log::Warning("The backend refused a command: {}", error);
  FloatingTextManager::SpawnTextUI(RefusalText(error), StyleGuide::red());
  RefetchPlayerData(session);
}

void ZindleManager::RefetchPlayerData(int session) const {
  if (session != Hub().Session()) return;
  if (auto* resources = Hub().ResourcesManager) resources->Fetch();
  if (auto* inventory = Hub().InventoryManager) inventory->Sync();
  if (auto* commanders = Hub().GetManager<CommanderManager>()) commanders->Sync({});
  if (auto* player = PlayerDataManager::Instance()) player->Sync({});
  // Notifies only when the new data has arrived, so that listeners don't read the old state.
  if (auto* bases = Hub().GetManager<BaseManager>()) bases->Sync([bases](const auto&) { bases->Notify(); });
  if (auto* campaign = Hub().GetManager<CampaignManager>()) campaign->Sync();
}
