/*
 * Sends store orders to the backend and turns its replies into an error text and a table for the
 * callback. The public methods differ only in their path, their data and how they want errors
 * presented; Post does the rest for all of them.
 */
#include "client/sdk/store/GameStoreAPI.h"

#include "client/sdk/goods/RedeemerManager.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/hub/Nonce.h"
#include "client/sdk/hub/Response.h"

namespace Hux::Zentro {
namespace {

using engine::Json;

Json TablesOf(const auto& orders) {
  Json tables = Json::List();
  for (const auto& order : orders) tables.Append(order.ToTable());
  return tables;
}

}  // namespace

Json GameStoreOrder::ToTable() const {
  Json table = Pricing.toHashTable();
  // An order for a single item carries no "quantity" key.
  if (Quantity > 1) table.Set("quantity", Quantity);
  if (!Context.IsNull()) table.Set("context", Context);
  return table;
}

Json GameStoreUseOrder::ToTable() const {
  // Item must be set, as it supplies the base of the table.
  Json table = Item->toHashTable();
  if (!Context.IsNull()) table.Set("context", Context);
  return table;
}

void GameStoreAPI::BuyItems(const Orders& buyOrders, bool autoUseItems, bool translateNSF, Callback cb) {
  // Both values of translateNSF pass on the table of an "nsf" error; the flag only chooses between
  // a message and the raw code.
  Json data = Json::Table({{"items", TablesOf(buyOrders)}});
  if (autoUseItems) data.Set("auto_use", /*value=*/true);
  Post("/gamestore/buy", data, translateNSF ? NsfResponse::Text : NsfResponse::RawError, /*passesBadGiftTable=*/false,
       std::move(cb));
}

void GameStoreAPI::GiftItems(const Orders& buyOrders, const std::vector<Id>& giftToIds, bool translateNSF,
                             Callback cb) {
  // The recipients apply to the request as a whole, not to single orders.
  Post("/gamestore/gift", Json::Table({{"items", TablesOf(buyOrders)}, {"giftTo", giftToIds}}),
       translateNSF ? NsfResponse::Text : NsfResponse::RawError, /*passesBadGiftTable=*/true, std::move(cb));
}

void GameStoreAPI::SellItems(const Orders& sellOrders, Callback cb) {
  Post("/gamestore/sell", Json::Table({{"items", TablesOf(sellOrders)}}), NsfResponse::TextWithoutTable,
       /*passesBadGiftTable=*/false, std::move(cb));
}

void GameStoreAPI::UseItems(const std::vector<GameStoreUseOrder>& useOrders, const Json& context, Callback cb) {
  Json data = Json::Table({{"items", TablesOf(useOrders)}});
  // This context belongs to the whole request and is sent besides those of the single orders.
  if (!context.IsNull()) data.Set("context", context);
  Post("/gamestore/use", data, NsfResponse::TextWithoutTable, /*passesBadGiftTable=*/false, std::move(cb));
}

void GameStoreAPI::Post(const char* path, Json data, NsfResponse nsf, bool passesBadGiftTable, Callback cb) {
  data.Set("api", GameStoreAPIVersion);
  // Generated here, so that each request gets its own.
  data.Set("nonce", Nonce::Generate());
  _endpoint.Post(path, data, [=](Response& response) {
    const Json table = response.hashtable();
    const std::string error = response.errorStr();
    if (response.error.IsNull()) return cb({}, table);
    // Errors other than "nsf" come with a null table, except "badgift" when gifting, where the
    // caller receives the response's details.
    if (error != "nsf") return cb(response.localizedError(), passesBadGiftTable && error == "badgift" ? table : Json());
    if (nsf == NsfResponse::RawError) return cb(error, table);
    // Without a RedeemerManager to word the message, the response's own text is used. Selling and
    // using items get the text but a null table.
    const auto* goods = Hub::Find<RedeemerManager>();
    cb(goods ? goods->GetNSFErrorMessage(RedeemerItem(table)) : response.localizedError(),
       nsf == NsfResponse::Text ? table : Json());
  });
}

}  // namespace Hux::Zentro
