#pragma once

#include <string>

#include "client/core/runtime/Action.h"
#include "engine/scene/Routine.h"

namespace engine {
class AssetBundle;
}

namespace Hux {

// What loading needs of the on-demand resource manager, which is built on top of it. That one implements this and
// installs itself when the program starts. Without it there is no on-demand content. Main thread.
class ODRLink {
 public:
  virtual ~ODRLink();
  // Ends when the on-demand content is known, or when it takes too long to become so.
  virtual engine::Routine InitializedAndLoaded() = 0;
  // Hands over the bundle. When it cannot, it hands over null or ends without a call.
  virtual engine::Routine LoadAssetBundle(std::string id, Action<engine::AssetBundle*> callback) = 0;
  // Where a file of the content can be loaded from. Empty when there is none, or as long as it has not come, which is
  // soon then.
  virtual std::string GetUrl(const std::string& path) = 0;

  static ODRLink* Instance();  // null when there is none
  static void Install(ODRLink* odr);
};

}  // namespace Hux
