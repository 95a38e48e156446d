#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "client/sdk/goods/RedeemerItem.h"
#include "engine/core/Json.h"
#include "engine/core/Math.h"

namespace Hux::Zentro {

// What one draw costs in one kind of payment.
struct GachaBoxSpendInfo {
  std::int32_t Cost = 0, Sale = 0, Xp = 0;

  GachaBoxSpendInfo() = default;
  explicit GachaBoxSpendInfo(const engine::Json& table);
  bool IsOnSale() const { return Sale >= 1 && Sale < Cost; }
  std::string ToString() const;
};

struct GachaSet;

// A gacha chest: the price of a draw, the possible prizes, and what its card in the store shows. Lists of prizes are
// built from the manager's categories on first use, then cached.
struct GachaBox {
  enum class Free { NoFree, Claimable, Wait };

  std::int32_t Index, SortKey;
  std::string CDN;                       // base URL of the chest's images that are on the CDN
  std::string Name;                      // the chest's id
  std::string Group, PickSet, Version;   // identify the chest in requests, together with `Name`
  std::string Description, DisplayName;  // the chest's tokens have the same display name
  std::string Token;                     // id of the tokens that open the chest, and of their fragments
  bool VisibleIfCantBuy;
  std::int32_t EndTime;
  std::int32_t FreeTime;  // time of the next free draw; 0: now, negative: never. Changes while the game runs
  std::int32_t Multiplier;
  std::string MultiplierText;  // always empty
  GachaBoxSpendInfo SoftCurrency, HardCurrency, Tokens;
  std::string BannerText;
  engine::Color BannerColor, Tint;
  std::string FragmentName;
  std::string BackgroundImage, KovantBackgroundImage, OpenImage, ClosedImage, TokenImage, FragmentImage;
  bool BackgroundOnCDN, KovantBackgroundOnCDN, OpenOnCDN, ClosedOnCDN, TokenImageOnCDN, FragmentImageOnCDN;
  std::string TokenModel, TokenParticleEffect, FragmentMaterial;
  std::int32_t WarningTime, CriticalTime;
  bool CarouselEnabled;
  std::int32_t CarouselCount;
  float CarouselFeaturedRatio, CarouselFeaturedDisplayChance;
  std::string PresentationSequence;
  std::int32_t MinItems, MaxItems;

  GachaBox(const GachaSet& set, std::int32_t index, const engine::Json& table);

  bool IsValid() const { return !Name.empty() && (SoftCurrency.Cost || HardCurrency.Cost || Tokens.Cost); }
  bool Banner() const { return !BannerText.empty(); }
  Free FreeState() const;
  bool IsFreeBox() const { return FreeState() != Free::NoFree; }
  std::int32_t FreeSecondsRemaining() const;  // until the next free draw; negative if there is nothing to wait for

  // ---- Prizes
  const std::vector<RedeemerItem>& PossiblePrizes() const;
  const std::vector<RedeemerItem>& CarouselFeaturedPrizes() const;
  const std::vector<RedeemerItem>& BoxFeaturedPrizes() const;

  std::string ToString() const;

 private:
  std::vector<std::string> possibleCategories, featuredCategories;
  std::vector<RedeemerItem> boxFeatured, carouselFeatured;
  mutable std::optional<std::vector<RedeemerItem>> possiblePrizes, allFeatured;
};
using GachaBoxPtr = std::shared_ptr<const GachaBox>;

// The chests of a group.
struct GachaSet {
  std::int32_t Index = 0;
  std::string Group, Name, Version;
  std::vector<std::string> AttractImages;
  std::vector<RedeemerItem> PossiblePrizes;
  std::vector<std::shared_ptr<GachaBox>> Boxes;

  GachaSet() = default;
  GachaSet(std::string group, std::int32_t index, const engine::Json& table);
  bool IsValid() const { return !Name.empty() && !Version.empty(); }
  std::string ToString() const;
};

struct GachaGroup {
  std::string Name;
  GachaSet Set;

  GachaGroup(std::int32_t index, const engine::Json& table);
  bool IsValid() const { return !Name.empty() && Set.IsValid(); }
  std::string ToString() const;
};

// Prizes that several chests share.
struct GachaCategory {
  std::string Name;
  std::vector<RedeemerItem> Items;

  GachaCategory() = default;
  explicit GachaCategory(const engine::Json& table);
  bool IsValid() const { return !Name.empty(); }
};

// How many tokens of a kind the player has, or fragments of them.
struct GachaTokenCount {
  std::string Name;
  std::int32_t Count;

  explicit GachaTokenCount(const engine::Json& table);
  bool IsValid() const { return !Name.empty(); }
  std::string ToString() const;
};

using GachaFragmentCount = GachaTokenCount;

struct GachaFreeTimeChange {
  std::string Group, Box;
  std::int32_t FreeTime;

  explicit GachaFreeTimeChange(const engine::Json& table);
  bool IsValid() const { return !Group.empty() && !Box.empty(); }
  std::string ToString() const;
};

}  // namespace Hux::Zentro
