/*
 * Converts lists of rewards and costs between the two types, entry by entry and in the same order,
 * and filters them for display. An empty list stays empty.
 */
#include "client/session/goods/ClientRedeemerUtils.h"

#include <algorithm>
#include <iterator>

#include "client/rules/data/GameData.h"
#include "engine/core/Saturate.h"

using Hux::Zentro::RedeemerItem;

// The quantity is narrowed to 32 bits, so 3,000,000,000 becomes 2,147,483,647 instead of wrapping
// to a negative number.
RedeemerItem ClientRedeemerUtils::ToRedeemerItem(const RedeemerObject& redeemer) {
  return RedeemerItem(redeemer.type, redeemer.data,
                      engine::Saturate<std::int32_t>(static_cast<double>(redeemer.quantity)), redeemer.context);
}

// The item's context is not carried over, so converting an item to an object and back loses it.
RedeemerObject ClientRedeemerUtils::ToRedeemerObject(const RedeemerItem& item) {
  return {.type = item.Type, .data = item.Data, .quantity = item.Quantity};
}

ClientRedeemerUtils::Items ClientRedeemerUtils::ToRedeemerItems(const Objects& redeemers) {
  Items items;
  std::ranges::transform(redeemers, std::back_inserter(items), ToRedeemerItem);
  return items;
}

ClientRedeemerUtils::Objects ClientRedeemerUtils::ToRedeemerObjects(const Items& items) {
  Objects redeemers;
  std::ranges::transform(items, std::back_inserter(redeemers), ToRedeemerObject);
  return redeemers;
}

// Takes a pointer to the member that holds the id, as the two types name it differently. The type
// of an entry plays no part here, unlike in RedeemerUtil::IsDisplayable.
template <class Lines>
static Lines FilterDisplayable(const Lines& lines, auto id) {
  const auto& goods = RulesFacade::Instance().rulesIndexer->displayableGoods;
  Lines displayable;
  std::ranges::copy_if(lines, std::back_inserter(displayable),
                       [&](const auto& line) { return goods.contains(line.*id); });
  return displayable;
}

ClientRedeemerUtils::Objects ClientRedeemerUtils::ToDisplayableList(const Objects& redeemers) {
  return FilterDisplayable(redeemers, &RedeemerObject::data);
}

ClientRedeemerUtils::Items ClientRedeemerUtils::ToDisplayableList(const Items& items) {
  return FilterDisplayable(items, &RedeemerItem::Data);
}
