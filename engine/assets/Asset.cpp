#include "engine/assets/Asset.h"

#include <vector>

#include "engine/core/Class.h"
#include "engine/core/NeverDestroyed.h"
#include "engine/scene/World.h"

namespace engine {

REGISTER_CLASS(Asset, NoBase);

class AssetTable {
 public:
  static AssetTable& Instance() {
    static NeverDestroyed<AssetTable> table;
    return *table;
  }

  void Add(std::unique_ptr<Asset> asset) {
    asset->tableIndex_ = assets_.size();
    assets_.push_back(std::move(asset));
  }

  // Removes the asset from the table and returns it; null if the table does not own it.
  std::unique_ptr<Asset> Take(Asset& asset) {
    if (asset.tableIndex_ >= assets_.size() || assets_[asset.tableIndex_].get() != &asset) return nullptr;
    std::swap(assets_[asset.tableIndex_], assets_.back());
    assets_[asset.tableIndex_]->tableIndex_ = asset.tableIndex_;
    std::unique_ptr<Asset> removed = std::move(assets_.back());
    assets_.pop_back();
    return removed;
  }

  void DestroyUnused() {
    std::vector<std::unique_ptr<Asset>> unused;
    do {
      unused.clear();  // frees them, and releases what they hold
      for (std::size_t i = assets_.size(); i-- > 0;) {
        if (assets_[i]->Holders() == 0 && !assets_[i]->keep) unused.push_back(Take(*assets_[i]));
      }
    } while (!unused.empty());
  }

 private:
  std::vector<std::unique_ptr<Asset>> assets_;
};

void AddAsset(std::unique_ptr<Asset> asset) { AssetTable::Instance().Add(std::move(asset)); }

void Asset::CarryOutDestruction() {
  EndLife();
  World::FreeAtEndOfFrame(AssetTable::Instance().Take(*this));
}

namespace {

struct Sweeping : Operation {
  bool isDone = false;
  bool IsDone() const override { return isDone; }
};

// Destroys all unused assets when it is itself destroyed, at the end of the frame.
struct Sweeper : Asset {
  std::shared_ptr<Sweeping> sweeping = std::make_shared<Sweeping>();
  Sweeper() { keep = true; }
  void CarryOutDestruction() override {
    AssetTable::Instance().DestroyUnused();
    sweeping->isDone = true;
    Asset::CarryOutDestruction();
  }
};

}  // namespace

std::shared_ptr<Operation> SweepUnusedAssets() {
  auto* sweeper = MakeAsset<Sweeper>();
  Destroy(sweeper);
  return sweeper->sweeping;
}

}  // namespace engine
