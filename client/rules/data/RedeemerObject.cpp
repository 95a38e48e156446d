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
  if (const auto bracket = text.find('['); bracket != std::string_view::npos) {
    text.remove_prefix(bracket + 1);
    if (text.empty()) return {};
    text.remove_suffix(1);
  }
  if (std::ranges::count(text, ':') != 2) return {};
  RedeemerObject line;
  line.type = engine::TakeUntil(':', text);
  line.data = engine::TakeUntil(':', text);
  std::ranges::replace(line.data, '!', ',');
  const auto quantity = engine::TextToInteger<std::int64_t>(text);
  if (!quantity) throw std::invalid_argument(fmt::format("invalid quantity \"{}\" of {}", text, line.data));
  line.quantity = *quantity;
  return line;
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
  for (const RedeemerObject& line : redeemers) text += (text.empty() ? "" : ",") + line.ToString();
  return text;
}

std::vector<RedeemerObject> RedeemerObject::FromRedeemerString(std::string_view text) {
  // Commas separate lines, but between two colons they belong to a line's data.
  std::string lines(text);
  bool isData = false;
  for (char& character : lines) {
    if (character == ':') isData = !isData;
    if (character == ',' && isData) character = '!';
  }
  std::vector<RedeemerObject> redeemers;
  for (const std::string_view text : engine::Split(lines, ',')) {
    if (auto line = ParseRedeemer(text)) redeemers.push_back(std::move(*line));
  }
  return redeemers;
}

std::vector<RedeemerObject> RedeemerObject::Flatten(const std::vector<RedeemerObject>& redeemers) {
  std::vector<RedeemerObject> joinedLines;
  for (const RedeemerObject& line : redeemers) {
    const auto isSame = [&](const RedeemerObject& other) { return other.type == line.type && other.data == line.data; };
    RedeemerObject* sameLine = engine::FindIf(joinedLines, isSame);
    if (sameLine) {
      if (__builtin_add_overflow(sameLine->quantity, line.quantity, &sameLine->quantity)) {
        sameLine->quantity =
            line.quantity > 0 ? std::numeric_limits<std::int64_t>::max() : std::numeric_limits<std::int64_t>::min();
      }
      continue;
    }
    // Insert it after the last line of its type.
    const auto last = std::find_if(joinedLines.rbegin(), joinedLines.rend(),
                                   [&](const auto& other) { return other.type == line.type; });
    joinedLines.insert(last == joinedLines.rend() ? joinedLines.end() : last.base(),
                       {line.type, line.data, line.quantity});
  }
  return joinedLines;
}
