#pragma once

#include <cstddef>
#include <map>
#include <string>

#include "engine/scene/Component.h"

namespace Hux {

// Where an asset came from: the assets that ship with the game, or a bundle.
enum class AssetSource { Resources, Bundle };

// The assets that Hux::Assets has loaded, by lower-case path, with their reference counts. Unknown paths and objects
// are ignored.
class CoreAssets : public engine::Component {
 public:
  struct Info {
    std::string path;
    engine::Held<engine::Object> asset;
    int refCount = 0;
    AssetSource source{};
  };

  static CoreAssets& Instance();  // created on first use; persists across scenes

  void Add(const std::string& path, engine::Object* asset, AssetSource source);  // adds a reference
  engine::Object* Find(const std::string& path);                                 // adds a reference; null if unknown
  const Info* GetLoadedAsset(const std::string& path) const;
  // Removes a reference. Returns true if it was the last one, and the asset was released.
  bool Unload(const engine::Object* asset);
  bool Unload(const std::string& name);
  void ClearLoaded() { mLoadedAssets.clear(); }
  std::size_t Size() const { return mLoadedAssets.size(); }
  const std::map<std::string, Info>& GetLoadedAssets() const { return mLoadedAssets; }

 private:
  bool ReleaseReference(std::map<std::string, Info>::iterator entry);

  std::map<std::string, Info> mLoadedAssets;
};

}  // namespace Hux
