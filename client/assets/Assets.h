#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "client/assets/CoreAssets.h"
#include "client/core/data/Collections.h"
#include "client/core/runtime/Action.h"
#include "engine/assets/Resources.h"

namespace Hux {

// Game code loads by path here. An asset is loaded once, and each load is a use that its caller gives back by Unload.
class Assets {
 public:
  // Null, and a log line, when there is none. For a component, the template at the path is loaded.
  template <class T>
  static T* Load(std::string_view path) {
    using Kind = std::conditional_t<std::is_base_of_v<engine::Component, T>, engine::SceneObject, T>;
    return ReturnType<T>(Load(path, [path]() -> engine::Object* { return engine::resources::Load<Kind>(path); }));
  }
  // The same without a pause of the game. The callback comes once, after the call.
  template <class T>
  static void LoadAsync(std::string_view path, const Action<T*>& callback) {
    using Kind = std::conditional_t<std::is_base_of_v<engine::Component, T>, engine::SceneObject, T>;
    if (path.empty()) return callback(nullptr);
    const auto loading = engine::resources::LoadAsync<Kind>(path);
    WhenDone(loading, [path = std::string(path), loading, callback] {
      callback(ReturnType<T>(Load(path, [&]() -> engine::Object* { return loading->Get(); })));
    });
  }
  // True when that was the last use.
  static bool Unload(std::string_view path);
  static bool Unload(const engine::Object* asset) { return CoreAssets::Instance().Unload(asset); }

  static engine::Object* Find(const std::string& path) { return CoreAssets::Instance().Find(path); }  // in lower case
  static std::vector<Collections::Tuple<std::string, int>> GetUseCounts();
  static std::vector<std::string> GetLoadedAssets();

  // Frees what nobody refers to. While one such sweep runs, everybody gets that one.
  static std::shared_ptr<engine::Operation> UnloadUnusedAssets();
  static std::shared_ptr<engine::Operation> FlushAllAndUnload();
  static bool RequiresUnloadAssets() { return true; }  // whether only that frees textures

  static std::string LoadTextAssetFromResources(std::string_view path);  // empty, and a log line, when there is none

  // The object as what was asked for: itself, or a component of it.
  template <class T>
  static T* ReturnType(engine::Object* object) {
    if (T* fits = dynamic_cast<T*>(object)) return fits;
    const auto* tree = dynamic_cast<engine::SceneObject*>(object);
    if constexpr (std::is_base_of_v<engine::Component, T>) return tree ? tree->Get<T>() : nullptr;
    return nullptr;
  }

 private:
  template <class LoadNew>
  static engine::Object* Load(std::string_view path, const LoadNew& loadNew) {
    const std::string key = KeyOf(path);
    if (key.empty()) return nullptr;
    if (engine::Object* known = Find(key)) return known;
    engine::Object* loaded = loadNew();
    if (loaded) CoreAssets::Instance().Add(key, loaded, AssetSource::Resources);
    return loaded;
  }
  static void WhenDone(std::shared_ptr<engine::Operation> loading, Action<> then);
  static std::string KeyOf(std::string_view path);
};

}  // namespace Hux
