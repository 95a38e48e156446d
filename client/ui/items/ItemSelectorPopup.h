#pragma once

#include <memory>

#include "client/ui/items/BasicISDP.h"
#include "client/ui/kit/NoxPopup.h"

// Here the player spends items on one thing, such as time that a building takes. What that is the provider knows:
//
//   ItemSelectorPopup::Open(std::make_shared<BuildingRushISDP>(building));
class ItemSelectorPopup : public NoxPopup {
 public:
  struct InitInfo {
    std::shared_ptr<BasicISDP> dataProvider;
  };

  static void Open(std::shared_ptr<BasicISDP> dataProvider,
                   const Hux::Action<const Hux::WindowInfoPtr&>& closeCallback = {});
  static bool IsOpen();
};
