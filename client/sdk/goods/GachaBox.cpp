/*
 * Builds groups, sets, chests and prize categories from the backend's tables, and answers
 * questions about a chest's free draw and prizes. Construction runs from the top down: a group
 * passes its name to its set, and the set passes itself to each chest, which takes over the
 * identifiers that its own table lacks. Chests keep just the names of their prize categories.
 * These are looked up in the manager when a list of prizes is first requested, so the categories
 * need to be loaded by then.
 */
#include "client/sdk/goods/GachaBox.h"

#include <fmt/format.h>

#include <algorithm>

#include "client/core/data/Dot.h"
#include "client/core/data/Uri.h"
#include "client/core/runtime/Time.h"
#include "client/sdk/goods/GachaManager.h"
#include "client/sdk/hub/Hub.h"
#include "engine/core/Format.h"

namespace Hux::Zentro {
namespace {

// Calls `visit` with the prizes of each of these categories, and skips unknown ones.
void ForEachCategory(const std::vector<std::string>& names, const auto& visit) {
  const auto* gacha = Hub::Find<GachaManager>();
  // Without a manager nothing is visited, and the caller's list keeps what it had.
  if (!gacha) return;
  for (const std::string& name : names) {
    if (const GachaCategory* category = gacha->GetGachaCategory(name)) visit(category->Items);
  }
}

// Returns the localized name of an image, or its URL below `cdn` if the table's `flag` is set.
std::string ReadImageUrl(std::string_view name, std::string_view flag, std::string_view cdn,
                         const engine::Json& table) {
  // The name is localized before the URL is built, so a language can have its own image on the CDN
  // too.
  const std::string image = Dot::Loc(name, table);
  return Dot::Bool(flag, table) ? Uri::Combine(cdn, image) : image;
}

}  // namespace

GachaBoxSpendInfo::GachaBoxSpendInfo(const engine::Json& table)
    : Cost(Dot::Integer("cost", table)), Sale(Dot::Integer("sale", table)), Xp(Dot::Integer("xp", table)) {}

std::string GachaBoxSpendInfo::ToString() const {
  return engine::Format("OnSale:{0} Cost:{1} Sale:{2} Xp:{3}", IsOnSale(), Cost, Sale, Xp);
}

// Members are initialized in the order of their declaration, so `CDN` has to stay declared above
// the images, whose URLs are built from it. Optional numbers such as the end time use -1 for "not
// given", because 0 can be a real value: a `FreeTime` of 0 means that a draw is free now.
GachaBox::GachaBox(const GachaSet& set, std::int32_t index, const engine::Json& table)
    : Index(index),
      SortKey(Dot::Integer("sort", table, index)),
      CDN(Dot::String("cdn", table)),
      Name(Dot::Loc("name", table)),
      Group(Dot::String("group", table)),
      PickSet(Dot::String("set", table)),
      Version(Dot::String("version", table)),
      Description(Dot::Loc("desc", table)),
      DisplayName(Dot::Loc("displayname", table)),
      Token(Dot::String("token", table)),
      VisibleIfCantBuy(Dot::Bool("vinb", table, /*defaultValue=*/!table.IsTable())),
      EndTime(Dot::Integer("end", table, -1)),
      FreeTime(Dot::Integer("free", table, -1)),
      Multiplier(Dot::Integer("multiplier", table)),
      SoftCurrency(Dot::Object("sc", table)),
      HardCurrency(Dot::Object("hc", table)),
      Tokens(Dot::Object("tokenc", table)),
      BannerText(Dot::Loc("banner", table)),
      BannerColor(Dot::Colour("bannercolor", table)),
      Tint(Dot::Colour("tint", table)),
      FragmentName(Dot::Loc("fragmentname", table)),
      BackgroundImage(ReadImageUrl("bg", "bgs3", CDN, table)),
      KovantBackgroundImage(ReadImageUrl("kovantbg", "kovantbgs3", CDN, table)),
      OpenImage(ReadImageUrl("openimg", "opens3", CDN, table)),
      ClosedImage(ReadImageUrl("closedimg", "closeds3", CDN, table)),
      TokenImage(ReadImageUrl("tokenimg", "tokenimgs3", CDN, table)),
      FragmentImage(ReadImageUrl("fragmentimg", "fragmentimgs3", CDN, table)),
      BackgroundOnCDN(Dot::Bool("bgs3", table)),
      KovantBackgroundOnCDN(Dot::Bool("kovantbgs3", table)),
      OpenOnCDN(Dot::Bool("opens3", table)),
      ClosedOnCDN(Dot::Bool("closeds3", table)),
      TokenImageOnCDN(Dot::Bool("tokenimgs3", table)),
      FragmentImageOnCDN(Dot::Bool("fragmentimgs3", table)),
      TokenModel(Dot::Loc("tokenmdl", table)),
      TokenParticleEffect(Dot::Loc("tokenpe", table)),
      FragmentMaterial(Dot::Loc("fragmentmat", table)),
      WarningTime(Dot::Integer("warningtime", table, -1)),
      CriticalTime(Dot::Integer("criticaltime", table, -1)),
      CarouselEnabled(Dot::Bool("caren", table, /*defaultValue=*/true)),
      CarouselCount(Dot::Integer("carcount", table, -1)),
      CarouselFeaturedRatio(Dot::Single("carfratio", table)),
      CarouselFeaturedDisplayChance(Dot::Single("carfchance", table, 1)),
      PresentationSequence(Dot::String("pseq", table)),
      MinItems(Dot::Integer("minitems", table, -1)),
      MaxItems(Dot::Integer("maxitems", table, -1)),
      possibleCategories(Dot::StringList("ppl", table)),
      featuredCategories(Dot::StringList("cfpl", table)),
      boxFeatured(Dot::List<RedeemerItem>("boxfitems", table)),
      carouselFeatured(Dot::List<RedeemerItem>("featured", table)) {
  // The chest's own values win, and the set fills the gaps. This relies on the set having read its
  // group, name and version before it creates its chests.
  if (Group.empty()) Group = set.Group;
  if (PickSet.empty()) PickSet = set.Name;
  if (Version.empty()) Version = set.Version;
}

GachaBox::Free GachaBox::FreeState() const {
  if (FreeTime < 0) return Free::NoFree;
  // The comparison is strict: with a `FreeTime` of 500 the state is still `Wait` at 500 and
  // becomes `Claimable` at 501.
  return FreeTime == 0 || Time::Now() > FreeTime ? Free::Claimable : Free::Wait;
}

std::int32_t GachaBox::FreeSecondsRemaining() const {
  // Gives -1 both when a draw is free now and when there never is one, so use `FreeState` to tell
  // these apart. Once a set time has passed, the result keeps falling: a `FreeTime` of 500 gives 0
  // at 500 and -20 at 520.
  return FreeTime < 1 ? -1 : FreeTime - static_cast<std::int32_t>(Time::Now());
}

const std::vector<RedeemerItem>& GachaBox::PossiblePrizes() const {
  if (possiblePrizes) return *possiblePrizes;
  // Filled in before the lookup, so an empty result is cached as well. Whatever the first call
  // finds is kept for the life of the chest, and categories that arrive later don't show up.
  possiblePrizes.emplace();
  ForEachCategory(possibleCategories, [&](const std::vector<RedeemerItem>& items) {
    // Keeps duplicates: a prize in two of the categories is listed twice, unlike in
    // `CarouselFeaturedPrizes`.
    possiblePrizes->insert(possiblePrizes->end(), items.begin(), items.end());
  });
  return *possiblePrizes;
}

const std::vector<RedeemerItem>& GachaBox::CarouselFeaturedPrizes() const {
  if (allFeatured) return *allFeatured;
  // The chest's own featured prizes come first and are taken as they are. Prizes from categories
  // follow if the list has no same item yet: own prizes A with categories {A, B} and {B, C} give
  // A, B, C.
  allFeatured = carouselFeatured;
  ForEachCategory(featuredCategories, [&](const std::vector<RedeemerItem>& items) {
    for (const RedeemerItem& item : items) {
      const auto isSame = [&](const RedeemerItem& other) { return other.IsSameItem(item); };
      if (std::ranges::none_of(*allFeatured, isSame)) allFeatured->push_back(item);
    }
  });
  return *allFeatured;
}

const std::vector<RedeemerItem>& GachaBox::BoxFeaturedPrizes() const {
  // Prizes featured for the box itself replace those of the carousel and are not merged with them.
  return boxFeatured.empty() ? CarouselFeaturedPrizes() : boxFeatured;
}

std::string GachaBox::ToString() const {
  // Indexed by the value of `Free`, so the names must keep the order of that enum.
  constexpr std::string_view kStates[] = {"NoFree", "Claimable", "Wait"};
  return fmt::format(
      "Name:{}\n\tGroup:{}\n\tSet:{}\n\tVersion:{}\n\tToken:{}\n\tFree:{} "
      "({})\n\tSoftCurrency:{}\n\tHardCurrency:{}\n\tTokens:{}",
      Name, Group, PickSet, Version, Token, FreeTime, kStates[static_cast<int>(FreeState())], SoftCurrency.ToString(),
      HardCurrency.ToString(), Tokens.ToString());
}

GachaSet::GachaSet(std::string group, std::int32_t index, const engine::Json& table)
    : Index(index),
      Group(std::move(group)),
      Name(Dot::String("name", table)),
      Version(Dot::String("version", table)),
      AttractImages(Dot::StringList("attracts", table)),
      PossiblePrizes(Dot::List<RedeemerItem>("possiblePrizes", table)) {
  // The last image in the table becomes the first in the list.
  std::ranges::reverse(AttractImages);
  std::int32_t boxIndex = 0;
  for (const engine::Json& each : table["boxes"].Items()) {
    // The index counts skipped chests too, so it is the position in the table and not in `Boxes`:
    // if the second of three chests has no price, the others keep 0 and 2. It also serves as the
    // sort key of chests that have none.
    auto box = std::make_shared<GachaBox>(*this, boxIndex++, each);
    if (box->IsValid()) Boxes.push_back(std::move(box));
  }
}

std::string GachaSet::ToString() const {
  std::string text = fmt::format("Name:{}\n\tGroup:{}\n\tVersion:{}\n\tBoxes:{}", Name, Group, Version, Boxes.size());
  for (const auto& box : Boxes) text += "\n\t" + box->ToString();
  return text;
}

GachaGroup::GachaGroup(std::int32_t index, const engine::Json& table)
    : Name(Dot::String("group", table)), Set(Name, index, Dot::Object("set", table)) {}

std::string GachaGroup::ToString() const { return fmt::format("Name:{}\nSet:{}", Name, Set.ToString()); }

GachaCategory::GachaCategory(const engine::Json& table)
    : Name(Dot::String("name", table)), Items(Dot::List<RedeemerItem>("items", table)) {}

GachaTokenCount::GachaTokenCount(const engine::Json& table)
    : Name(Dot::String("token", table)), Count(Dot::Integer("count", table)) {}

std::string GachaTokenCount::ToString() const { return fmt::format("Name:{} Count:{}", Name, Count); }

GachaFreeTimeChange::GachaFreeTimeChange(const engine::Json& table)
    : Group(Dot::String("group", table)),
      Box(Dot::String("box", table)),
      FreeTime(Dot::Integer("free", table, table.IsTable() ? 0 : -1)) {}

std::string GachaFreeTimeChange::ToString() const {
  return fmt::format("Group:{} Box:{} FreeTime:{}", Group, Box, FreeTime);
}

}  // namespace Hux::Zentro
