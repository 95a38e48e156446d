// Chests with random prizes: what is in them, and what a draw costs and brings.

#include <fmt/format.h>

#include <algorithm>
#include <vector>

#include "client/core/data/Dot.h"
#include "engine/core/Class.h"
#include "engine/core/Random.h"
#include "standins/backend/Routes.h"
#include "standins/backend/routes/Commands.h"
#include "standins/backend/routes/Quests.h"
#include "standins/backend/routes/StoreConfig.h"

namespace standins {
namespace {

using engine::Json;
using Hux::Dot;
using Goods = std::vector<RedeemerObject>;

constexpr std::int64_t kMaxSpins = 10;

Json ChestSettings(Call& call) { return call.Get<StoreConfig>().data["gacha"]; }

// Returns the player's data about chests. The first time, the player gets the initial tokens.
Json FindOrBeginChests(Call& call, const Json& config) {
  Json chests = FindOrAddTable(call.player, "gacha");
  if (!chests.Has("begun")) {
    chests.Set("begun", /*value=*/true);
    for (const auto& [token, count] : config["begin"].Members()) FindOrAddTable(chests, "tokens").Set(token, count);
  }
  return chests;
}

// Returns the time of the next free draw, in seconds since 1970. 0: now, -1: never.
std::int64_t NextFreeDrawOf(const Json& chests, const Json& box) {
  return box["freeEvery"].Integer() > 0 ? chests["free"][box["name"].Text()].Integer() : -1;
}

Json CountersOf(const Json& counts) {
  Json counters = Json::List();
  for (const auto& [token, count] : counts.Members()) {
    counters.Append(Json::Table({{"token", token}, {"count", count}}));
  }
  return counters;
}

void SendChests(Call& call) {
  const Json config = ChestSettings(call);
  const Json chests = FindOrBeginChests(call, config);
  Json boxes = Json::List();
  Json categories = Json::Table();
  for (const Json& each : config["boxes"].Items()) {
    Json box = each.DeepCopy();
    box.Set("free", NextFreeDrawOf(chests, each));
    boxes.Append(box);
  }
  for (const auto& [name, prizes] : config["categories"].Members()) {
    Json lines = Json::List();
    for (const auto& [line, weight] : prizes.Members()) lines.Append(line);
    categories.Set(name, Json::Table({{"name", name}, {"items", engine::WriteRecord(ReadGoods(call, lines))}}));
  }
  const Json set = Json::Table({{"name", config["set"]}, {"version", config["version"]}, {"boxes", boxes}});
  call.result.Set("gacha",
                  Json::Table({{"groups", Json::List({Json::Table({{"group", config["group"]}, {"set", set}})})},
                               {"categories", categories},
                               {"tokens", CountersOf(chests["tokens"])},
                               {"fragments", CountersOf(chests["fragments"])},
                               {"maxspins", kMaxSpins}}));
}

// Returns the chest that the request names; null if it is not on offer now.
Json FindRequestedBox(const Call& call, const Json& config) {
  for (const char* name : {"group", "set", "version"}) {
    if (Dot::String(name, call.data) != config[name].Text()) return {};
  }
  for (const Json& box : config["boxes"].Items()) {
    if (box["name"].Text() == Dot::String("box", call.data)) return box;
  }
  return {};
}

// Returns the price of one draw for that kind of payment. Its quantity is 0 if the chest can't be paid for that way.
RedeemerObject PriceOf(const Json& box, std::string_view payment) {
  if (payment == "token") return {"gs", std::string(box["token"].Text()), box["tokenc"]["cost"].Integer()};
  if (payment == "hc") return {"res", "hc", box["hc"]["cost"].Integer()};
  return {"inv", "sc", payment == "sc" ? box["sc"]["cost"].Integer() : 0};
}

// Draws one prize. Prizes with a higher weight come more often.
std::string_view PickPrize(const Json& prizes) {
  int totalWeight = 0;
  for (const auto& [line, weight] : prizes.Members()) totalWeight += static_cast<int>(weight.Integer());
  int roll = engine::random::Range(0, totalWeight);
  for (const auto& [line, weight] : prizes.Members()) {
    roll -= static_cast<int>(weight.Integer());
    if (roll < 0) return line;
  }
  return {};
}

// Returns the prizes that a script has chosen; by default, random ones. The first draw from a chest also brings its
// "first" prizes.
Json PickPrizes(Call& call, const Json& config, const Json& box, std::int64_t spins) {
  const Json chosenPrizes = std::exchange(call.state["chests"], Json::Table())["next"];
  if (chosenPrizes.Size() > 0) return chosenPrizes;
  Json lines = Json::List();
  Json openedBoxes = FindOrAddTable(FindOrBeginChests(call, config), "opened");
  if (!openedBoxes.Has(box["name"].Text())) {
    openedBoxes.Set(box["name"].Text(), /*value=*/true);
    for (const Json& line : box["first"].Items()) lines.Append(line);
  }
  for (std::int64_t spin = 0; spin < spins; ++spin) {
    for (const auto& [category, draws] : box["draws"].Members()) {
      for (std::int64_t draw = 0; draw < draws.Integer(); ++draw)
        lines.Append(PickPrize(config["categories"][category]));
    }
  }
  return lines;
}

// Whether the store offers the chest. Players earn the other chests with trading boats.
bool IsInStore(Call& call, const Json& box) {
  const Json cards = call.Get<StoreConfig>().data["CommanderStoreOfferConfig"];
  return std::ranges::any_of(cards.Items(), [&](const Json& card) { return card["gachaBox"] == box["name"]; });
}

void OpenChest(Call& call) {
  const Json config = ChestSettings(call);
  const Json box = FindRequestedBox(call, config);
  const std::int64_t spins = Dot::Long("spins", call.data);
  RedeemerObject price = PriceOf(box, Dot::String("payment", call.data));
  if (box.IsNull() || spins < 1 || spins > kMaxSpins || price.quantity < 1) return call.Refuse();
  FindOrBeginChests(call, config);
  price.quantity *= spins;
  if (!Pay(call, {price})) return call.Refuse("ID_UI_NSF_COMMON");
  const Goods prizes = ReadGoods(call, PickPrizes(call, config, box, spins));
  Give(call, prizes);
  if (IsInStore(call, box)) CountForQuests(call, call.Uid(), "Store", {});
  call.result = Json::Table({{"softToPay", price.data == "sc" ? price.quantity : 0},
                             {"spins", spins},
                             {"items", engine::WriteRecord(prizes)}});
}

// Gives the token for a free draw. The next one is available after a while.
void ClaimFree(Call& call) {
  const Json config = ChestSettings(call);
  const Json box = FindRequestedBox(call, config);
  const Json chests = FindOrBeginChests(call, config);
  const std::int64_t freeDraw = NextFreeDrawOf(chests, box);
  const std::int64_t next = call.Now() + box["freeEvery"].Integer();
  if (box.IsNull() || freeDraw < 0 || freeDraw > call.Now() + kMaxClockDifferenceMS / 1000) return call.Refuse();
  const std::string token(box["token"].Text());
  FindOrAddTable(chests, "free").Set(box["name"].Text(), next);
  Give(call, {{"gs", token, 1}});
  const Json change = Json::Table({{"group", config["group"]}, {"box", box["name"]}, {"free", next}});
  call.Push("GachaManager", "free", Json::Table({{"changes", Json::List({change})}}));
  call.result = Json::Table({{"token", token}, {"count", chests["tokens"][token]}, {"free", next}});
}

void SetNextPrizes(Call& call) { call.state["chests"].Set("next", call.data["next"]); }

const Routes routes({{"DATA gacha", SendChests},
                     {"POST /gacha/pick", OpenChest},
                     {"POST /gacha/claimfree", ClaimFree},
                     {"POST /gacha/incrementDirectPurchase", [](Call&) {}},
                     {"SCRIPT gacha", SetNextPrizes}});

}  // namespace
}  // namespace standins
