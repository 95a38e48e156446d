/*
 * Runs the boats of a trading building: it gives them orders for goods, settles deliveries, and
 * shortens or restarts their waits. Player actions change a copy of the post and return it, with
 * costs and rewards where there are some, so an exception leaves the caller's post as it was.
 * OrderGenerator supplies the orders, first from a script that the boats of a building share, then
 * at random according to the level of the commons. The random state is kept in the post, so
 * changing the number or order of draws changes what a given seed produces.
 */
#include "client/rules/economy/Caravans.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <ranges>
#include <stdexcept>
#include <utility>

#include "client/rules/data/BalanceSections.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/GameData.h"
#include "client/rules/data/GlobalValues.h"
#include "client/rules/goods/BuffRules.h"
#include "client/rules/goods/ItemAttributes.h"
#include "client/rules/goods/Prices.h"
#include "client/rules/goods/StorageRules.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/PickWeighted.h"
#include "engine/core/Saturate.h"
#include "engine/core/Text.h"

using Harbor = Caravans::Harbor;

namespace {

// Stored in lastStartingCaravan when the script has run out. An empty value there means that it
// has not begun.
constexpr std::string_view kScriptDone = "done";
constexpr float kDefaultCapFraction = 0.01f;  // of the player's storage capacity

// Being noreturn, it can end a function that has to return a value.
template <class... Parts>
[[noreturn]] void Fail(fmt::format_string<Parts...> text, Parts&&... parts) {
  throw std::runtime_error(fmt::format(text, std::forward<Parts>(parts)...));
}

const Rules& TheRules() { return *RulesFacade::Instance().rules; }
const auto& Globals() { return BalanceDataFacade::Instance().global_values(); }

std::int32_t ToInteger(float number) { return engine::Saturate<std::int32_t>(static_cast<double>(number)); }
std::int32_t RoundedUp(float number) { return ToInteger(std::ceil(number)); }

struct Range {
  std::int32_t min, max;
  // Both ends belong to the range.
  bool Contains(std::int32_t value) const { return min <= value && value <= max; }
};

// Reads "3600>7200" or "3600-7200".
Range ReadRange(std::string_view text) {
  // Each attempt starts from the whole text, because TakeUntil consumes what it reads. "3600-7200"
  // gives no two integers when split at '>', so the second attempt returns 3600 and 7200.
  for (const char separator : {'>', '-'}) {
    std::string_view rest = text;
    const auto min = engine::TextToInteger(engine::TakeUntil(separator, rest));
    const auto max = engine::TextToInteger(rest);
    if (min && max) return {*min, *max};
  }
  Fail("GetRange input={} invalid format, should be 'min>max'", text);
}

// The first building of the class decides. Without one the level is 0, which matches only ranges
// that include 0.
std::int32_t GetBuildingLevel(std::string_view buildingClass, const PlayerFacts& player) {
  for (const PlayerFacts::Building& building : player.Buildings()) {
    if (building.config->BuildingClass == buildingClass) return building.config->Level;
  }
  return 0;
}

// A good that a boat can order, and its maximum quantity.
struct Good {
  // Points to the row in the rules; CreateRandomOrders recognizes a good by this address.
  const Item* item;
  std::int32_t maxCount;
};

// "crafted:2": a boat can have at most two orders for items with that attribute.
struct Limit {
  std::string_view attribute;
  std::int32_t maxCount;

