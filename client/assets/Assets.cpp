#include "client/assets/Assets.h"

#include "client/core/runtime/Coroutines.h"
#include "client/core/runtime/Debug.h"
#include "engine/assets/TextAsset.h"
#include "engine/core/Text.h"

namespace Hux {

std::string Assets::KeyOf(std::string_view path) {
  if (path.empty()) Debug::LogError("[CoreAssets::Load] sent empty/null path!");
  return engine::ToLower(path);
}

void Assets::WhenDone(std::shared_ptr<engine::Operation> loading, Action<> then) {
  static constexpr auto wait = [](std::shared_ptr<engine::Operation> loading, Action<> then) -> engine::Routine {
    co_await engine::Done(std::move(loading));
    then();
  };
  Coroutines::Run(wait(std::move(loading), std::move(then)));
}

bool Assets::Unload(std::string_view path) { return CoreAssets::Instance().Unload(engine::ToLower(path)); }

std::vector<Collections::Tuple<std::string, int>> Assets::GetUseCounts() {
  std::vector<Collections::Tuple<std::string, int>> counts;
  for (const auto& [path, info] : CoreAssets::Instance().GetLoadedAssets()) counts.push_back({path, info.refCount});
  return counts;
}

std::vector<std::string> Assets::GetLoadedAssets() {
  std::vector<std::string> paths;
  for (const auto& [path, info] : CoreAssets::Instance().GetLoadedAssets()) paths.push_back(path);
  return paths;
}

std::shared_ptr<engine::Operation> Assets::UnloadUnusedAssets() {
  auto& _cleanupTask = CoreAssets::Instance().cleanupTask;
  if (!_cleanupTask || _cleanupTask->IsDone()) {
    Debug::Log("[CoreAssets] Running cleanup task");
    _cleanupTask = engine::SweepUnusedAssets();
  }
  return _cleanupTask;
}

std::shared_ptr<engine::Operation> Assets::FlushAllAndUnload() {
  CoreAssets::Instance().ClearLoaded();
  return UnloadUnusedAssets();
}

std::string Assets::LoadTextAssetFromResources(std::string_view path) {
  const auto* asset = engine::resources::Load<engine::TextAsset>(path);
  return asset ? asset->Text() : std::string();
}

}  // namespace Hux
