#pragma once

#include <cstdint>
#include <memory>
#include <string>

namespace AvE {
struct InstanceData;
struct CommanderHealthChanged {
  std::string commanderId;
};
}  // namespace AvE

struct SetInstanceData {  // the run that the player looks at; null: none
  std::shared_ptr<AvE::InstanceData> instanceData;
};
struct StartAvEBattle {
  std::string commanderId, deckId;
};
struct SelectReward {  // that the player has chosen of those that a battle or a place has offered
  std::string instanceId;
  std::int32_t nodeId = 0;
  std::int32_t rewardIndex = 0;
};
struct SelectBuffOpened {};  // he sees them