  // Items without the attribute always pass. It is asked before the new order is added, hence the
  // strict comparison: with "crafted:2", one crafted order leaves room for another and two do not.
  bool Allows(const TradingPostCaravanData& boat, const Item& item) const {
    return !HasAttribute(item, attribute) ||
           std::ranges::count_if(boat.orders, [this](const TradingPostOrderData& order) {
             const Item* other = WorldRulesFacade::Instance().GetItemConfig(order.item);
             return other && HasAttribute(*other, attribute);
           }) < maxCount;
  }
};

std::optional<Limit> ReadLimit(std::string_view text) {
  // Text without exactly one colon, such as an empty one, means that there is no limit.
  if (std::ranges::count(text, ':') != 1) return {};
  const std::string_view attribute = engine::TakeUntil(':', text);
  const auto maxCount = engine::TextToInteger(text);
  // After an unreadable number the limit still applies, with a maximum of 0, which bars every item
  // with the attribute.
  if (!maxCount) {
    engine::log::Error("TradingUtils limitedAmount is malformed. Expected parsable integer but got: {}", text);
  }
  return Limit{attribute, maxCount.value_or(0)};
}

// Gives boats new orders. Caches its lookups for further boats.
class OrderGenerator {
 public:
  explicit OrderGenerator(const Harbor& harbor)
      : harbor_(harbor), commonsLevel_(GetBuildingLevel(BuildingConfig::COMMONS, harbor.player)) {}

  // `cooldown`: seconds until the boat is back; 0: random.
  void CreateOrders(TradingPostData& post, TradingPostCaravanData& boat, std::int32_t cooldown) {
    // The script advances before the orders are made, so the next boat of the same post continues
    // with the following row.
    const StartingTradingPostCaravans* scripted = NextScripted(post.lastStartingCaravan);
    post.lastStartingCaravan = scripted ? scripted->id : std::string(kScriptDone);
    boat.orders.clear();
    if (scripted) {
      CreateScriptedOrders(post, boat, *scripted, cooldown);
    } else {
      CreateRandomOrders(post, boat, cooldown);
    }
  }

 private:
  std::int64_t ReturnTime(std::string_view range, std::int32_t cooldown, RandomMC& random) const {
    // A fixed cooldown neither reads the range nor uses up a random number.
    if (cooldown == 0) {
      const Range seconds = ReadRange(range);
      cooldown = random.Range(seconds.min, seconds.max);
    }
    // The result is a point in time in seconds, not a duration: a cooldown of 1 at second 1000
    // gives 1001.
    return std::int64_t{BuffRules::ToSeconds(harbor_.now)} + cooldown;
  }

  // All boats of a building share one script.
  const StartingTradingPostCaravans* NextScripted(std::string_view last) const {
    if (last == kScriptDone) return nullptr;
    // With an empty `last`, the first row for this building type is next.
    bool isNext = last.empty();
    for (const auto& [id, row] : TheRules().StartingTradingPostCaravans) {
      if (row.buildingType != harbor_.building.BuildingType) continue;
      if (isNext) return &row;
      // With rows a, b and c for this building and `last` being a, the flag is set at a and b is
      // returned. After c, or for an id that is no longer in the table, the loop ends and the
      // script counts as done.
      isNext = id == last;
    }
    return nullptr;
  }

  void CreateScriptedOrders(TradingPostData& post, TradingPostCaravanData& boat, const StartingTradingPostCaravans& row,
                            std::int32_t cooldown) const {
    // FindUnlock uses this id to find the row again.
    boat.startingCaravanId = row.id;
    boat.availableTS = ReturnTime(row.cooldown, cooldown, post.RNG);
    for (const std::string& text : row.items) {
      std::string_view count = text;
      // TakeUntil moves `count` past the colon: "wood:30" leaves "wood" in `item` and "30" in
      // `count`.
      const std::string_view item = engine::TakeUntil(':', count);
      const auto quantity = engine::TextToInteger(count);
      if (!quantity) {
        Fail("StartingTradingPostCaravans format error id={} item={} needs to be '<item>:<count>'", row.id, text);
      }
      boat.orders.push_back({std::string(item), *quantity, 0});
    }
  }

