#include "client/session/goods/RedeemerUtil.h"
#include "client/store/GachaModal.h"
#include "engine/gui/DevMenu.h"

// Shows the opening of a chest, each time with another size and number of goods. The player receives nothing.
const engine::DevMenu openFake("Store/Open a chest", [] {
  constexpr const char* kGoods[] = {
      "sc",        "shrd_tl_unit_reedbow", "build_5m", "hc",       "shrd_cmdr_tl_sahri",
      "base_wood", "hourglass_1h",         "seaglass", "tl_resin", "shrd_tl_unit_sunheron"};
  static int turn = 0;
  const int count = 1 + turn * 3 % 10;
  GachaModal::Rewards rewards;
  for (int i = 0; i < count; ++i) rewards.push_back(RedeemerUtil::CostDataToRedeemer(kGoods[i], 1 + i * 7));
  GachaModal::Open(rewards, "ID_RECEIVED_REWARDS", "ID_UI_GACHASPIN_SOURCE_GENERIC", {},
                   static_cast<GachaModal::BoxSize>((turn++ + 1) % 4));
});
