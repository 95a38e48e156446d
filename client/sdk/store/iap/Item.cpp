/*
 * Builds an item from the backend's JSON table and answers questions about its visibility, expiry
 * and texts. The constructor reads all fields once, with defaults for several missing ones, and
 * turns the names of hosted images into full URLs. The app store's data, such as currencyCode and
 * valid, isn't set here. Visibility and remaining time are computed from the clock at each call,
 * so their results change without any change to the item.
 */
#include "client/sdk/store/iap/Item.h"

#include <algorithm>

#include "client/core/data/DeveloperPayload.h"
#include "client/core/data/Dot.h"
#include "client/core/runtime/Time.h"
#include "engine/core/Format.h"

namespace Hux::IAP {

using engine::Json;
using Zentro::RedeemerItem;

// With the base "cdn", a hosted "a.png" becomes "cdn/a.png". An empty name stays empty, so it can
// still be recognized as no picture.
static std::string PictureUrl(std::string picture, bool isOnServer, const std::string& cdn) {
  return picture.empty() || !isOnServer || cdn.empty() ? picture : cdn + "/" + picture;
}

// Members are initialized in the order of their declaration in the class, whatever the order here.
// Keep cost before cents, localizedTitle before longName, and CDN and the S3 flags before the
// images, since the later ones are computed from the earlier ones. A cost of 4.99 gives about 499
// cents, until a store price replaces it. The -1 defaults mean no start time and no end time.
Item::Item(std::string_view trkId, const Json& data, std::string_view cdn, const MetadataTypes& types)
    : source(data),
      CDN(cdn),
      productId(Dot::String("thirdPartyId", data)),
      payoutId(Dot::Integer("payoutid", data)),
      cost(Dot::Single("cost", data)),
      cents(cost * 100),
      localizedCost(Dot::String("coststring", data)),
      showAfter(Dot::Integer("show_after", data, -1)),
      value(Dot::Integer("numOfIGC", data)),
      bonusCurrency(Dot::Integer("igcBonus", data)),
      includesBonus(Dot::Bool("includesBonus", data, /*defaultValue=*/true)),
      redeemers(Dot::List<RedeemerItem>("redeemers", data)),
      metadata(Dot::Object("metadata", data, Json::Table())),
      locStrings(Dot::Object("locStrings", data, Json::Table())),
      localizedTitle(Dot::Loc("longName", data)),
      longName(localizedTitle),
      localizedDesc(Dot::Loc("description", data)),
      longDesc(Dot::String("ldsc", data)),
      shortDesc(Dot::String("sdsc", data)),
      longDescBullets(Dot::StringList("ldscb", data)),
      alerts(Dot::StringList("alerts", data)),
      buttonDesc(Dot::String("bdsc", data)),
      buttonTxt(Dot::String("btxt", data)),
      developerPayload(DeveloperPayload::ToText(trkId, Dot::String("payoutid", data))),
      endTime(Dot::Integer("endtime", data, -1)),
      warningTime(Dot::Integer("warn_time", data)),
      criticalTime(Dot::Integer("crit_time", data)),
      clientFailOnExpiry(Dot::Bool("client_fail_on_expiry", data)),
      imageS3(Dot::Bool("is3", data)),
      smallImageS3(Dot::Bool("sis3", data)),
      detailsImageS3(Dot::Bool("dis3", data)),
      image(PictureUrl(Dot::Loc("i", data), imageS3, CDN)),
      smallImage(PictureUrl(Dot::Loc("si", data), smallImageS3, CDN)),
      detailsImage(PictureUrl(Dot::String("di", data), detailsImageS3, CDN)),
      useExtendedPurchaseComplete(Dot::Bool("extended_purchase_complete", data)),
      extendedPurchaseCompleteInfo(cdn, data["epci"]),
      tabs(Dot::StringList("tabs", data)),
      groupId(Dot::String("group", data)),
      _show(Dot::Bool("show", data)),
      _external_metadatas(types, cdn, data["external_metadata"]) {
  static std::int32_t next = 0;
  // Default-constructed items count too, while a copy keeps the index of its source.
  index = next++;
}

// Either condition is enough, so SetShow(false) doesn't hide an item whose showAfter time has
// passed. Values below 1 mean that there is no such time.
bool Item::show() const { return _show || (showAfter >= 1 && Time::Now() >= showAfter); }

// With an endTime of 1000, the result is 60 at 940 and -10 at 1010. At 1001 it is -1, as for an
// item without an end, so use Expires to tell them apart.
std::int32_t Item::SecondsRemaining() const { return Expires() ? endTime - Time::Now() : -1; }

bool Item::ContainsRedeemer(const RedeemerItem& item) const {
  return std::ranges::any_of(redeemers, [&](const RedeemerItem& redeemer) { return redeemer.IsSameItem(item); });
}

std::optional<std::string> Item::FromMetadata(std::string_view key) const {
  // The nullopt default lets callers tell a missing entry from an empty text.
  return Dot::String(key, metadata, std::nullopt);
}

std::string Item::ToString() const {
  return engine::Format("{0}:{1} Visible:{2} Image:{3}", payoutId, productId, show(), image);
}

// Without a title in the table, the format "{0}" shows the item's own title unchanged.
Item::ExtendedPurchaseCompleteInfo::ExtendedPurchaseCompleteInfo(std::string_view cdn, const Json& table)
    : TitleFormat(Dot::String("title", table, "{0}")),
      RedeemersLabel(Dot::String("rlabel", table)),
      Reminders(Dot::StringList("reminders", table)),
      Hints(Dot::List<ImageWithDescription>("hints", table, cdn)),
      Alerts(Dot::StringList("alerts", table)),
      CallToAction(Dot::String("cta", table)),
      CallToActionText(Dot::String("cta_txt", table)) {}

std::string Item::ExtendedPurchaseCompleteInfo::GetTitle(const Item& item) const {
  const std::string& title = item.localizedTitle;
  // "Enjoy {0}!" with the title "Chest" gives "Enjoy Chest!". An empty title is returned as it is,
  // so no sentence with a gap appears.
  return title.empty() || TitleFormat.empty() ? title : engine::Format(TitleFormat, title);
}

std::string Item::ExtendedPurchaseCompleteInfo::ToString() const {
  return engine::Format("Title:{0} Label:{1} Reminders:{2} Hints:{3} Alerts:{4} CTA:{5} CTA Text:{6}", TitleFormat,
                        RedeemersLabel, Reminders.size(), Hints.size(), Alerts.size(), CallToAction, CallToActionText);
}

}  // namespace Hux::IAP
