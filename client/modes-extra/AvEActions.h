#pragma once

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