  void CreateRandomOrders(TradingPostData& post, TradingPostCaravanData& boat, std::int32_t cooldown) {
    // Draws come in a fixed sequence: difficulty, sizes, cooldown if it is random, then the orders
    // one by one.
    const TradingPostCaravansDifficulty& difficulty = DrawDifficulty(boat, post.RNG);
    const TradingPostOrders& sizes = DrawSizes(post.RNG);
    boat.availableTS = ReturnTime(difficulty.cooldown, cooldown, post.RNG);
    // Clears what an earlier scripted round left, or FindUnlock would still take the boat for a
    // scripted one.
    boat.startingCaravanId.clear();
    // The goods depend only on the harbor, so one search serves all boats of this generator.
    if (!goods_) goods_ = FindGoods();
    // A copy, because goods are struck off below for this boat only.
    std::vector<Good> goodsLeft = *goods_;
    std::vector<std::string_view> kinds;  // kind of each order
    const std::optional<Limit> limit = ReadLimit(difficulty.limit);
    for (const std::string& kind : difficulty.orders) {
      // The difficulty names the kinds of orders, and the sizes give the range of value for each
      // kind.
      const std::string* values = sizes.values.Find(kind);
      if (!values) Fail("order={} does not have orderType={} from caravan={}", sizes.id, kind, difficulty.id);
      boat.orders.push_back(DrawOrder(boat, kinds, goodsLeft, kind, ReadRange(*values), limit, post.RNG));
      // DrawOrder reads kinds and boat.orders by the same index, so both must grow together.
      // CreateOrders has emptied boat.orders beforehand.
      kinds.push_back(kind);
      const std::string& id = boat.orders.back().item;
      // With a maximum of 2, the second order for an item removes it from the remaining draws.
      // Fallback orders count as well.
      if (std::ranges::count(boat.orders, id, &TradingPostOrderData::item) >=
          Globals().TradingPostMaxOrdersWithSameItem) {
        std::erase_if(goodsLeft, [item = WorldRulesFacade::Instance().GetItemConfig(id)](const Good& good) {
          return good.item == item;
        });
      }
    }
    // Happens only if the difficulty lists no kinds, since each kind either adds an order or
    // throws.
    if (boat.orders.empty()) {
      Fail("PopulateCaravanRandom no orders chosen for caravan={} stronghold level={}", difficulty.id, commonsLevel_);
    }
  }

  const TradingPostCaravansDifficulty& DrawDifficulty(const TradingPostCaravanData& boat, RandomMC& random) const {
    const auto& rows = TheRules().TradingPostCaravansDifficulty;
    std::vector<const TradingPostCaravansDifficulty*> choices;
    for (const auto& [id, row] : rows) {
      // A row must fit both the type of boat and the level of the commons.
      if (row.boatId == boat.boatId && ReadRange(row.strongholdLevel).Contains(commonsLevel_)) choices.push_back(&row);
    }
    if (choices.empty()) {
      // If no row fits the level, the first row for this boat is taken whatever its level, and
      // failing that the first row of the table.
      const auto* fallbackRow = rows.FindFirst([&](const auto& row) { return row.boatId == boat.boatId; });
      if (!fallbackRow) fallbackRow = rows.FindFirst([](const auto&) { return true; });
      if (!fallbackRow) {
        Fail("getCaravansInStrongholdRange zero caravans found for stronghold level={} boatId={}", commonsLevel_,
             boat.boatId);
      }
      choices.push_back(fallbackRow);
    }
    // A random number is used up even when there is a single choice.
    const auto* row = engine::PickWeighted(choices, random.Next(), &TradingPostCaravansDifficulty::weight);
    if (!row) Fail("getCaravanDifficultyConfig failed");
    return *row;
  }

  const TradingPostOrders& DrawSizes(RandomMC& random) const {
    std::vector<const TradingPostOrders*> choices;
    for (const auto& [id, row] : TheRules().TradingPostOrders) {
      if (ReadRange(row.strongholdLevel).Contains(commonsLevel_)) choices.push_back(&row);
    }
    if (choices.empty()) Fail("getOrdersInStrongholdRange zero orders found with stronghold level={}", commonsLevel_);
    // Each row has the same chance. This draw and the similar ones below rely on Range leaving out
    // its upper bound, as the size is no valid index.
    return *choices[random.Range(0, static_cast<std::int32_t>(choices.size()))];
  }

