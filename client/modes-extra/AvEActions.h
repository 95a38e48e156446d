#pragma once

#include <memory>

namespace AvE {
struct InstanceData;
}

struct SetInstanceData {  // the run that the player looks at; null: none
  std::shared_ptr<AvE::InstanceData> instanceData;
};
