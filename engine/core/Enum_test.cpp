/*
 * Checks that member names are found by the signature scan or an EnumNames list, and that text is
 * parsed back into values.
 */
#include "engine/core/Enum.h"

#include <gmock/gmock.h>

namespace engine {
namespace {

// The commas and angle brackets in this type's name must not be taken for ends of values.
template <class, class>
struct Owner {
  // 255 is beyond the scanned range, but is found because -1 wraps around to it.
  enum class Side : std::uint8_t { None, Left, Right, Both = Left | Right, Far = 255 };
};
using Side = Owner<int, Owner<char, char>>::Side;
enum Flags { Nothing = -1, Low = 1, Many = 200, High = 1 << 30 };
enum class Sparse { Thousand = 1000 };
// 1000 is neither in the scanned range nor a single bit, so it must be listed.
std::vector<std::pair<std::string_view, Sparse>> EnumNames(Sparse) {
  static const std::vector<std::pair<std::string_view, Sparse>> names{{"Thousand", Sparse::Thousand}};
  return names;
}

template <class E>
std::string Members() {
  std::string text;
  for (const auto& [name, value] : EnumMembers<E>()) text += std::string(name) + "=" + std::to_string(value) + " ";
  return text;
}

TEST(Enum, KnowsTheNamesOfItsMembers) {
  EXPECT_EQ(Members<Side>(), "None=0 Left=1 Right=2 Both=3 Far=255 ");
  EXPECT_EQ(Members<Flags>(), "Nothing=-1 Low=1 Many=200 High=1073741824 ");
  EXPECT_EQ(Members<Sparse>(), "Thousand=1000 ");
}

TEST(Enum, ReadsNamesAndNumbers) {
  EXPECT_EQ(ParseEnum<Side>(" left"), Side::Left);
  EXPECT_EQ(ParseEnum<Side>("RIGHT, 1"), Side::Both);
  EXPECT_EQ(ParseEnum<Side>("77"), static_cast<Side>(77));
  for (const char* text : {"", "middle", "left,", "left|right", "1.5"}) EXPECT_FALSE(ParseEnum<Side>(text)) << text;
}

}  // namespace
}  // namespace engine