  TradingPostOrderData DrawOrder(const TradingPostCaravanData& boat, const std::vector<std::string_view>& kinds,
                                 const std::vector<Good>& goods, std::string_view kind, Range value,
                                 const std::optional<Limit>& limit, RandomMC& random) const {
    // An item ordered under one kind is not offered under another, though the same kind may repeat
    // it.
    const auto isOfOtherKind = [&](const Good& good) {
      for (std::size_t i = 0; i < kinds.size(); ++i) {
        if (kinds[i] != kind && boat.orders[i].item == good.item->id) return true;
      }
      return false;
    };
    std::vector<const Good*> choices;
    choices.reserve(goods.size());
    for (const Good& good : goods) {
      const float itemValue = good.item->calculatedValue;
      // One piece must not exceed the maximum value, and the largest allowed quantity must reach
      // the minimum. For a range of 100 to 200, an item worth 30 fails with a maxCount of 3, which
      // makes 90, and passes with 5, which makes 150.
      if (itemValue > static_cast<float>(value.max) ||
          itemValue * static_cast<float>(good.maxCount) < static_cast<float>(value.min) || isOfOtherKind(good) ||
          (limit && !limit->Allows(boat, *good.item))) {
        continue;
      }
      choices.push_back(&good);
    }
    if (choices.empty()) {
      engine::log::Info("Warning: getItemInRange found no values in range hcMin={} hcMax={} orderType={}", value.min,
                        value.max, kind);
      // The fallback takes no account of the goods left, the limit or the other kinds.
      return DrawFallback(kind, random);
    }
    const Good& good = *choices[random.Range(0, static_cast<std::int32_t>(choices.size()))];
    const float itemValue = good.item->calculatedValue;
    // Aims at the top of the range: for a maximum of 200 and a value of 30, 6.67 is rounded up to
    // 7, which a maxCount of 5 cuts to 5. Rounding up can exceed the maximum by less than one
    // piece. The value is not zero, as FindGoods drops such items.
    return {good.item->id, std::min(good.maxCount, RoundedUp(static_cast<float>(value.max) / itemValue)), 0};
  }

  // Item and count come straight from the row, so the value range of the order does not apply.
  static TradingPostOrderData DrawFallback(std::string_view kind, RandomMC& random) {
    std::vector<const TradeDifficultyFallbacks*> choices;
    for (const auto& [id, row] : TheRules().TradeDifficultyFallbacks) {
      if (row.difficulty == kind) choices.push_back(&row);
    }
    if (choices.empty()) {
      Fail("GetTradeDifficultyFallback no fallback in TradeDifficultyFallbacks for orderType={}", kind);
    }
    const auto* row = choices[random.Range(0, static_cast<std::int32_t>(choices.size()))];
    return {row->item, row->count, 0};
  }

  // Returns the goods that boats can order.
  std::vector<Good> FindGoods() const {
    const std::string_view type = harbor_.building.BuildingType;
    const std::string_view faction = harbor_.player.Faction();
    const auto* attributes = Globals().TradingPostAttributes.Find(type);
    std::vector<Good> goods;
    bool hasValuableItem = false;
    for (const auto& [id, item] : TheWorldRules().Items) {
      // Items without a value are dropped because DrawOrder divides by it.
      if ((item.faction != "All" && item.faction != faction) || item.calculatedValue == 0) continue;
      // Separates two failures: rules in which no item of this faction has a value, and a player
      // who cannot trade any of those that do.
      hasValuableItem = true;
      if (!attributes) Fail("TradingPostAttributes not handling BuildingType={}", type);
      // One matching attribute is enough.
      const bool isTraded =
          std::ranges::any_of(*attributes, [&](const auto& each) { return HasAttribute(item, each); });
      if (isTraded && IsAvailable(item)) goods.push_back({&item, GetMaxOrderSize(item)});
    }
    if (!hasValuableItem) Fail("no items found with non-zero calculatedValue");
    if (goods.empty()) {
      Fail("GetAllPotentialItems found no items found at all. baseId: {}, uid: {}", harbor_.baseId, harbor_.uid);
    }
    return goods;
  }

