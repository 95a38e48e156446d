#pragma once

#include <memory>
#include <string>
#include <utility>

#include "engine/core/Object.h"

namespace engine {

// Textures, meshes, materials, sounds, texts and records that others share by reference. All assets are owned by
// one table; one leaves it when it is destroyed, or when a sweep finds that nobody holds it (see Held).
class Asset : public Object {
 public:
  bool keep = false;  // the sweep leaves it alone
  void CarryOutDestruction() override;
};

// Hands a new asset to the table.
void AddAsset(std::unique_ptr<Asset> asset);

template <class T, class... Args>
T* MakeAsset(Args&&... args) {
  auto asset = std::make_unique<T>(std::forward<Args>(args)...);
  T* made = asset.get();
  AddAsset(std::move(asset));
  return made;
}

// Destroys the assets that nobody holds, keeps or has loaded by address. Returns how many went.
int SweepUnusedAssets();

}  // namespace engine
