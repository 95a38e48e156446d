#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "client/rules/data/RedeemerObject.h"
#include "client/world/map/HexOverlayProperties.h"

// Shows next to a player's base who owns it and what can be stolen there.
class BaseInfoOverlay : public PinnedView<HexOverlayProperties> {
 public:
  BaseInfoOverlay() : PinnedView("HexInfo") {}

  static ReactiveViewLayer::ElementPtr CreateElement(const HexOverlayProperties& props);

  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;

 protected:
  void ComponentWillUpdate(const Properties& newProps) override;

 private:
  std::string GetTitle() const;
  void RequestStealableGoods(std::int64_t uid);
  void OnStealableGoodsReceived(const std::shared_ptr<const std::vector<RedeemerObject>>& goods, std::int64_t uid);

  std::int64_t requestedUid_ = 0;  // player whose goods were last requested
  std::vector<RedeemerObject> lootList;
};
