#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "client/core/data/ImageWithDescription.h"
#include "client/sdk/goods/RedeemerItem.h"
#include "client/sdk/store/iap/Metadata.h"
#include "engine/core/Json.h"

namespace Hux::IAP {

enum class ItemType { Consumable, NonConsumable, Subscription };

// An item sold for real money: a payout of the backend, with its price in the device's app store. Screens hold a
// std::shared_ptr<const Item>; only the payments manager and the provider change items.
class Item {
 public:
  // Texts of a screen that follows a purchase.
  struct ExtendedPurchaseCompleteInfo {
    std::string TitleFormat = "{0}", RedeemersLabel;
    std::vector<std::string> Reminders;
    std::vector<ImageWithDescription> Hints;
    std::vector<std::string> Alerts;
    std::string CallToAction, CallToActionText;

    ExtendedPurchaseCompleteInfo(std::string_view cdn, const engine::Json& table);
    std::string GetTitle(const Item& item) const;
    std::string ToString() const;
  };

  // `trkId` is the buyer's external id; `cdn` is the base address of the images.
  explicit Item(std::string_view trkId = {}, const engine::Json& data = engine::Json::Table(),
                std::string_view cdn = {}, const MetadataTypes& types = {});

  std::int32_t index;  // number of items created before this one
  engine::Json source;
  std::string CDN;
  std::string productId;  // ID in the app store, which several payouts may share
  std::int32_t payoutId;

  float cost;                 // in units of the backend's currency, such as 4.99
  float cents;                // price in hundredths of a unit of `currencyCode`
  std::string localizedCost;  // as the player reads it
  std::string currencyCode;
  bool valid = false;  // whether the app store sells it

  std::int32_t showAfter;  // Unix time in seconds, like all times here
  ItemType type = ItemType::Consumable;
  std::int32_t value;  // number of pearls
  std::int32_t bonusCurrency;
  bool includesBonus;
  std::vector<Zentro::RedeemerItem> redeemers;  // what else comes with it

  engine::Json metadata, locStrings;
  std::string localizedTitle, longName, localizedDesc, longDesc, shortDesc;
  std::vector<std::string> longDescBullets, alerts;
  std::string buttonDesc, buttonTxt;
  std::string developerPayload;  // see DeveloperPayload

  std::int32_t endTime, warningTime, criticalTime;
  bool clientFailOnExpiry;

  bool imageS3, smallImageS3, detailsImageS3;  // whether these images are hosted below `CDN`
  std::string image, smallImage, detailsImage;

  bool useExtendedPurchaseComplete;
  ExtendedPurchaseCompleteInfo extendedPurchaseCompleteInfo;
  std::vector<std::string> tabs;  // store tabs that show it; empty: all
  std::string groupId;

  bool show() const;
  void SetShow(bool show) { _show = show; }
  bool Expires() const { return endTime > 0; }
  std::int32_t SecondsRemaining() const;  // -1 if it never expires; also negative once it has
  std::optional<std::string> GetPercentOff() const { return FromMetadata("percentOff"); }
  std::optional<std::string> GetSlashedCost() const { return FromMetadata("slashedCost"); }
  bool ContainsRedeemer(const Zentro::RedeemerItem& item) const;
  // Returns data of a type that the game has registered for payouts; see MetadataTypes.
  template <class T>
  std::shared_ptr<const T> GetExternalMetadata(std::string_view name = {}) const {
    return _external_metadatas.Get<T>(name);
  }
  std::string ToString() const;

 private:
  std::optional<std::string> FromMetadata(std::string_view key) const;

  bool _show;
  Metadata _external_metadatas;
};

}  // namespace Hux::IAP
