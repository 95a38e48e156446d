#pragma once

#include <cstdint>
#include <set>
#include <string>
#include <string_view>

#include "standins/backend/Call.h"

// Texts that players write, and others read. Wherever clients show a text, they apply the tags in it, look it up if it
// begins like the id of a text, and fill in placeholders in braces. Players must not be able to use any of this: free
// text is changed just enough to appear exactly as it was typed, and names that contain such things are refused.
namespace standins {

constexpr int kMaxLines = 10;  // limit for texts that others have to scroll past

// Returns the text in a form that clients show as it was typed; empty if nothing in it is visible. Applying this again
// changes nothing. Excessively long texts are cut off. In a text of one line, several blanks in a row become one: they
// could push the author's name, which clients show before the text, out of sight.
std::string EscapePlayerText(std::string_view text, int maxLines = 1);
// Returns how many characters the player has typed, for a text from EscapePlayerText.
std::int64_t TypedLength(std::string_view escapedText);
// Whether a text is one line of `min` to `max` characters, without control characters and without spaces at its ends.
bool IsValidLine(std::string_view text, std::int64_t min, std::int64_t max);
bool IsLanguageCode(std::string_view code);        // whether it looks like a language code, or is empty (any language)
bool IsTextId(Call& call, const std::string& id);  // whether clients have a text with this id

// Whether a player or an alliance may have this name. Colors and styles are allowed if clients end them with the name.
bool IsValidName(Call& call, std::string_view name, std::int64_t min, std::int64_t max);
// A set of names that are taken. It also contains all names that only differ from these by case, colors, hidden
// characters, or similar letters of another alphabet or of phonetic spelling. Names in the normal letters of one
// alphabet are different even if they look alike, such as "Kai" and "Kal", or "Ame" and "Arne".
class TakenNames {
 public:
  void Add(std::string_view name);
  bool Has(std::string_view name) const;

 private:
  std::set<std::string> keys_;
};
// Returns the valid part of a name that is not allowed, or an empty string if that part is not allowed either.
std::string ValidPartOfName(Call& call, std::string_view text, std::int64_t min, std::int64_t max);

}  // namespace standins
