/*
 * Converts rewards and costs between entries and their text form, and merges lists of them.
 * Parsing first hides the commas inside an entry's data, then splits the text and reads each
 * piece; the commas return at the end. Only type, data and quantity survive these conversions, not
 * context or source.
 */
#include "client/rules/data/RedeemerObject.h"

#include <fmt/format.h>

#include <algorithm>
#include <limits>
#include <stdexcept>

#include "engine/core/Find.h"
#include "engine/core/Text.h"

namespace {

// Reads "inv:sc:100", which can also be written as "redeemer[inv:sc:100]".
std::optional<RedeemerObject> ParseRedeemer(std::string_view text) {
  // Drops everything up to the bracket and then the last character, which is expected to be "]".
  if (const auto bracket = text.find('['); bracket != std::string_view::npos) {
    text.remove_prefix(bracket + 1);
    if (text.empty()) return {};
    text.remove_suffix(1);
  }
  if (std::ranges::count(text, ':') != 2) return {};
  RedeemerObject entry;
  entry.type = engine::TakeUntil(':', text);
  entry.data = engine::TakeUntil(':', text);
  std::ranges::replace(entry.data, '!', ',');
  const auto quantity = engine::TextToInteger<std::int64_t>(text);
  // Two colons mark the text as an entry, so a bad quantity is an error in the data and not
  // something to skip.
  if (!quantity) throw std::invalid_argument(fmt::format("invalid quantity \"{}\" of {}", text, entry.data));
  entry.quantity = *quantity;
  return entry;
}

}  // namespace

std::string RedeemerObject::ToString() const { return fmt::format("redeemer[{}:{}:{}]", type, data, quantity); }

engine::Json RedeemerObject::Serialize() const {
  engine::Json table = engine::Json::Table();
  table.Set("data", data);
  table.Set("type", type);
  table.Set("quantity", quantity);
  return table;
}

std::string RedeemerObject::ToRedeemerString(const std::vector<RedeemerObject>& redeemers) {
  std::string text;
  for (const RedeemerObject& entry : redeemers) text += (text.empty() ? "" : ",") + entry.ToString();
  return text;
}

std::vector<RedeemerObject> RedeemerObject::FromRedeemerString(std::string_view text) {
  // Commas separate entries, but between two colons they belong to an entry's data.
  std::string entries(text);
  bool isData = false;
  // Each colon flips the flag, which relies on two colons per entry. "inv:a,b:5,res:gold:10"
  // becomes "inv:a!b:5,res:gold:10" and splits into two entries, the first with the data "a,b".
  for (char& character : entries) {
    if (character == ':') isData = !isData;
    if (character == ',' && isData) character = '!';
  }
  std::vector<RedeemerObject> redeemers;
  for (const std::string_view text : engine::Split(entries, ',')) {
    if (auto entry = ParseRedeemer(text)) redeemers.push_back(std::move(*entry));
  }
  return redeemers;
}

// For example, inv:a:1, res:g:5, inv:b:2, inv:a:3 become inv:a:4, inv:b:2, res:g:5.
std::vector<RedeemerObject> RedeemerObject::Flatten(const std::vector<RedeemerObject>& redeemers) {
  std::vector<RedeemerObject> joinedEntries;
  for (const RedeemerObject& entry : redeemers) {
    const auto isSame = [&](const RedeemerObject& other) {
      return other.type == entry.type && other.data == entry.data;
    };
    RedeemerObject* sameEntry = engine::FindIf(joinedEntries, isSame);
    if (sameEntry) {
      // A sum can only overflow if both quantities have the same sign, so the sign of one tells
      // which limit to stop at.
      if (__builtin_add_overflow(sameEntry->quantity, entry.quantity, &sameEntry->quantity)) {
        sameEntry->quantity =
            entry.quantity > 0 ? std::numeric_limits<std::int64_t>::max() : std::numeric_limits<std::int64_t>::min();
      }
      continue;
    }
    // Insert it after the last entry of its type.
    const auto last = std::find_if(joinedEntries.rbegin(), joinedEntries.rend(),
                                   [&](const auto& other) { return other.type == entry.type; });
    // base() of a reverse iterator points just behind the element found. Without a match it would
    // be the beginning, hence the separate case for a new type.
    joinedEntries.insert(last == joinedEntries.rend() ? joinedEntries.end() : last.base(),
                         {entry.type, entry.data, entry.quantity});
  }
  return joinedEntries;
}
