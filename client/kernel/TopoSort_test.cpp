/*
 * Runs the depth-first sorter and the swapping sorter over the same inputs and compares both the
 * order and the returned flag. They may order one input differently, and they disagree on cycles:
 * TopoSort returns false, while TopoSortStable still returns true and only sets
 * flagNotedCircularity.
 */
#include "client/kernel/TopoSort.h"

#include <gtest/gtest.h>

#include "client/kernel/TopoSortStable.h"

namespace WylCommon {
namespace {

using Order = std::vector<int>;
using Input = std::vector<std::pair<int, Order>>;

template <class Sorter>
std::pair<Order, bool> Sorted(const Input& input, Sorter sorter = Sorter()) {
  for (const auto& [element, dependees] : input) sorter.AddDepend(element, dependees);
  Order order;
  const bool ok = sorter.SortDepends(order);
  return {order, ok};
}

TEST(TopoSort, SortsValidAndInvalidInput) {
  const Order on6{1, 3, 5, 7}, on8{2, 4, 6};
  const Input up{{1, {}}, {2, {}}, {3, {}}, {4, {}}, {5, {}}, {6, on6}, {7, {4}}, {8, on8}};
  const Input down(up.rbegin(), up.rend());
  const Input mixed{{8, on8}, {5, {}}, {7, {4}},    {4, {}}, {6, on6},
                    {3, {}},  {2, {}}, {9, {1, 1}}, {1, {}}, {10, {1, 3, 3, 2, 1}}};
  // 1 to 5 are named as dependees but not registered, so they appear in neither result and both
  // sorters return false.
  const Input missing{{8, on8}, {7, {4}}, {6, on6}};
  const Input circular{{1, {2}}, {2, {3}}, {3, {1}}, {4, {}}};
  // 8 and 5 are already registered, so this only appends to their dependees. The orders stay the
  // same, but 5 depending on itself makes TopoSort return false; TopoSortStable compares elements
  // at different positions only and does not notice.
  const auto withSelfDependency = [](Input input) {
    input.push_back({8, {1}});
    input.push_back({5, {5}});
    return input;
  };

  struct Case {
    Input input;
    Order plain;
    bool plainOk;
    Order stable;
    bool stableOk = true;
  };
  // For the reversed input, the depth-first walk starts at 8: it emits 2 and 4, then 1, 3, 5 and 7
  // on behalf of 6, then 6 and 8. Swapping pairs ends in another valid order.
  const Order upOrder{1, 2, 3, 4, 5, 7, 6, 8}, downPlain{2, 4, 1, 3, 5, 7, 6, 8}, downStable{4, 5, 7, 3, 1, 2, 6, 8};
  const Case cases[] = {
      {up, upOrder, true, upOrder},
      {down, downPlain, true, downStable},
      {withSelfDependency(up), upOrder, false, upOrder},
      {withSelfDependency(down), downPlain, false, downStable},
      {mixed, {2, 4, 1, 3, 5, 7, 6, 8, 9, 10}, true, {4, 5, 7, 3, 1, 2, 6, 9, 8, 10}},
      {missing, {7, 6, 8}, false, {7, 6, 8}, false},
      {circular, {3, 2, 1, 4}, false, {1, 2, 3, 4}},
  };
  for (const Case& c : cases) {
    EXPECT_EQ(Sorted<TopoSort<int>>(c.input), std::pair(c.plain, c.plainOk));
    EXPECT_EQ(Sorted<TopoSortStable<int>>(c.input), std::pair(c.stable, c.stableOk));
  }
}

TEST(TopoSort, SortsNamesByDependencies) {
  using Names = std::vector<std::string>;
  const auto sorted = [](auto sorter) {
    for (const char* name : {"3", "1"}) sorter.AddElement(name);
    // 7 is registered before its dependee 4, the only pair out of order, so both sorters merely
    // move 4 ahead of 7.
    sorter.AddDepend("7", {"4"});
    for (const char* name : {"4", "2", "5"}) sorter.AddElement(name);
    sorter.AddDepend("6", {"1", "3", "7", "5"});
    sorter.AddDepend("8", {"6", "2", "4"});
    Names order;
    EXPECT_TRUE(sorter.SortDepends(order));
    return order;
  };
  EXPECT_EQ(sorted(TopoSort<std::string>()), (Names{"3", "1", "4", "7", "2", "5", "6", "8"}));
  EXPECT_EQ(sorted(TopoSortStable<std::string>()), (Names{"3", "1", "4", "7", "2", "5", "6", "8"}));
}

TEST(TopoSortStable, DetectsCyclesAndBadInput) {
  TopoSortStable<std::string> sorter;
  sorter.AddDepend("a", {"b"});
  sorter.AddElement("b");
  EXPECT_TRUE(sorter.ValidateInput());
  std::vector<std::string> order;
  sorter.SortDepends(order);
  EXPECT_FALSE(sorter.flagNotedCircularity);
  sorter.AddDepend("b", {"c", "b"});
  EXPECT_FALSE(sorter.ValidateInput());
  sorter.AddDepend("c", {"a"});
  EXPECT_TRUE(sorter.SortDepends(order));
  EXPECT_TRUE(sorter.flagNotedCircularity);
  // SortDepends appends, so b, a remain from the first sort; a, b, c follow from the second, where
  // the cycle prevents swaps and registration order stays.
  EXPECT_EQ(order, (std::vector<std::string>{"b", "a", "a", "b", "c"}));
}

}  // namespace
}  // namespace WylCommon
