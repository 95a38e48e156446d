#pragma once

#include <string>
#include <utility>

#include "client/session/ZindleCommand.h"
#include "engine/core/Math.h"

// What becomes of the player's quests.
namespace Zindle::Quest {

struct QuestCommand : ZindleCommand {
  std::string questId;

  explicit QuestCommand(std::string questId) : questId(std::move(questId)) {}
  static void describe(auto& type) { Fields<&QuestCommand::questId>(type); }
};

struct StartQuest : QuestCommand {  // somebody offers it from now on
  std::string giverId;

  StartQuest(std::string questId, std::string giverId)
      : QuestCommand(std::move(questId)), giverId(std::move(giverId)) {}
  bool ExecuteClient() override;
  static void describe(auto& type) {
    QuestCommand::describe(type);
    Fields<&StartQuest::giverId>(type);
  }
};

struct AcceptQuest : QuestCommand {  // the player has heard what it is about
  using QuestCommand::QuestCommand;
  bool ExecuteClient() override;
};

struct CompleteQuest : QuestCommand {  // he takes what it brings
  std::string baseId;
  engine::Vector3 dooberPos;  // on the screen, from where rewards fly

  CompleteQuest(std::string questId, const engine::Vector3& dooberPos);
  bool ExecuteClient() override;
  static void describe(auto& type) {
    QuestCommand::describe(type);
    Fields<&CompleteQuest::baseId, &CompleteQuest::dooberPos>(type);
  }
};

struct CompleteQuestRequirement : QuestCommand {  // he has more of something, or less
  std::string reqName;

  CompleteQuestRequirement(std::string questId, std::string reqName)
      : QuestCommand(std::move(questId)), reqName(std::move(reqName)) {}
  bool ExecuteClient() override;
  static void describe(auto& type) {
    QuestCommand::describe(type);
    Fields<&CompleteQuestRequirement::reqName>(type);
  }
};

// For developers: it is done, or all begin anew up to that one.
struct Debug_CompleteQuest : QuestCommand {
  using QuestCommand::QuestCommand;
  bool ExecuteClient() override;
};
struct Debug_ResetToQuest : QuestCommand {
  using QuestCommand::QuestCommand;
  bool ExecuteClient() override;
};

}  // namespace Zindle::Quest
