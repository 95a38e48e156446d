/*
 * Splits a query at & and = into a table, and joins a table into a query again. Names and values
 * are escaped by UTF-16 unit but unescaped byte by byte, so ASCII text survives the round trip
 * while é, written as %E9, does not. Both ways of writing share Join and differ just in the order
 * of the parameters.
 */
#include "client/core/data/QueryString.h"

#include <fmt/format.h>

#include <algorithm>
#include <charconv>
#include <stdexcept>

#include "engine/core/Format.h"
#include "engine/core/Text.h"

namespace Hux {
namespace {

using engine::Json;

// These stay as they are, besides ASCII letters and digits. It is the same set as in JavaScript's
// encodeURIComponent.
constexpr std::u16string_view kUnescaped = u"-_.!~*'()";

std::string Unescape(std::string_view text) {
  if (text.find_first_of("%+") == std::string_view::npos) return std::string(text);
  std::string bytes;
  for (std::size_t i = 0; i < text.size(); ++i) {
    std::uint8_t byte = 0;
    if (text[i] == '+') {
      // The end pointer shows whether both characters were hexadecimal digits. A broken escape
      // such as %4G is kept as text.
      bytes += ' ';
    } else if (text[i] == '%' && i + 2 < text.size() &&
               std::from_chars(&text[i + 1], &text[i + 1] + 2, byte, 16).ptr == &text[i + 1] + 2) {
      bytes += static_cast<char>(byte);
      i += 2;
    } else {
      bytes += text[i];
    }
  }
  // Checked at the end, because one character can span several escapes: %C3%A9 is é.
  return engine::ToValidUtf8(bytes);
}

std::string ValueText(const Json& value) {
  if (value.IsNull() || value.IsList() || value.IsTable()) {
    throw std::invalid_argument("a query holds texts, numbers and booleans only");
  }
  return engine::Printable(value).ToText();
}

std::string Join(std::span<const Json::Member> members) {
  std::string query;
  for (const auto& [name, value] : members) {
    // After the first parameter the query is never empty, since = is written even for an empty
    // name and value.
    if (!query.empty()) query += '&';
    query += QueryString::Escape(name) + "=" + QueryString::Escape(ValueText(value));
  }
  return query;
}

}  // namespace

Json QueryString::Parse(std::string_view query) {
  query.remove_prefix(query.find('?') + 1);  // npos + 1 is 0
  Json table = Json::Table();
  for (std::string_view value : engine::Split(query, '&')) {
    if (value.empty()) continue;
    const std::string_view name = engine::TakeUntil('=', value);
    // Unescapes after splitting, so an escaped = or & inside a value does no harm: a=b%3Dc gives
    // b=c.
    if (value.find('=') == std::string_view::npos) table.Set(Unescape(name), Unescape(value));
  }
  return table;
}

std::string QueryString::Escape(std::string_view text) {
  std::string escaped;
  // Characters beyond U+FFFF consist of two units and give two escapes: U+1F600 becomes
  // %D83D%DE00.
  for (const char16_t unit : engine::ToUtf16(text)) {
    if (engine::IsAsciiLetter(unit) || engine::IsAsciiDigit(unit) || kUnescaped.find(unit) != kUnescaped.npos) {
      escaped += static_cast<char>(unit);
    } else {
      fmt::format_to(std::back_inserter(escaped), "%{:02X}", static_cast<int>(unit));
    }
  }
  return escaped;
}

std::string QueryString::Stringify(const Json& data) { return Join(data.Members()); }

std::string QueryString::StringifySorted(const Json& data) {
  // Sorts a copy, so the caller's table keeps its order.
  std::vector<Json::Member> members(data.Members().begin(), data.Members().end());
  std::sort(members.begin(), members.end(),
            [](const auto& a, const auto& b) { return engine::IsAlphabeticallyBefore(a.name, b.name); });
  return Join(members);
}

}  // namespace Hux
