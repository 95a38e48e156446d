#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "client/core/runtime/Action.h"
#include "client/economy/tradingpost/PostBoat.h"
#include "client/ui/kit/TapPause.h"
#include "client/ui/widgets/UITextureRef.h"
#include "engine/scene/Component.h"
#include "toolkit/layout/Grid.h"
#include "toolkit/sprites/Sprite.h"
#include "toolkit/text/Label.h"

class TradingPostPopup;

// One of a boat's rewards.
class RewardUI : public engine::Component {
 public:
  engine::Ref<toolkit::Label> Amount;
  engine::Ref<Hux::UITextureRef> Icon;

  static void describe(auto& type) { Fields<&RewardUI::Amount, &RewardUI::Icon>(type); }
};

// A boat in TradingPostPopup: its clan, orders and rewards, or the time until it is back.
class TradingPostCaravanUI : public engine::Component {
 public:
  struct InitData {
    engine::Ref<TradingPostPopup> Window;
    PostBoat Boat;
    Hux::Action<> OnHCDeficit;
  };

  void InitCaravan(const InitData& data);
  void OnBuyButtonClicked();  // pays to call the boat back immediately
  void OnTrashClicked();      // sends the boat away to get other orders

  static void describe(auto& type) {
    Fields<&TradingPostCaravanUI::OrderGrid, &TradingPostCaravanUI::Title, &TradingPostCaravanUI::Timer,
           &TradingPostCaravanUI::BuyLabel, &TradingPostCaravanUI::Icon, &TradingPostCaravanUI::Active,
           &TradingPostCaravanUI::Train, &TradingPostCaravanUI::TrashButton, &TradingPostCaravanUI::Rewards>(type);
    type.method("OnBuyButtonClicked", &TradingPostCaravanUI::OnBuyButtonClicked);
    type.method("OnTrashClicked", &TradingPostCaravanUI::OnTrashClicked);
  }

 protected:
  void OnUpdate() override;

 private:
  void Show();
  void ShowOrders();
  void UpdateClan();
  void UpdateRewards();
  void UpdateTimer();

  engine::Ref<toolkit::Grid> OrderGrid;  // its first cell is the template for the others
  engine::Ref<toolkit::Label> Title, Timer, BuyLabel;
  engine::Ref<Hux::UITextureRef> Icon;
  engine::Ref<engine::SceneObject> Active, TrashButton;
  engine::Ref<toolkit::Sprite> Train;
  std::vector<engine::Ref<RewardUI>> Rewards;

  InitData m_initData;
  std::int32_t m_shownSeconds = 0;  // 0: the boat is docked
  std::optional<bool> m_wasAway;    // whether the boat was away when it was last shown
  TapPause m_pause;
};
