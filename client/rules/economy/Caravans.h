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

// The boats of a trading post, and the one that brings orders to the scholars: what they ask for, what they pay, and
// when they come back. Client and server draw the same wishes from the seed that the base keeps: so nothing is drawn
// without need, and tables are walked in their order. Everything throws where the rules lack what it needs.
struct Caravans {
  // A building that boats come to, at a moment in milliseconds.
  struct Harbour {
    const BuildingConfig& building;
    const PlayerFacts& player;
    std::int64_t now;
  };

  static bool HasBoats(const BuildingConfig& building);    // they come to it
  static bool IsTechTree(const BuildingConfig& building);  // its boats trade for research

  // ---- Who comes
  // The boats that the building's level brings and the post lacks, each with its first wishes. A post without any
  // begins with the seed that follows from the base's owner.
  static void AddBoats(std::optional<TradingPostData>& post, std::int64_t uid, const Harbour& harbour);
  // Whose it is; nothing for a boat that does not come to the building.
  static std::optional<TradingPostCaravansUnlocks> UnlockOf(const TradingPostCaravanData& boat,
                                                            const BuildingConfig& building);
  static std::string_view GachaOf(const TradingPostCaravanData& boat);  // its box of chance; empty without one
  static std::int64_t SecondsAway(const TradingPostCaravanData& boat, std::int64_t now);  // below 0 once it is back
  static bool IsAway(const TradingPostCaravanData& boat, std::int64_t now);

  // ---- What goods are worth, in "hc"
  static std::int32_t ValueOf(const TradingPostOrderData& order);
  static std::int32_t ValueOf(const TradingPostCaravanData& boat);
  // What the player has for goods of that value: "xp", or "sc" and "tp", which some buildings pay for a whole boat.
  static std::int32_t RewardFor(std::int32_t value, std::string_view reward, const Harbour& harbour);

  // ---- What a player does. The post is as it would be then: nothing has happened until he has paid and it is stored.
  struct Trade {
    TradingPostData post;
    std::vector<RedeemerObject> spends, redeems;
    std::int32_t price = 0;  // the part of the spends that is paid in "hc"
    // Of an order that is delivered:
    std::int32_t orderValue = 0, xp = 0;
    bool isComplete = false;      // it was the boat's last one, which leaves
    std::int32_t boatValue = 0;   // then
    std::string gacha;            // likewise, if it has any
    Table<std::int32_t> rewards;  // all of them, by their ids
  };
  // What he lacks of the goods he pays in "hc". Nothing happens to an order that is delivered, or a boat that is there.
  using Post = std::optional<TradingPostData>;
  static std::optional<Trade> Deliver(const Post& post, std::int32_t boat, std::int32_t order, const Harbour& harbour);
  static std::optional<Trade> CallBack(const Post& post, std::int32_t boat, const Harbour& harbour);
  static TradingPostData SendAway(const Post& post, std::int32_t boat, const Harbour& harbour);  // for other wishes
  static TradingPostData Hurry(const Post& post, std::int32_t boat, const Harbour& harbour);  // half the time is left
};
