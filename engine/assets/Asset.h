#pragma once

#include <memory>
#include <utility>

#include "engine/core/Object.h"
#include "engine/core/Operation.h"

namespace engine {

// Textures, meshes, materials, sounds, texts and records that others share by reference. All assets are owned by
// one table; one leaves it when it is destroyed, or when a sweep finds that nobody holds it (see Held).
class Asset : public Object {
 public:
  bool keep = false;  // the sweep leaves it alone
  void CarryOutDestruction() override;

 private:
  friend class AssetTable;
  std::size_t place_ = 0;  // in the table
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

// At the end of the frame, destroys the assets that nobody holds or keeps. What was loaded by address is held by its
// address until it is destroyed itself.
std::shared_ptr<Operation> SweepUnusedAssets();

}  // namespace engine
