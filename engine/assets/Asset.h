#pragma once

#include <cstddef>
#include <memory>
#include <utility>

#include "engine/core/Object.h"
#include "engine/core/Operation.h"

namespace engine {

// Textures, meshes, materials, sounds, texts and records that others share by reference. One table owns all assets
// until they are destroyed, or until a sweep finds that nobody holds them (see Held).
class Asset : public Object {
 public:
  bool keep = false;  // exempt from the sweep
  void CarryOutDestruction() override;

 private:
  friend class AssetTable;
  std::size_t tableIndex_ = 0;
};

// Hands a new asset to the table.
void AddAsset(std::unique_ptr<Asset> asset);

template <class T, class... Args>
T* MakeAsset(Args&&... args) {
  auto asset = std::make_unique<T>(std::forward<Args>(args)...);
  T* pointer = asset.get();
  AddAsset(std::move(asset));
  return pointer;
}

// Destroys the assets that are neither held nor marked `keep`, at the end of the frame. Assets that were loaded by
// address are held by their Catalog until they are destroyed explicitly.
std::shared_ptr<Operation> SweepUnusedAssets();

}  // namespace engine
