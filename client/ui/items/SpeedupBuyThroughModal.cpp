#include "client/ui/items/SpeedupBuyThroughModal.h"

void SpeedupBuyThroughModal::Open(std::shared_ptr<BasicISDP>, const Hux::Action<>&) {}
