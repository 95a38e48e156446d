#pragma once

#include <cstdint>
#include <set>
#include <string>
#include <string_view>

#include "standins/backend/Call.h"

// What players write, and others get to read. Wherever clients show a text they follow the tags in it, look up what
// begins as the id of a text, and fill places in braces. So nothing of theirs that could do any of it gets in: free text
// changes as little as it takes to show just what was typed, and names are refused.
namespace standins {

constexpr int kMostLines = 10;  // of a text that others have to scroll past

// What others read of it; empty when there is nothing to be seen. Written twice, it stays the same. Of what is far too
// long only the beginning is left.
std::string AsWritten(std::string_view text, int mostLines = 1);
// How many letters he has typed, of a text that AsWritten gave.
std::int64_t LengthOf(std::string_view written);
// As it came: in one line of so many letters, none of which only machines read.
bool IsSound(std::string_view text, std::int64_t min, std::int64_t max);
bool IsLanguage(std::string_view code);  // may be one; empty: any
bool IsTextId(Call& call, const std::string& id);  // for which clients show a text of theirs

// Whether a player or an alliance may be called so. Colors and styles are welcome where clients end them with the name.
bool IsName(Call& call, std::string_view name, std::int64_t min, std::int64_t max);
// Names that somebody has, and all that pass for one of them: by their case, colors, hidden letters, or letters of
// another alphabet. In one alphabet "Kai" and "Kal" are two names, and so are "Ame" and "Arne".
class TakenNames {
 public:
  void Add(std::string_view name);
  bool Has(std::string_view name) const;

 private:
  std::set<std::string> readings_;
};
// What is left of one that nobody may have; empty when that is no name either.
std::string NameIn(Call& call, std::string_view text, std::int64_t min, std::int64_t max);

}  // namespace standins
