#pragma once

#include <string>
#include <utility>

#include "client/session/ZindleCommand.h"
#include "engine/core/Math.h"

// Commands for the player's quests.
namespace Zindle::Quest {

struct QuestCommand : ZindleCommand {
  std::string questId;

  explicit QuestCommand(std::string questId) : questId(std::move(questId)) {}
  static void describe(auto& type) { Fields<&QuestCommand::questId>(type); }
};

struct StartQuest : QuestCommand {  // makes the quest's giver offer it
  std::string giverId;

  StartQuest(std::string questId, std::string giverId)
      : QuestCommand(std::move(questId)), giverId(std::move(giverId)) {}
  bool ExecuteClient() override;
  static void describe(auto& type) {
    QuestCommand::describe(type);
    Fields<&StartQuest::giverId>(type);
  }
};

struct AcceptQuest : QuestCommand {  // confirms that the player has heard what the quest is about
  using QuestCommand::QuestCommand;
  bool ExecuteClient() override;
};

struct CompleteQuest : QuestCommand {  // collects the rewards
  std::string baseId;
  engine::Vector3 dooberPos;  // screen position from which the rewards fly; not part of the request

  CompleteQuest(std::string questId, const engine::Vector3& dooberPos);
  bool ExecuteClient() override;
  static void describe(auto& type) {
    QuestCommand::describe(type);
    Fields<&CompleteQuest::baseId>(type);
  }
};

struct CompleteQuestRequirement : QuestCommand {  // updates the counter of a requirement
  std::string reqName;

  CompleteQuestRequirement(std::string questId, std::string reqName)
      : QuestCommand(std::move(questId)), reqName(std::move(reqName)) {}
  bool ExecuteClient() override;
  static void describe(auto& type) {
    QuestCommand::describe(type);
    Fields<&CompleteQuestRequirement::reqName>(type);
  }
};

// ---- For developers

struct Debug_CompleteQuest : QuestCommand {
  using QuestCommand::QuestCommand;
  bool ExecuteClient() override;
};
struct Debug_ResetToQuest : QuestCommand {  // forgets all quests; only the server uses the id
  using QuestCommand::QuestCommand;
  bool ExecuteClient() override;
};

}  // namespace Zindle::Quest
