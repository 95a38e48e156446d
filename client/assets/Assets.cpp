/*
 * Answers questions about assets, unloads them, tells listeners about loaded ones and provides
 * placeholders for missing ones. Paths are lowered before they reach CoreAssets, so spellings that
 * differ only in case share an entry. Whatever must last between calls, namely the cleanup task,
 * the callbacks by folder and the placeholders, is kept in the AssetsState component.
 */
#include "client/assets/Assets.h"

#include "client/assets/AssetsState.h"
#include "engine/assets/TextAsset.h"
#include "engine/core/Find.h"
#include "engine/core/Text.h"
#include "engine/render/Mesh.h"
#include "engine/render/MeshFilter.h"
#include "engine/render/Renderer.h"

namespace Hux {

using engine::Object;
using engine::SceneObject;
using engine::Texture;

// Adds a new component if the old one was destroyed. Registered callbacks are then gone, and
// placeholders are built anew when needed.
AssetsState& AssetsState::Instance() {
  static engine::Ref<AssetsState> instance;
  if (!instance) instance = CoreAssets::Instance().Owner().Add<AssetsState>();
  return *instance;
}

// True for an asset in a bundle even before that bundle is loaded.
bool Assets::Exists(std::string_view path) {
  if (AssetBundleManager::Instance().Exists(path)) return true;
  Debug::Log("[CoreAssets] Is Exists: ", path);
  return engine::resources::Find<Object>(path) != nullptr;
}

// An entry alone is not enough, because its asset may be gone.
bool Assets::IsLoaded(std::string_view path) {
  const CoreAssets::Info* info = CoreAssets::Instance().GetLoadedAsset(engine::ToLower(path));
  return info && info->asset;
}

void Assets::Track(std::string_view path, Object* asset, AssetSource source) {
  if (asset) CoreAssets::Instance().Add(engine::ToLower(path), asset, source);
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
  auto& _cleanupTask = AssetsState::Instance()._cleanupTask;
  // Calls during a sweep share its operation instead of starting another one.
  if (!_cleanupTask || _cleanupTask->IsDone()) {
    Debug::Log("[CoreAssets] Running cleanup task");
    _cleanupTask = engine::SweepUnusedAssets();
  }
  return _cleanupTask;
}

std::shared_ptr<engine::Operation> Assets::FlushAllAndUnload() {
  // Must come first, so that the sweep no longer finds the assets in the list of loaded ones.
  CoreAssets::Instance().ClearLoaded();
  return UnloadUnusedAssets();
}

std::string Assets::LoadTextAssetFromResources(std::string_view path) {
  const auto* asset = engine::resources::Load<engine::TextAsset>(path);
  if (!asset) Debug::LogWarning("[CoreAssets] Warning: Failed to load TextAsset ", path);
  return asset ? asset->Text() : std::string();
}

// ---- Callbacks for loaded assets

void Assets::RegisterAssetLoadedCallback(const std::string& folder, const Action<Object*>& callback) {
  AssetsState::Instance()._assetLoadedCallbacks[folder] += callback;
}

void Assets::UnregisterAssetLoadedCallback(const std::string& folder, const Action<Object*>& callback) {
  auto& callbacks = AssetsState::Instance()._assetLoadedCallbacks;
  const auto found = callbacks.find(folder);
  // An entry whose last callback was removed is erased, so NotifyFolder does not find and call an
  // empty action.
  if (found != callbacks.end() && !(found->second -= callback)) callbacks.erase(found);
}

// Only the exact parent folder is told: "ui/icons/star" reaches listeners of "ui/icons", not of
// "ui". Case matters here, and a path without a slash has no listeners.
void Assets::NotifyFolder(std::string_view path, Object* asset) {
  const std::size_t end = path.rfind('/');
  if (end == std::string_view::npos) return;
  const auto& callbacks = AssetsState::Instance()._assetLoadedCallbacks;
  if (const auto* callback = engine::FindByKey(callbacks, std::string(path.substr(0, end)))) (*callback)(asset);
}

// ---- Placeholders for missing assets

Texture* Assets::MissingTexture() {
  auto& _missingTexture = AssetsState::Instance()._missingTexture;
  if (!_missingTexture) {
    const engine::Color green(0, 1, 0, 1), magenta(1, 0, 1, 1);
    auto* texture = engine::MakeAsset<Texture>(2, 2);
    texture->SetWrap(Texture::Wrap::Repeat);
    texture->SetFilter(Texture::Filter::Point);
    // Gives a checkerboard: green at (0,0) and (1,1), magenta at (1,0) and (0,1).
    for (const int i : {0, 1}) {
      texture->SetPixel(i, i, green);
      texture->SetPixel(1 - i, i, magenta);
    }
    texture->Apply();
    _missingTexture = texture;
  }
  return _missingTexture.Get();
}

// All callers get the same template, so a change to it or its material shows wherever it is used.
SceneObject* Assets::MissingObject() {
  auto& _missingObject = AssetsState::Instance()._missingObject;
  if (!_missingObject) {
    SceneObject* cube = SceneObject::CreateTemplate("Cube");
    cube->SetLocalScale({0.5f, 0.5f, 0.5f});
    auto* material = engine::MakeAsset<engine::Material>(engine::Shader::Find("Lit"));
    material->SetTexture("_MainTex", MissingTexture());
    auto* renderer = cube->Add<engine::MeshRenderer>();
    renderer->SetSharedMaterial(material);
    cube->Add<engine::MeshFilter>()->mesh = engine::resources::Load<engine::Mesh>("Primitives/Cube");
    _missingObject = cube;
  }
  return _missingObject.Get();
}

}  // namespace Hux