  static const WorldRules& TheWorldRules() { return *WorldRulesFacade::Instance().worldRules; }

  bool IsAvailable(const Item& item) const {
    // If a level is set, it alone decides and the sources are not looked at. A town without
    // commons counts as level 1 here.
    if (item.minSHLevelToTrade != 0) return std::max(commonsLevel_, 1) >= item.minSHLevelToTrade;
    const RulesFacade& rules = RulesFacade::Instance();
    const std::string_view faction = harbor_.player.Faction();
    // A source counts as built if the player has that type of building at the same level or
    // higher.
    const auto isBuilt = [this](const BuildingConfig* source) {
      return std::ranges::any_of(harbor_.player.Buildings(), [source](const PlayerFacts::Building& building) {
        return building.config->BuildingType == source->BuildingType && building.config->Level >= source->Level;
      });
    };
    return std::ranges::any_of(rules.GetItemCraftSources(item.id, faction), isBuilt) ||
           std::ranges::any_of(rules.GetItemHarvestSources(item.id, faction), isBuilt);
  }

  std::int32_t GetMaxOrderSize(const Item& item) const {
    const auto cap = static_cast<float>(StorageRules::CapOf(&item, harbor_.player, harbor_.now));
    // A fraction of 0.25 and a capacity of 200 allow 50 pieces.
    return ToInteger(GetCapFraction(item) * cap);
  }

  float GetCapFraction(const Item& item) const {
    const auto* levels = Globals().TradingPostInventoryCapPercent.Find(harbor_.building.BuildingType);
    if (levels && !levels->empty()) {
      // Starts with the first row, so a level below all rows still gets caps. The last row that
      // the level reaches wins, which needs rows in ascending order: with rows for 1, 5 and 10,
      // level 7 uses the row for 5.
      const auto* currentLevel = &levels->front();
      for (const auto& level : *levels) {
        if (level.SHLevel <= commonsLevel_) currentLevel = &level;
      }
      // For an item with several of the attributes, the first one in Caps decides.
      for (const auto& [attribute, fraction] : currentLevel->Caps) {
        if (HasAttribute(item, attribute)) return fraction;
      }
    }
    engine::log::Error(
        "getTradingPostInventoryCapPercent no cap percent found for item={} attributes={} buildingType={}. Returning a "
        "default value of {}",
        item.id, fmt::join(item.attributes, ","), std::string_view(harbor_.building.BuildingType), kDefaultCapFraction);
    return kDefaultCapFraction;
  }

  // Only a reference, so the harbor must outlive the generator.
  const Harbor& harbor_;
  const std::int32_t commonsLevel_;  // level of the town's commons
  std::optional<std::vector<Good>> goods_;
};

// The reference points into the caller's post and is valid only as long as its list of boats is
// not resized.
TradingPostCaravanData& BoatAt(std::optional<TradingPostData>& post, std::int32_t boat, std::string_view command) {
  if (!post) Fail("{} {}radingPostData not initialised", command, command == "BuyOrder" ? "T" : "t");
  if (boat < 0 || boat >= std::ssize(post->caravans)) Fail("{} invalid caravanIndex={}", command, boat);
  return post->caravans[boat];
}

RedeemerObject MakeRedeemer(std::string_view type, std::string_view data, std::int64_t count) {
  return {std::string(type), std::string(data), count};
}

// `rewards` keeps one amount for each name, while `redeems` gets a new entry with every call. Only
// "xp" is booked as a resource; the others go to the inventory.
void AddReward(Caravans::Trade& trade, std::string_view reward, std::int32_t amount) {
  trade.rewards[std::string(reward)] = amount;
  trade.redeems.push_back(MakeRedeemer(reward == "xp" ? "res" : "inv", reward, amount));
}

}  // namespace

