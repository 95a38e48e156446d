#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "standins/backend/Call.h"

// What players write, and others get to read. Wherever clients show a text they follow the tags in it, look up what
// begins as the id of a text, and fill places in braces. So nothing of theirs that could do any of it gets in: free text
// changes as little as it takes to show just what was typed, and names are refused.
namespace standins {

constexpr int kMostLines = 10;  // of a text that others have to scroll past

// What others read of it; empty when there is nothing to be seen. Written twice, it stays the same.
std::string AsWritten(std::string_view text, int mostLines = 1);
// How many letters he has typed.
std::int64_t LengthOf(std::string_view text);
// In one line, without letters that only machines read.
bool IsSound(std::string_view text, std::int64_t min, std::int64_t max);
bool IsLanguage(std::string_view code);  // may be one; empty: any

// Whether a player or an alliance may be called so. Colors and styles are welcome where clients end them with the name.
bool IsName(Call& call, std::string_view name, std::int64_t min, std::int64_t max);
// What one reads in a name, whatever its colors, hidden letters and alphabet. "Ian" and "lan" look alike, "lan" and "Lan"
// are the same; yet nobody takes Ian for Lan.
struct Reading {
  std::string letters;  // whatever their case
  std::string shapes;   // a large i is a small l there, and a large l is not
  bool PassesFor(const Reading& other) const { return letters == other.letters || shapes == other.shapes; }
};
Reading ReadingOf(std::string_view name);
// What is left of one that nobody may have; empty when that is no name either.
std::string NameIn(Call& call, std::string_view text, std::int64_t min, std::int64_t max);

}  // namespace standins
