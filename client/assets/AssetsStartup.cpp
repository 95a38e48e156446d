#include <filesystem>

#include "client/assets/AssetsState.h"
#include "client/core/data/Dot.h"
#include "client/core/data/JSON.h"
#include "engine/assets/AssetBundleManifest.h"
#include "engine/core/Text.h"

namespace Hux {

const std::vector<std::string>* Assets::GetBundleDependencies(std::string_view bundle) {
  const auto& _bundleDependencies = AssetsState::Instance()._bundleDependencies;
  const auto found = _bundleDependencies.find(engine::ToLower(bundle));
  return found == _bundleDependencies.end() ? nullptr : &found->second;
}

void Assets::AddScene(const std::string& sceneName) {
  auto& _scenes = AssetsState::Instance()._scenes;
  if (std::ranges::find(_scenes, sceneName) == _scenes.end()) _scenes.push_back(sceneName);
}
const std::vector<std::string>& Assets::Scenes() { return AssetsState::Instance()._scenes; }

}  // namespace Hux