bool Caravans::HasBoats(const BuildingConfig& building) {
  return building.BuildingClass == BuildingConfig::ORDER || building.BuildingClass == BuildingConfig::TECH_ORDER;
}

bool Caravans::IsTechTree(const BuildingConfig& building) {
  return std::string_view(building.BuildingType).starts_with("Tech");
}

// ---- Boats

void Caravans::AddBoats(std::optional<TradingPostData>& post, std::int64_t uid, const Harbor& harbor) {
  const auto* boats = TheRules().TradingPostBuildingConfig.Find(harbor.building.id);
  if (!boats) Fail("AddCaravans no TradingPostBuildingConfig found for configId={}", harbor.building.id);
  // A post without boats is treated like a missing one and starts afresh.
  TradingPostData newPost = post && !post->caravans.empty() ? *post : TradingPostData();
  // Only a fresh post is seeded; an existing one continues its random sequence.
  if (newPost.caravans.empty()) newPost.RNG.seed = RandomMC::GetSeed(uid);
  OrderGenerator orderGenerator(harbor);
  const std::size_t countBefore = newPost.caravans.size();
  for (const std::string& id : boats->unlocks) {
    const std::string& boatId = TheRules().TradingPostCaravansUnlocks.At(id).boatId;
    // Looks only at the boats from before this call. Boats that the building already had are
    // skipped, so a further call adds just the new ones, while two unlocks in the row for the same
    // boatId still give two boats.
    const auto boatsBefore = newPost.caravans | std::views::take(countBefore);
    if (engine::Contains(boatsBefore, boatId, &TradingPostCaravanData::boatId)) continue;
    TradingPostCaravanData boat;
    boat.boatId = boatId;
    // The boat is due one second from now; a cooldown of 0 would draw a random wait.
    orderGenerator.CreateOrders(newPost, boat, /*cooldown=*/1);
    newPost.caravans.push_back(std::move(boat));
  }
  // Assigned last, so that an exception above leaves the caller's post untouched.
  post = std::move(newPost);
}

std::optional<TradingPostCaravansUnlocks> Caravans::FindUnlock(const TradingPostCaravanData& boat,
                                                               const BuildingConfig& building) {
  // A boat on a scripted round gets an unlock put together from its script row, which is why the
  // result is a value and not a pointer. The row must still exist.
  if (const std::string& id = boat.startingCaravanId; !id.empty()) {
    const auto* row = TheRules().StartingTradingPostCaravans.Find(id);
    if (row) return TradingPostCaravansUnlocks(id, boat.boatId, *row);
    Fail(
        "Could not find StartingTradingPostCaravans config for id={}. Need migration code to convert {} to something "
        "else or missing config needs to be added.",
        id, id);
  }
  const auto* boats = TheRules().TradingPostBuildingConfig.Find(building.id);
  if (!boats) {
    Fail(
        "GetUnlockForBoatId tradingPostConfig.id={}. No TradingPostBuildingConfig defined for id={} in "
        "TradingPostBuildingConfig.csv",
        building.id, building.id);
  }
  // Otherwise the building's own unlocks are searched for the boat's type; if none matches, the
  // result is empty.
  for (const std::string& id : boats->unlocks) {
    const auto* unlock = TheRules().TradingPostCaravansUnlocks.Find(id);
    if (!unlock) Fail("Invalid unlockId={}. Not found in TradingPostCaravansUnlocks.csv", id);
    if (unlock->boatId == boat.boatId) return *unlock;
  }
  return {};
}

