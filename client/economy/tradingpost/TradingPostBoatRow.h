#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "client/economy/tradingpost/PostBoat.h"
#include "client/ui/items/CostButton.h"
#include "client/ui/kit/CTAButton.h"
#include "toolkit/controls/ProgressBar.h"

// A boat in the window of the trading post: its clan, the progress of its orders, and its reward. While the boat is
// away, the row shows when it will be back, and a button that calls it back immediately.
class TradingPostBoatRow : public engine::Component {
 public:
  enum class ViewState {
    Locked,         // the post has no such boat yet
    Active,         // the boat is docked
    OnCooldown,     // the boat is away
    AnimateRedeem,  // the boat pays and leaves
  };
  struct Callbacks {
    Hux::Action<int> onClick;   // the row was tapped, or the boat was called back
    Hux::Action<> onHCDeficit;  // the player can't afford to call the boat back
    Hux::Action<> onRedeem;     // all orders of the boat are delivered
    Hux::Action<> onBoatReady;  // the boat is back
  };

  // `unlockLevel`: the level of the trading post that unlocks the boat.
  void Initialize(const PostBoat& boat, int unlockLevel, Callbacks callbacks);
  bool CanSelect() const { return !m_isSelected && m_state == ViewState::Active; }
  bool IsSelected() const { return m_isSelected; }
  void SetSelected() { m_isSelected = true; }
  void SetUnselected() { m_isSelected = false; }

  void ProgressChange(bool hasLeft);  // shows a delivery; `hasLeft`: it was the last one, so the boat pays and leaves
  void Trashed();                     // shows that the boat was sent away to get other orders
  void BuildingUpgraded();
  void PostReplaced();  // refreshes the row after the server has replaced the post's data
  // Shows experience points for a delivery. They fly from `globalPos`, or from this row if it was the last delivery.
  void QueueXpReward(std::int32_t count, const engine::Vector3& globalPos);

  static void describe(auto& type) {
    using Row = TradingPostBoatRow;
    Fields<&Row::Highlight, &Row::Pointer, &Row::RewardsContainer, &Row::Background, &Row::RewardsBackground,
           &Row::RefreshCtaContainer, &Row::Lock, &Row::BoatInfoContainer, &Row::ProgressBar, &Row::ProgressLabel,
           &Row::BoatName, &Row::ClanName, &Row::StatusLabel, &Row::RewardsLabel, &Row::BoatContainer,
           &Row::BoatGeoContainer, &Row::RewardsSelectedColor, &Row::RewardsUnselectedColor,
           &Row::RewardsContainerColorElements, &Row::Sparkler>(type);
  }

 protected:
  void OnUpdate() override;
  void OnDestroy() override;

 private:
  template <class T>
  using Ref = engine::Ref<T>;

  // ---- State
  void UpdateState();

  // ---- Rendering
  void UpdateView();
  void UpdateTimer();
  void UpdateRewards();
  void UpdateProgress();
  void EaseProgress();
  void UpdateSelection();
  void TintRewards(const engine::Color& color, float seconds);
  void ShowOrders();
  void Clear();
  void OnInventoryChange(std::string_view, std::int32_t) { m_areOrdersStale = true; }

  // ---- Events
  void OnTapped(engine::SceneObject*) { m_callbacks.onClick(m_boat.index); }
  void OnRush();
  engine::Routine Redeem();
  void SpawnCoins();
  static engine::Routine PlayCoins();
  engine::Routine SpawnXp(std::int32_t count, engine::Vector3 globalPos);

  PostBoat m_boat;
  int m_unlockLevel = 0;
  Callbacks m_callbacks;
  ViewState m_state = ViewState::Locked;
  bool m_isSelected = false, m_wasSelected = false;
  bool m_isViewStale = true, m_isProgressStale = true, m_areOrdersStale = false;
  std::int32_t m_shownSeconds = -1;  // time until the boat is back
  int m_statusWidth = 0;             // width of StatusLabel without a button beside it

  std::int32_t m_coins = 0;  // the reward
  bool m_areRewardsStale = true;
  int m_orderCount = 0;
  bool m_isFirstProgress = true;  // the bar shows the first value at once, and eases to later ones
  float m_progress = 0, m_shownProgress = 0;
  float m_sparkleLeft = 0;  // seconds until the bar stops sparkling

  engine::Vector3 m_shownPointerPosition{0}, m_retractedPointerPosition{0};
  Ref<CTAButton> m_rushButton;
  Ref<CostButton> m_rewardItem;
  Ref<engine::SceneObject> m_boatGeo;
  int m_boatQueue = -1;  // render queue of the model

  // ---- The parts of its template
  Ref<toolkit::Widget> Highlight, Pointer, RewardsContainer, Background, RewardsBackground, RefreshCtaContainer, Lock,
      BoatInfoContainer, BoatContainer;
  Ref<toolkit::ProgressBar> ProgressBar;
  Ref<toolkit::Label> ProgressLabel, BoatName, ClanName, StatusLabel, RewardsLabel;
  Ref<engine::SceneObject> BoatGeoContainer, Sparkler;
  engine::Color RewardsSelectedColor{1}, RewardsUnselectedColor{1};
  std::vector<Ref<toolkit::Sprite>> RewardsContainerColorElements;
};
