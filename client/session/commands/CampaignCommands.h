#pragma once

#include <cstdint>
#include <string>
#include <utility>

#include "client/session/ZindleCommand.h"

// The player's commands for results and rewards in the campaign.
namespace Zindle::Campaign {

// Reports the end of a battle, which only this client has simulated.
struct EndCombat : ZindleCommand {
  struct CombatData {
    std::string commander0;  // the player's commander
    std::int32_t level0 = 0;
    std::string commander1;
    std::int32_t level1 = 0;
    std::int32_t result = 0;  // 1: won, 2: lost, 3: a tie

    static void describe(auto& type) {
      Fields<&CombatData::commander0, &CombatData::level0, &CombatData::commander1, &CombatData::level1,
             &CombatData::result>(type);
    }
  };

  std::string nid, battleKnobId;
  std::int32_t nidHash = 0;
  std::int32_t oldScore = 0;  // the node's stars before the battle; not sent, because the server knows them
  std::int32_t score = 0;
  bool chapterEnd = false;  // whether this victory completed the chapter
  CombatData combatData;

  EndCombat(std::string nid, std::string battleKnobId, std::int32_t oldScore, std::int32_t score, bool chapterEnd,
            CombatData combatData, std::int32_t nidHash)
      : nid(std::move(nid)),
        battleKnobId(std::move(battleKnobId)),
        nidHash(nidHash),
        oldScore(oldScore),
        score(score),
        chapterEnd(chapterEnd),
        combatData(std::move(combatData)) {}
  bool ExecuteClient() override;
  void HandleResponse(const std::string& err, const engine::Json& data) override;
  static void describe(auto& type) {
    Fields<&EndCombat::nid, &EndCombat::battleKnobId, &EndCombat::nidHash, &EndCombat::score, &EndCombat::chapterEnd,
           &EndCombat::combatData>(type);
  }
};

struct UpdatePending : ZindleCommand {  // marks a node's new stars as seen
  std::string nid;

  explicit UpdatePending(std::string nid) : nid(std::move(nid)) {}
  bool ExecuteClient() override;
  static void describe(auto& type) { Fields<&UpdatePending::nid>(type); }
};

struct CollectAll : ZindleCommand {  // collects the daily income from mastered nodes
  std::int32_t tz = 0;

  bool ExecuteClient() override;
  static void describe(auto& type) { Fields<&CollectAll::tz>(type); }
};

struct CollectChapterReward : ZindleCommand {
  std::string chapterId;

  explicit CollectChapterReward(std::string chapterId) : chapterId(std::move(chapterId)) {}
  bool ExecuteClient() override;
  static void describe(auto& type) { Fields<&CollectChapterReward::chapterId>(type); }
};

struct DebugSetState : ZindleCommand {  // for developers: sets a node's stars
  std::string nid;
  std::int32_t score = 0;

  DebugSetState(std::string nid, std::int32_t score) : nid(std::move(nid)), score(score) {}
  bool ExecuteClient() override;
  static void describe(auto& type) { Fields<&DebugSetState::nid, &DebugSetState::score>(type); }
};

struct DebugCompleteCollectAllTimer : ZindleCommand {  // for developers: sets the time of the last collection to now
  bool ExecuteClient() override;
};

}  // namespace Zindle::Campaign
