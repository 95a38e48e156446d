/*
 * Reads players' commands and keeps the stored counts of the goods that they pay with, receive and
 * lose. A handler starts with `ReadCommand`, which checks the sender and raises the earliest time
 * that later commands may claim. `Pay`, `Give` and `TakeBack` then flatten their goods, read
 * counts with `CountOf` and write them with `SetCount`, which changes the player's data and pushes
 * the new count together. Currencies that grow are brought up to date by `BalanceOf` at each
 * reading, not by a timer. Giving "xp" also runs `GiveLevelPrizes`, whose prizes go through `Give`
 * again.
 */
#include "standins/backend/routes/Commands.h"

#include <algorithm>
#include <iterator>
#include <limits>

#include "client/core/data/Dot.h"
#include "client/core/data/JSON.h"
#include "client/rules/data/GameData.h"
#include "client/rules/goods/FactionSwap.h"
#include "client/rules/goods/Prices.h"
#include "engine/core/Class.h"
#include "engine/core/Find.h"
#include "standins/backend/routes/Alliances.h"
#include "standins/backend/routes/Buffs.h"
#include "standins/backend/routes/Bundles.h"
#include "standins/backend/routes/ComputerPlayers.h"
#include "standins/backend/routes/Profile.h"
#include "standins/backend/routes/Stats.h"

