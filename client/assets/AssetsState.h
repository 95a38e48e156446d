#pragma once

#include <map>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "client/assets/Assets.h"
#include "engine/render/Texture.h"

namespace Hux {

// Internal state of Hux::Assets, apart from the loaded assets.
struct AssetsState : engine::Component {
  static AssetsState& Instance();

  std::shared_ptr<engine::Operation> _cleanupTask;  // the sweep of unused assets that was started last
  engine::Held<engine::Texture> _missingTexture;
  engine::Ref<engine::SceneObject> _missingObject;
  std::map<std::string, Action<engine::Object*>> _assetLoadedCallbacks;  // by folder

  void OnFatalError(FileSystem::Error error);
  bool _initialized = false, _initializing = false;
  bool fatalError = false;  // whether the file system has failed since startup began
  Assets::Options _options;
  std::vector<std::string> _scenes;
  std::unordered_map<std::string, std::vector<std::string>> _bundleDependencies;  // by name in lower case

  std::shared_ptr<engine::World::Loading> _loadLevelOperation;
  std::string CurrentScene;
  bool IsLoadingScene = false;
};

}  // namespace Hux
