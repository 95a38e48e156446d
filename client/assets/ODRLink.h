#pragma once

#include <string>

#include "client/core/runtime/Action.h"
#include "engine/scene/Routine.h"

namespace engine {
class AssetBundle;
}

namespace Hux {

// The interface through which asset loading uses the on-demand resource manager, which belongs to a higher layer. The
// manager implements it and installs itself at program start. Without it there is no on-demand content. Main thread.
class ODRLink {
 public:
  virtual ~ODRLink();
  // Finishes when the list of on-demand content is available, or after a timeout; immediately if waiting for the list
  // is disabled.
  virtual engine::Routine InitializedAndLoaded() = 0;
  // Passes the bundle to the callback. On failure, passes null or does not call back at all.
  virtual engine::Routine LoadAssetBundle(std::string id, Action<engine::AssetBundle*> callback) = 0;
  // Returns the URL from which a content file can be loaded; empty if there is no such file, or until it is downloaded.
  // The first call starts the download.
  virtual std::string GetUrl(const std::string& path) = 0;

  static ODRLink* Instance();  // null if there is none
  static void Install(ODRLink* odr);
};

}  // namespace Hux
