#include "client/ui/text/RtLTextInfo.h"

namespace Hux::UI {

RtLTextInfo::RtLTextInfo(std::u16string_view letters, std::span<const int> indexes,
                         std::span<const BBSEncoding::TextState> states)
    : RtLTextInfo(letters.size()) {
  for (std::size_t i = 0; i < letters.size(); ++i) {
    _charInfo.push_back({states[static_cast<std::size_t>(indexes[i])], letters[i]});
  }
}

std::ptrdiff_t RtLTextInfo::IndexOf(char16_t letter, int count) const {
  for (std::size_t i = 0; i < _charInfo.size(); ++i) {
    if (_charInfo[i].Char == letter && --count == 0) return static_cast<std::ptrdiff_t>(i);
  }
  return -1;
}

void RtLTextInfo::Insert(std::size_t position, const RtLTextInfo& from, std::size_t fromPosition, std::size_t count) {
  const std::vector<RtLCharInfo> letters = from._charInfo;  // a copy, as `from` may be this text
  const auto first = letters.begin() + static_cast<std::ptrdiff_t>(fromPosition);
  _charInfo.insert(At(position), first, first + static_cast<std::ptrdiff_t>(count));
}

}  // namespace Hux::UI