std::string_view Caravans::GachaOf(const TradingPostCaravanData& boat) {
  // Takes the first unlock for this type of boat, whichever building it belongs to. The view
  // points into the rules.
  const auto* unlock =
      TheRules().TradingPostCaravansUnlocks.FindFirst([&](const auto& each) { return each.boatId == boat.boatId; });
  return unlock ? std::string_view(unlock->gacha) : std::string_view();
}

std::int64_t Caravans::SecondsAway(const TradingPostCaravanData& boat, std::int64_t now) {
  // Negative once the boat is back. availableTS is in seconds, so `now` has to be converted first.
  return boat.availableTS - BuffRules::ToSeconds(now);
}

bool Caravans::IsAway(const TradingPostCaravanData& boat, std::int64_t now) {
  // An availableTS of 0 means that the boat is there, which is what RushReturn sets.
  return boat.availableTS != 0 && SecondsAway(boat, now) > 0;
}

// ---- Values

std::int32_t Caravans::ValueOf(const TradingPostOrderData& order) {
  const Item* item = WorldRulesFacade::Instance().GetItemConfig(order.item);
  if (!item) Fail("The unknown item \"{}\" cannot be traded", order.item);
  // Rounds up the whole order, not each piece: 3 pieces worth 2.5 make 7.5 and count as 8.
  return RoundedUp(item->calculatedValue * static_cast<float>(order.quantity));
}

std::int32_t Caravans::ValueOf(const TradingPostCaravanData& boat) {
  std::int32_t sum = 0;
  // Adds values that are already rounded, so two orders of 7.5 make 16, not 15.
  for (const TradingPostOrderData& order : boat.orders) sum += ValueOf(order);
  return sum;
}

std::int32_t Caravans::CalculateSCValue(std::int32_t value) {
  return ToInteger(Globals().TradingPostHCToSCMultiplier * static_cast<float>(value));
}

std::int32_t Caravans::CalculateTPValue(std::int32_t value) {
  return ToInteger(Globals().TradingPostHCToTPMultiplier * static_cast<float>(value));
}

std::int32_t Caravans::RewardAmount(std::int32_t value, std::string_view reward, const Harbor& harbor) {
  // Buffs apply to the amount after its conversion to an integer. The group selects which buffs of
  // this building type count.
  const auto buffed = [&](std::int32_t amount, std::string_view group) {
    return BuffRules::GetBuffedAmount(harbor.player, "buildingStat", group, "buildingType",
                                      harbor.building.BuildingType, amount, harbor.now);
  };
  if (reward == "xp") {
    return buffed(ToInteger(Globals().TradingPostHCToXPMultiplier * static_cast<float>(value)), "xpReward");
  }
  if (reward == "sc") return buffed(CalculateSCValue(value), "scReward");
  if (reward == "tp") return buffed(CalculateTPValue(value), "tpReward");
  Fail("CalculateValue itemId={} not handled", reward);
}

// ---- Player actions

