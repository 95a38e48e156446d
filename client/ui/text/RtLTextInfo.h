#pragma once

#include <cstddef>
#include <span>
#include <string_view>
#include <vector>

#include "client/ui/text/BBSEncoding.h"

namespace Hux::UI {

// The characters of a right-to-left text, as UTF-16 units, with their styles.
class RtLTextInfo {
 public:
  struct RtLCharInfo : BBSEncoding::TextState {
    char16_t Char = 0;
    bool AreSameState(const TextState& other) const { return other == *this; }
  };

  RtLTextInfo() = default;
  explicit RtLTextInfo(std::size_t capacity) { _charInfo.reserve(capacity); }
  // `indexes` has the index in `states` of each character's style.
  RtLTextInfo(std::u16string_view characters, std::span<const int> indexes,
              std::span<const BBSEncoding::TextState> states);

  std::size_t Length() const { return _charInfo.size(); }
  const RtLCharInfo& GetCharAt(std::size_t position) const { return _charInfo.at(position); }
  void SetCharAt(std::size_t position, const RtLCharInfo& character) { _charInfo.at(position) = character; }
  // Returns the position of the `count`-th occurrence of `character`, or -1 if there are fewer.
  std::ptrdiff_t IndexOf(char16_t character, int count = 1) const;

  void Insert(std::size_t position, const RtLCharInfo& character) { _charInfo.insert(At(position), character); }
  void Insert(std::size_t position, const RtLTextInfo& from, std::size_t fromPosition, std::size_t count);
  void Append(const RtLTextInfo& from, std::size_t fromPosition, std::size_t count) {
    Insert(Length(), from, fromPosition, count);
  }
  void Append(char16_t character, const engine::Color& color) { _charInfo.push_back({{color, 0}, character}); }
  void Remove(std::size_t position, std::size_t count) { _charInfo.erase(At(position), At(position + count)); }
  void RemoveLast() { _charInfo.pop_back(); }
  void Clear() { _charInfo.clear(); }

 private:
  std::vector<RtLCharInfo>::iterator At(std::size_t position) {
    return _charInfo.begin() + static_cast<std::ptrdiff_t>(position);
  }

  std::vector<RtLCharInfo> _charInfo;
};

}  // namespace Hux::UI
