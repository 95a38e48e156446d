/*
 * Builds and edits a sequence of UTF-16 units that each carry their own style, so reordering or
 * copying a character moves its style with it. Positions and style indexes are not checked here,
 * so callers must pass valid ones.
 */
#include "client/ui/text/RtLTextInfo.h"

namespace Hux::UI {

RtLTextInfo::RtLTextInfo(std::u16string_view characters, std::span<const int> indexes,
                         std::span<const BBSEncoding::TextState> states)
    : RtLTextInfo(characters.size()) {
  for (std::size_t i = 0; i < characters.size(); ++i) {
    _charInfo.push_back({states[indexes[i]], characters[i]});
  }
}

std::ptrdiff_t RtLTextInfo::IndexOf(char16_t character, int count) const {
  for (std::size_t i = 0; i < _charInfo.size(); ++i) {
    // `count` goes down only on a match: in "abca", the second 'a' is found at 3.
    if (_charInfo[i].Char == character && --count == 0) return static_cast<std::ptrdiff_t>(i);
  }
  return -1;
}

void RtLTextInfo::Insert(std::size_t position, const RtLTextInfo& from, std::size_t fromPosition, std::size_t count) {
  const std::vector<RtLCharInfo> characters = from._charInfo;  // a copy, because `from` may be this text
  const auto first = characters.begin() + static_cast<std::ptrdiff_t>(fromPosition);
  _charInfo.insert(At(position), first, first + static_cast<std::ptrdiff_t>(count));
}

}  // namespace Hux::UI