std::optional<Caravans::Trade> Caravans::Deliver(const Post& post, std::int32_t boat, std::int32_t order,
                                                 const Harbor& harbor) {
  Post newPost = post;
  TradingPostCaravanData& boatData = BoatAt(newPost, boat, "BuyOrder");
  if (order < 0 || order >= std::ssize(boatData.orders))
    Fail("BuyOrder invalid orderIndex={} caravanIndex={}", order, boat);
  TradingPostOrderData& orderData = boatData.orders[order];
  // Delivering an order twice has no effect and costs nothing.
  if (orderData.complete != 0) return {};
  orderData.complete = 1;

  Trade trade;
  const std::int64_t ownedCount = harbor.player.CountOf(orderData.item);
  // What the player lacks is bought: with 10 wanted and 4 owned, the price covers 6.
  const std::int64_t missingCount = orderData.quantity - ownedCount;
  if (missingCount > 0)
    trade.price = Prices::OfItem(orderData.item, static_cast<float>(missingCount), harbor.player, harbor.now);
  if (harbor.player.CountOf("hc") < trade.price) Fail("BuyOrder not enough HC");
  // In that example the 4 owned pieces leave the inventory. If nothing has to be bought, the full
  // quantity does.
  const std::int64_t spentCount = trade.price > 0 ? ownedCount : orderData.quantity;
  if (spentCount > 0) trade.spends.push_back(MakeRedeemer("inv", orderData.item, spentCount));
  if (trade.price > 0) trade.spends.push_back(MakeRedeemer("res", "hc", trade.price));

  trade.orderValue = ValueOf(orderData);
  trade.xp = RewardAmount(trade.orderValue, "xp", harbor);
  AddReward(trade, "xp", trade.xp);
  // The order at hand was marked above, so the last delivery completes the boat.
  trade.isComplete = std::ranges::all_of(boatData.orders, [](const auto& each) { return each.complete != 0; });
  if (trade.isComplete) {
    trade.gacha = GachaOf(boatData);
    if (!trade.gacha.empty()) trade.redeems.push_back(MakeRedeemer("gs", trade.gacha, 1));
    // The value has to be taken before CreateOrders replaces the orders. Additional rewards are
    // based on the whole boat, whereas the xp above is for the single order.
    trade.boatValue = ValueOf(boatData);
    if (const auto* rewards = Globals().TradingPostAdditionalRewards.Find(harbor.building.BuildingType)) {
      for (const std::string& reward : *rewards)
        AddReward(trade, reward, RewardAmount(trade.boatValue, reward, harbor));
    }
    // Cooldown 0 lets the new row decide how long the boat is away. CreateOrders does not resize
    // the list of boats, so boatData stays valid.
    OrderGenerator(harbor).CreateOrders(*newPost, boatData, /*cooldown=*/0);
  }
  trade.post = *std::move(newPost);
  return trade;
}

std::optional<Caravans::Trade> Caravans::RushReturn(const Post& post, std::int32_t boat, const Harbor& harbor) {
  Post newPost = post;
  TradingPostCaravanData& boatData = BoatAt(newPost, boat, "RushCaravan");
  // There is nothing to pay for when the boat is already back.
  if (!IsAway(boatData, harbor.now)) return {};
  Trade trade;
  trade.price =
      Prices::OfSpeedup(engine::Saturate<std::int32_t>(static_cast<double>(SecondsAway(boatData, harbor.now))),
                        BuildingConfig::BuildingRushCostType(harbor.building), harbor.player, harbor.now);
  if (harbor.player.CountOf("hc") < trade.price) Fail("RushCaravan can't afford rushCost={}", trade.price);
  trade.spends.push_back(MakeRedeemer("res", "hc", trade.price));
  // Only the wait ends; the boat keeps its orders.
  boatData.availableTS = 0;
  trade.post = *std::move(newPost);
  return trade;
}

TradingPostData Caravans::SendAway(const Post& post, std::int32_t boat, const Harbor& harbor) {
  Post newPost = post;
  TradingPostCaravanData& boatData = BoatAt(newPost, boat, "TrashCaravan");
  // Replaces all orders, delivered or not, without any payment or reward. The cooldown comes from
  // the rules and not from the new row, unless it is 0.
  OrderGenerator(harbor).CreateOrders(*newPost, boatData, Globals().TradingPostTrashedCaravanCooldown);
  return *std::move(newPost);
}

TradingPostData Caravans::HalveTimeLeft(const Post& post, std::int32_t boat, const Harbor& harbor) {
  Post newPost = post;
  TradingPostCaravanData& boatData = BoatAt(newPost, boat, "DebugReduceTimeout");
  // Subtracts the larger half, so the time left is rounded down: 7 seconds lose 4 and become 3,
  // and 1 second becomes 0.
  if (IsAway(boatData, harbor.now))
    boatData.availableTS -= SecondsAway(boatData, harbor.now) - SecondsAway(boatData, harbor.now) / 2;
  return *std::move(newPost);
}
