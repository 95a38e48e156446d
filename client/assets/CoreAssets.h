#pragma once

#include <map>
#include <string>

#include "engine/scene/Component.h"

namespace Hux {

// Where an asset came from: what ships with the game, or a bundle.
enum class AssetSource { Resources, Bundle };

// What Hux::Assets has loaded, by path in lower case, and how many uses each has. Unknown paths and objects give
// nothing and change nothing.
class CoreAssets : public engine::Component {
 public:
  struct Info {
    std::string path;
    engine::Held<engine::Object> asset;
    int refCount = 0;
    AssetSource source{};
  };

  static CoreAssets& Instance();  // made on first use; it lives through all scenes

  void Add(const std::string& path, engine::Object* asset, AssetSource source);  // one more use of the path
  engine::Object* Find(const std::string& path);                                 // a hit is one more use too
  const Info* GetLoadedAsset(const std::string& path) const;
  // One use less. True when that was the last one, and the asset is let go of.
  bool Unload(const engine::Object* asset);
  bool Unload(const std::string& name);
  void ClearLoaded() { mLoadedAssets.clear(); }
  std::size_t Size() const { return mLoadedAssets.size(); }
  const std::map<std::string, Info>& GetLoadedAssets() const { return mLoadedAssets; }

 private:
  bool DropUse(std::map<std::string, Info>::iterator entry);

  std::map<std::string, Info> mLoadedAssets;
};

}  // namespace Hux
