#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "client/rules/data/CraftRows.h"
#include "client/rules/data/RedeemerObject.h"
#include "client/rules/economy/TradingPostData.h"
#include "client/rules/PlayerFacts.h"

// The boats that trade at trading posts or for research: what they order, what they pay, and when they return. Client
// and server must draw the same orders from the seed that is stored with the base. So draw only when necessary, and
// iterate over tables in their order. All functions throw if the rules lack what they need. Functions for the player's
// actions return the changed post; the caller stores it and charges the costs.
struct Caravans {
  // A building that boats come to, at a point in time; `now` is in milliseconds.
  struct Harbor {
    const BuildingConfig& building;
    const PlayerFacts& player;
    std::int64_t now;
    std::string baseId{};  // id of the base, for error messages only, like `uid`
    std::int64_t uid = 0;
  };

  static bool HasBoats(const BuildingConfig& building);    // whether boats come to it
  static bool IsTechTree(const BuildingConfig& building);  // whether its boats trade for research

  // ---- Boats
  // Adds the boats that the building's level brings and the post lacks, each with its first orders. If the post has no
  // boats yet, its seed is derived from `uid`, the owner of the base.
  static void AddBoats(std::optional<TradingPostData>& post, std::int64_t uid, const Harbor& harbor);
  // Returns the boat's gacha and clan; nothing if the boat does not come to the building.
  static std::optional<TradingPostCaravansUnlocks> FindUnlock(const TradingPostCaravanData& boat,
                                                              const BuildingConfig& building);
  // Returns the gacha chest that a boat pays once all orders are delivered; empty if there is none.
  static std::string_view GachaOf(const TradingPostCaravanData& boat);
  static std::int64_t SecondsAway(const TradingPostCaravanData& boat, std::int64_t now);  // below 0 once it is back
  static bool IsAway(const TradingPostCaravanData& boat, std::int64_t now);

  // ---- Values of goods, in "hc"
  static std::int32_t ValueOf(const TradingPostOrderData& order);
  static std::int32_t ValueOf(const TradingPostCaravanData& boat);
  // Return the amount of "sc" and "tp" for goods worth `value`, without buffs.
  static std::int32_t CalculateSCValue(std::int32_t value);
  static std::int32_t CalculateTPValue(std::int32_t value);
  // Returns how much of `reward` the player gets for goods worth `value`. `reward` is "xp", or "sc" or "tp", which some
  // buildings pay for a complete boat.
  static std::int32_t RewardAmount(std::int32_t value, std::string_view reward, const Harbor& harbor);

  // ---- Player actions
  struct Trade {
    TradingPostData post;
    std::vector<RedeemerObject> spends, redeems;
    std::int32_t price = 0;  // part of `spends` in "hc"
    // Only for a delivered order:
    std::int32_t orderValue = 0, xp = 0;
    bool isComplete = false;      // it was the boat's last order, so the boat leaves
    std::int32_t boatValue = 0;   // 0 unless complete
    std::string gacha;            // empty: none
    Table<std::int32_t> rewards;  // amounts by reward id
  };
  using Post = std::optional<TradingPostData>;
  // Delivers an order; missing goods are paid for in "hc". Returns nothing if it has already been delivered.
  static std::optional<Trade> Deliver(const Post& post, std::int32_t boat, std::int32_t order, const Harbor& harbor);
  // Brings a boat back immediately, for "hc". Returns nothing if it is already back.
  static std::optional<Trade> RushReturn(const Post& post, std::int32_t boat, const Harbor& harbor);
  static TradingPostData SendAway(const Post& post, std::int32_t boat, const Harbor& harbor);  // replaces its orders
  static TradingPostData HalveTimeLeft(const Post& post, std::int32_t boat, const Harbor& harbor);
};
