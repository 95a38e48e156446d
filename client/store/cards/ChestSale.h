#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "client/sdk/goods/GachaBox.h"
#include "client/sdk/goods/ResourcesStatus.h"
#include "client/ui/view/Listening.h"
#include "engine/scene/Component.h"

// Sells draws from a chest: free of charge, or for tokens, coins or pearls. The card on the same object shows the price
// of the next draw, and what was drawn.
class ChestSale : public engine::Component, public Hux::Listening {
 public:
  enum class Payment { Free, Wait, Token, SoftCurrency, HardCurrency };  // Wait: the next free draw is not ready
  struct Price {
    Payment payment;
    std::int32_t cost = 0;
    bool canAfford = true;
  };
  using Chest = Hux::Zentro::GachaBoxPtr;
  using Items = std::vector<Hux::Zentro::RedeemerItem>;

  Hux::Action<> onChange;                   // the price or the player's goods have changed
  Hux::Action<std::string_view> onMissing;  // receives the good that the player has too little of
  Hux::Action<const Items*> onDrawn;        // receives the drawn goods; null: the draw failed

  void SetChest(const Chest& chest);
  const Hux::Zentro::GachaBox& GetChest() const { return *chest_; }
  Price NextPrice() const;
  std::int32_t TokenCount() const;
  bool IsDrawing() const;
  void Draw();  // does nothing while a draw is pending

 private:
  using Self = engine::Ref<ChestSale>;

  void OnBalance(const Hux::Zentro::ResourcesStatus&) { NotifyOfChange(); }
  void OnItems(std::string_view, std::int32_t) { NotifyOfChange(); }
  void OnTokens(const std::map<std::string, std::int32_t, std::less<>>&) { NotifyOfChange(); }
  void OnFreeTimes(const std::vector<Chest>& chests);
  void NotifyOfChange();
  void ClaimFree();
  static void Pick(const Self& self, const Hux::Zentro::GachaBox& chest, std::string_view payment);
  static void FinishDraw(const Self& self, const std::string& error, const Items* items);

  Chest chest_;
  std::optional<int> drawSession_;  // the session in which a draw is under way
};
