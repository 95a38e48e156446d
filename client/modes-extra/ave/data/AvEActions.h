#pragma once

#include <cstdint>
#include <memory>
#include <string>

// What happens in the mode that the members of an alliance play together.
namespace AvE {

struct InstanceData;

// ---- The mode comes and goes

struct SetInstanceData {  // the map that the player looks at; null: none
  std::shared_ptr<AvE::InstanceData> instanceData;
};
struct ModeReady {};  // its scene is there
struct ModeShutdown {};
struct IntroTransitionComplete {};  // the film with which a run begins is over
struct TransitionFromCombat {       // the player is back on the map, and has seen it
  std::shared_ptr<AvE::InstanceData> instanceData;
};

// ---- What has happened there while the player was away

struct StartReplay {  // keeps it ready
  std::int32_t startTS = 0;
};
struct PlayReplay {};
struct ReplayComplete {};

// ---- Rewards

struct SelectReward {  // that the player has chosen of those that a battle or a place has offered
  std::string instanceId;
  std::int32_t nodeId = 0;
  std::int32_t rewardIndex = 0;
};
struct SelectBuffOpened {};  // he sees them

struct CommanderHealthChanged {
  std::string commanderId;
};

}  // namespace AvE

struct StartAvEBattle {
  std::string commanderId, deckId;
};
