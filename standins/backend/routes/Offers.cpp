// Offers for individual players. Some exist from the start, others appear later or after something the player does;
// deals are renewed each day. The player's record counts how often each was bought.

#include "standins/backend/routes/Offers.h"

#include "client/core/data/Dot.h"
#include "engine/core/Class.h"
#include "engine/core/Find.h"
#include "standins/backend/Backend.h"
#include "standins/backend/Routes.h"
#include "standins/backend/routes/Commands.h"
#include "standins/backend/routes/GameStore.h"
#include "standins/backend/routes/Pictures.h"
#include "standins/backend/routes/Quests.h"
#include "standins/backend/routes/StoreConfig.h"
#include "standins/backend/World.h"

namespace standins {
namespace {

using engine::Json;
using Hux::Dot;
using Goods = std::vector<RedeemerObject>;

Json OfferSettings(Call& call) { return call.Get<StoreConfig>().data["offers"]; }

// Returns the player's record of an offer: when it ends, and how often it was bought. Null if the player never had it.
Json OfferRecordOf(const Call& call, std::string_view name) { return call.player["offers"][name]; }

bool HasText(const Json& list, std::string_view text) {
  return engine::Contains(list.Items(), text, [](const Json& each) { return each.Text(); });
}

bool IsOfferOver(const Call& call, const Json& record) {
  const std::int64_t end = record["exp"].Integer();
  return record.IsNull() || record.Has("declined") || (end != 0 && end <= call.Now());
}

bool IsSoldOut(const Json& config, const Json& record) {
  return record["purchaseCount"].Integer() >= config["maxBuysPerActivation"].Integer(1) ||
         record["totalPurchaseCount"].Integer() >= config["maxbuys"].Integer(1);
}

// Returns the offer in the format that clients read.
Json OfferData(Call& call, const std::string& name) {
  Json table = OfferSettings(call)[name].DeepCopy();
  for (const auto& [member, value] : OfferRecordOf(call, name).Members()) table.Set(member, value);
  for (const char* goods : {"item_purchase_redeemer", "item_cost", "item_sale", "featured"}) {
    if (table[goods].IsList()) table.Set(goods, engine::WriteRecord(ReadGoods(call, table[goods])));
  }
  table.Set("item_name", name);
  table.Set("item_sm_img", table["item_banner"]);  // the same picture fits cards of all sizes
  return table;
}

void RenewDeal(Call& call);

void BeginOffer(Call& call, const std::string& name) {
  const Json config = OfferSettings(call)[name];
  const Json previous = OfferRecordOf(call, name);
  const std::int64_t duration = config["lasts"].Integer();
  const bool isDeal = HasText(config["tags"], "daily_deal");
  // Asking for a deal again before it ends neither resets the purchases nor extends the time.
  const bool isRunning = isDeal && previous["exp"].Integer() > call.Now();
  std::int64_t end = duration > 0 ? call.Now() + duration : 0;
  if (isRunning) end = previous["exp"].Integer();
  const std::int64_t bought = isDeal && !isRunning ? 0 : previous["totalPurchaseCount"].Integer();
  FindOrAddTable(call.player, "offers")
      .Set(name, Json::Table({{"exp", end}, {"purchaseCount", 0}, {"totalPurchaseCount", bought}}));
  if (isDeal && !isRunning) {
    call.Later(static_cast<double>(duration), RenewDeal, Json::Table({{"name", name}, {"exp", end}}));
  }
}

void ActivateOffer(Call& call, const std::string& name) {
  BeginOffer(call, name);
  call.Push(call.Uid(), "OffersManager", "offer-activated", Json::Table({{"result", OfferData(call, name)}}));
}

// Players who are offline get the new deal at their next login.
void RenewDeal(Call& call) {
  const std::string name = Dot::String("name", call.data);
  if (OfferRecordOf(call, name)["exp"] == call.data["exp"] && call.player.Has("session")) ActivateOffer(call, name);
}

// An offer that is due while its player is offline or a newcomer, who has no store yet, begins at their next login on
// the continent.
void ActivateScheduledOffer(Call& call) {
  const std::string name = Dot::String("name", call.data);
  if (call.backend.IsConnected(call.Uid()) && !World::IsNewcomer(call.player)) {
    ActivateOffer(call, name);
  } else {
    OfferRecordOf(call, name).Set("isDue", /*value=*/true);
  }
}

// ---- Requests

void SendOffers(Call& call) { call.result = UpdateOffers(call); }

void CountOfferPurchase(Call& call, const std::string& name) {
  Json record = FindOrAddTable(call.player, "offers." + name);
  for (const char* count : {"purchaseCount", "totalPurchaseCount"}) record.Set(count, record[count].Integer() + 1);
  call.Push("OffersManager", "offer-purchased", Json::Table({{"item_name", name}}));
}

bool MatchesPrice(const Json& shown, const Goods& costs) {
  return RedeemerObject::ToRedeemerString(engine::ReadRecord<Goods>(shown, "the price of an offer")) ==
         RedeemerObject::ToRedeemerString(costs);
}

void AcceptOffer(Call& call) {
  const std::string name = Dot::String("item_name", call.data);
  const Json config = OfferSettings(call)[name];
  const Json record = OfferRecordOf(call, name);
  const Json shownPricing = call.data["pricing"];
  const bool isDirect = config["item_category"].Text() == "Direct";
  const bool isForMoney = config["item_category"].Text() == "IAP";
  const Goods costs = ReadGoods(call, config[config.Has("item_sale") ? "item_sale" : "item_cost"]);
  if (isForMoney || IsOfferOver(call, record) || IsSoldOut(config, record) ||
      (isDirect && !MatchesPrice(shownPricing, costs))) {
    return call.Refuse("ID_ZENTRO_ERROR_PAYOUT_EXPIRED");
  }
  std::optional<Goods> goods;
  if (!isDirect) {
    goods = SellFromGameStore(call, config["item_cost"].Text(), shownPricing[0]["pricing_id"].Text(), 1);
  } else if (Pay(call, costs)) {
    goods = ReadGoods(call, config["item_purchase_redeemer"]);
    Give(call, *goods);
  }
  if (!goods) return call.Refuse("nsf", shownPricing[0]);
  CountOfferPurchase(call, name);
  CountForQuests(call, call.Uid(), "Store", {});
  call.result.Set("redeemers", engine::WriteRecord(*goods));
}

void Decline(Call& call) {
  const std::string name = Dot::String("item_name", call.data);
  if (OfferRecordOf(call, name).IsNull()) return call.Refuse();
  OfferRecordOf(call, name).Set("declined", /*value=*/true);
  call.result.Set("item_name", name);
}

// Activates the offers that fit what the player has just done, each of them only once.
void TriggerOffers(Call& call) {
  const std::string trigger = Dot::String("trigger", call.data);
  for (const auto& [offer, config] : OfferSettings(call).Members()) {
    const std::string name(offer);
    Json triggeredOffers = FindOrAddTable(call.player, "offersTold");
    if (triggeredOffers.Has(name) || !HasText(config["triggers"], trigger) ||
        IsSoldOut(config, OfferRecordOf(call, name)))
      continue;
    triggeredOffers.Set(name, /*value=*/true);
    ActivateOffer(call, name);
  }
}

void ActivateIfKnown(Call& call, const std::string& name) {
  if (OfferSettings(call).Has(name)) {
    ActivateOffer(call, name);
  } else {
    call.Refuse();
  }
}

const Routes routes({{"GET /offers/getLoginData", SendOffers},
                     {"POST /offers/accept", AcceptOffer},
                     {"POST /offers/decline", Decline},
                     {"POST /offers/triggerOffers", TriggerOffers},
                     {"POST /offers/manualTrigger", [](Call&) {}},
                     {"POST /player/offers/activate/*", [](Call& call) { ActivateIfKnown(call, call.pathSuffix); }},
                     {"EVENT offer-begins", ActivateScheduledOffer},
                     {"EVENT deal-ends", RenewDeal},
                     {"SCRIPT offer", [](Call& call) { ActivateIfKnown(call, Dot::String("name", call.data)); }}});

// Returns the offer that sells this payout for real money; empty if there is none.
std::string OfferOfPayout(Call& call, std::int64_t payoutId) {
  for (const auto& [name, config] : OfferSettings(call).Members()) {
    if (Dot::Long("item_payoutId", config) == payoutId) return std::string(name);
  }
  return {};
}

}  // namespace

Json UpdateOffers(Call& call) {
  Json offers = Json::List();
  for (const auto& [name, config] : OfferSettings(call).Members()) {
    const std::string id(name);
    const bool isDeal = HasText(config["tags"], "daily_deal");
    const bool isNew = OfferRecordOf(call, id).IsNull();
    const bool isDue = OfferRecordOf(call, id).Has("isDue") && !World::IsNewcomer(call.player);
    if (isNew && config.Has("after")) {
      FindOrAddTable(call.player, "offers").Set(id, Json::Table({{"exp", -1}}));  // not available yet
      call.Later(config["after"].Number(), ActivateScheduledOffer, Json::Table({{"name", id}}));
    } else if (isNew || isDue || (isDeal && OfferRecordOf(call, id)["exp"].Integer() <= call.Now())) {
      BeginOffer(call, id);
    }
    if (!IsOfferOver(call, OfferRecordOf(call, id))) offers.Append(OfferData(call, id));
  }
  return Json::Table({{"cdn", PicturesUrl(call)}, {"orderType", "Priority"}, {"userOffers", offers}});
}

bool CanBuyPayout(Call& call, std::int64_t payoutId) {
  const std::string name = OfferOfPayout(call, payoutId);
  return name.empty() || !IsSoldOut(OfferSettings(call)[name], OfferRecordOf(call, name));
}

void CountPayoutPurchase(Call& call, std::int64_t payoutId) {
  const std::string name = OfferOfPayout(call, payoutId);
  if (!name.empty()) CountOfferPurchase(call, name);
}

}  // namespace standins
