#pragma once

#include <memory>

#include "client/ui/items/BasicISDP.h"
#include "client/ui/kit/NoxModal.h"

// Asks whether the player wants to finish all of it for premium currency, which is less than one item would cost him.
class SpeedupBuyThroughModal : public NoxModal {
 public:
  static void Open(std::shared_ptr<BasicISDP> dataProvider, const Hux::Action<>& onConfirm);
};