namespace standins {
namespace {

using engine::Json;

// A balance, including what has grown since it was stored, as the client calculates it.
struct Balance {
  std::int64_t count, nextGrowth;  // `nextGrowth`: time in seconds; 0 if the balance does not grow
};

Balance BalanceOf(const Call& call, const Json& resource) {
  const std::int64_t now = call.Now() + kMaxClockDifferenceMS / 1000;  // the client's clock may be ahead
  constexpr std::int64_t kNoMax = std::numeric_limits<std::int64_t>::max();
  const std::int64_t count = resource["v"].Integer();
  const std::int64_t maxCount = resource["max"].Integer(kNoMax);
  const std::int64_t interval = resource["growthInterval"].Integer();
  const std::int64_t next = resource["nextGrowthTime"].Integer();
  // Without an interval the stored count stands as it is, and the division below is never reached
  // with zero.
  if (interval <= 0) return {count, 0};
  // The step at `next` itself counts, hence the 1. With `next` 1000, `interval` 60 and `now` 1130,
  // this is 130 / 60 + 1 = 3 steps, and the following one is due at 1180.
  const std::int64_t steps = next > now ? 0 : (now - next) / interval + 1;
  // Growth stops at the maximum, but a count that was already above it is kept: with a maximum of
  // 100, a stored 90 grows to at most 100, while a stored 120 stays 120.
  const std::int64_t grown = count + steps * resource["nextGrowthAmount"].Integer();
  // When something is taken from a full balance, a new interval begins.
  if (std::max(count, grown) >= maxCount) return {std::max(count, maxCount), call.Now() + interval};
  return {grown, next + steps * interval};
}

// How the tokens that open chests, and the fragments of such tokens, are stored: the type of the good, the path of the
// player's counts, and the push for changes.
struct TokenKind {
  std::string_view type, counts, push;
};
constexpr TokenKind kTokenKinds[] = {{"gs", "gacha.tokens", "token"}, {"gf", "gacha.fragments", "fragment"}};

// Returns null for goods that are not tokens, which the callers use to choose between tokens and
// other goods.
const TokenKind* FindTokenKind(const RedeemerObject& good) {
  return engine::Find(kTokenKinds, good.type, &TokenKind::type);
}

// Any type other than a token or "res" is looked up in the inventory, so callers with goods of
// unknown type must check `HasStoredCount` first.
std::int64_t CountOf(const Call& call, const RedeemerObject& good) {
  if (const TokenKind* kind = FindTokenKind(good))
    return Hux::Dot::Find(kind->counts, call.player)[good.data].Integer();
  const Json& account = call.player["account"];
  return good.type == "res" ? BalanceOf(call, account["res"][good.data]).count
                            : account["inventory"][good.data].Integer();
}

// Replaces the count rather than adding to it, and does not check its range. Callers calculate the
// new count from `CountOf`.
void SetCount(Call& call, const RedeemerObject& good, std::int64_t count) {
  if (const TokenKind* kind = FindTokenKind(good)) {
    FindOrAddTable(call.player, kind->counts).Set(good.data, count);
    const Json change = Json::Table({{"token", good.data}, {"count", count}});
    call.Push("GachaManager", kind->push, Json::Table({{"changes", Json::List({change})}}));
  } else if (good.type == "res") {
    Json resource = FindOrAddTable(call.player, "account.res." + good.data);
    // Must be calculated before "v" changes, because growth is derived from the old count and the
    // old time.
    const Balance before = BalanceOf(call, resource);
    Json update = Json::Table({{"resource", good.data}, {"balance", count}});
    if (before.nextGrowth > 0) {
      // The new count already includes the growth so far. Storing the next time along with it
      // keeps the same steps from being added again at the next reading.
      resource.Set("nextGrowthTime", before.nextGrowth);
      update.Set("nextGrowthTime", before.nextGrowth);
    }
    resource.Set("v", count);
    call.Push("ResourcesManager", "update", update);
  } else {
    FindOrAddTable(call.player, "account.inventory").Set(good.data, count);
    call.Push("InventoryManager", "update", Json::Table({{"item", good.data}, {"quantity", count}}));
  }
}

std::int64_t SaturatingAdd(std::int64_t count, std::int64_t more) {
  std::int64_t sum = 0;
  if (!__builtin_add_overflow(count, more, &sum)) return sum;
  // Two numbers can only overflow if they have the same sign, so the sign of `more` tells which
  // limit was passed.
  return more > 0 ? std::numeric_limits<std::int64_t>::max() : std::numeric_limits<std::int64_t>::min();
}

// Counts a purchase, which may make the next one more expensive until the end of the player's day.
void CountPurchase(Call& call, std::string_view itemId) {
  const std::string_view group = Prices::EscalationGroup(itemId);
  if (group.empty()) return;
  // Has to be read before the entry is replaced below, which also moves its time to this purchase.
  const std::int32_t count = Prices::CountPurchasesToday(group, Facts(call), call.NowMS()) + 1;
  Json purchases = FindOrAddTable(call.player, "account.playerData.ecd");
  purchases.Set(group, Json::Table({{"ts", call.NowMS()}, {"count", count}}));
  // Pushes a copy, so that later changes to the stored table can't alter the message.
  call.Push("PlayerDataManager", "updateECD", purchases.DeepCopy());
}

bool HasStoredCount(const RedeemerObject& good) {
  return good.type == "res" || good.type == "inv" || FindTokenKind(good);
}

// Gives the prizes of each level that the player has reached, and tells the alliance.
void GiveLevelPrizes(Call& call) {
  // The entry at index `level` describes the step to `level + 1`. With "last_awarded_level" 1 and
  // 250 xp, an entry 1 that requires 100 gives level 2, and an entry 2 that requires 300 ends the
  // loop.
  const Json levels = call.Get<BuffCatalog>().rules["levelData"]["xp"];
  const std::int64_t xp = CountOf(call, {"res", "xp", 0});
  Json progress = FindOrAddTable(call.player, "account.levelrewards.xp");
  for (std::int64_t level = progress["last_awarded_level"].Integer(1); level < static_cast<std::int64_t>(levels.Size());
       ++level) {
    const Json& next = levels[level];
    if (next["requiredXp"].Integer() > xp) break;
    progress.Set("last_awarded_level", level + 1);
    progress.Set("prevLevelXp", next["requiredXp"]);
    // The last level has no following entry, so its own requirement is used for both bounds.
    progress.Set("nextLevelXp", levels[level + 1]["requiredXp"].Integer(next["requiredXp"].Integer()));
    const std::vector<RedeemerObject> prizes = ReadGoods(call, next["prizes"]);
    Give(call, prizes);
    call.Push("LevelRewardsManager", "level-up",
              Json::Table({{"newLevel", level + 1},
                           {"category", "xp"},
                           {"prizes", engine::WriteRecord(prizes)},
                           {"levelrewards", call.player["account"]["levelrewards"].DeepCopy()}}));
    NotifyOfStats(call, call.Uid());
    UpdateBundleProgress(call);  // a level brings renown
    NotifyOfProfile(call);
    for (const std::int64_t mate : MembersOf(call, OwnAid(call))) {
      call.Notify(mate, "allianceMessage", Json::Table({{"uid", std::to_string(call.Uid())}, {"level", level + 1}}));
    }
  }
}

}  // namespace

Json ReadCommand(Call& call) {
  // The command arrives as JSON text inside the request's data, so it is parsed separately.
  const Json command = Hux::JSON::Parse(call.data["cmd"].Text());
  if (Hux::Dot::Long("uid", command) != call.Uid()) {
    call.Refuse();
    return {};
  }
  // The player's time never goes back, apart from the tolerance for clocks. Otherwise, a client could backdate every
  // command by a minute.
  const std::int64_t earliest = CommandTimeMS(call, command) - kMaxClockDifferenceMS;
  // Only ever raises the limit. A command at 100'000 stores 90'000, so a later one that claims
  // 85'000 is treated as given at 90'000.
  if (earliest > call.player["earliest"].Integer()) call.player.Set("earliest", earliest);
  call.result.Set(command["tid"].Text(), Json::Table());
  return command;
}

std::int64_t CommandTimeMS(const Call& call, const Json& command) {
  const std::int64_t now = call.NowMS();
  // Capped at the present, so that the lower bound of the clamp can't exceed the upper one, for
  // which `std::clamp` is undefined.
  const std::int64_t earliest = std::min(call.player["earliest"].Integer(), now);
  return std::clamp(Hux::Dot::Long("nowMS", command), std::max(now - kMaxCommandDelayMS, earliest),
                    now + kMaxClockDifferenceMS);
}

// Gives each balance a time. Without one, the client shows a payment only after the backend has answered.
Json BalancesData(const Call& call) {
  // Works on a copy, so the added times are not saved with the player.
  Json balances = call.player["account"]["res"].DeepCopy();
  for (const auto& [name, value] : balances.Members()) {
    Json balance = value;
    if (!balance.Has("ts")) balance.Set("ts", call.Now());
  }
  return balances;
}

std::int64_t CountGoods(const Call& call, std::string_view id) {
  // A currency that the player has no entry for is looked up in the inventory instead. Tokens are
  // not found by this function.
  const bool isResource = call.player["account"]["res"].Has(id);
  return CountOf(call, {isResource ? "res" : "inv", std::string(id), 0});
}

bool Pay(Call& call, const std::vector<RedeemerObject>& costs, bool buyMissing) {
  const Facts player(call);
  // Refuses before any price is calculated if something missing can't be bought.
  if (buyMissing && !Prices::IsForSale(Prices::Deficit(costs, player))) return false;
  const auto dueCosts =
      RedeemerObject::Flatten(buyMissing ? Prices::WithDeficitBought(costs, player, call.NowMS()) : costs);
  // Checks every cost before the first is taken, so a refusal leaves all counts untouched. A
  // negative quantity is refused too, since subtracting it would add goods.
  const bool canPay = std::ranges::all_of(dueCosts, [&](const RedeemerObject& cost) {
    return HasStoredCount(cost) && cost.quantity >= 0 && CountOf(call, cost) >= cost.quantity;
  });
  if (!canPay) return false;
  for (const RedeemerObject& cost : dueCosts) {
    // Costs of zero are skipped, which saves a push without a change.
    if (cost.quantity > 0) SetCount(call, cost, CountOf(call, cost) - cost.quantity);
  }
  return true;
}

bool PayHardCurrency(Call& call, std::int32_t price, std::int64_t shownPrice) {
  // Takes the calculated price, not the shown one: a price of 50 is refused if 40 was shown, but
  // if 60 was shown, 50 is taken.
  return price <= shownPrice && Pay(call, {{"res", "hc", price}});
}

void Give(Call& call, const std::vector<RedeemerObject>& goods) {
  for (const RedeemerObject& good : RedeemerObject::Flatten(goods)) {
    if (HasStoredCount(good)) SetCount(call, good, SaturatingAdd(CountOf(call, good), good.quantity));
    // Comes after the count is stored, because `GiveLevelPrizes` reads the xp from the player's
    // data.
    if (good.type == "res" && good.data == "xp") GiveLevelPrizes(call);
  }
}

void TakeBack(Call& call, const std::vector<RedeemerObject>& goods) {
  for (const RedeemerObject& good : RedeemerObject::Flatten(goods)) {
    const std::int64_t count = HasStoredCount(good) ? CountOf(call, good) : 0;
    // Stops at zero: taking back 5 from 3 leaves 0. Taking back xp does not undo levels or their
    // prizes.
    if (count > 0) SetCount(call, good, std::max<std::int64_t>(count - good.quantity, 0));
  }
}

std::vector<RedeemerObject> ReadGoods(const Json& lines) {
  std::vector<RedeemerObject> goods;
  for (const Json& line : lines.Items()) {
    // One line can describe several goods, so the results are joined into one list.
    std::ranges::move(RedeemerObject::FromRedeemerString(line.Text()), std::back_inserter(goods));
  }
  return goods;
}

std::vector<RedeemerObject> ReadGoods(Call& call, const Json& lines) { return GoodsForSide(call, ReadGoods(lines)); }

std::vector<RedeemerObject> GoodsForSide(Call& call, std::vector<RedeemerObject> goods) {
  return FactionSwap::ForFaction(goods, Facts(call).Faction(), {});
}

bool PayForItem(Call& call, const Json& command) {
  const RedeemerObject item{"inv", Hux::Dot::String("itemId", command), 1};
  if (!Hux::Dot::Bool("needsBuy", command)) {
    // Uses up one item that the player owns, provided that the rules know it.
    return WorldRulesFacade::Instance().GetItemConfig(item.data) && Pay(call, {item});
  }
  // The price comes from the backend's own rules and the player's purchases so far, not from the
  // command. The bought item is not added to the inventory, as the command uses it at once.
  const bool isPaid =
      Prices::IsForSale({item}) && Pay(call, {{"res", "hc", Prices::OfItem(item.data, 1, Facts(call), call.NowMS())}});
  // Counted only after the payment succeeded, so a refused purchase does not raise the next price.
  if (isPaid) CountPurchase(call, item.data);
  return isPaid;
}

}  // namespace standins
