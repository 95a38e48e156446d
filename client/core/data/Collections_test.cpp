#include "client/core/data/Collections.h"

#include <gmock/gmock.h>

#include "client/core/data/ArrayUtils.h"
#include "client/core/data/CircularBuffer.h"

namespace Hux {
namespace {

using testing::ElementsAre;

TEST(CircularBuffer, RejectsItemsWhenFull) {
  CircularBuffer<int> ring(3);
  for (int i = 1; i <= 3; ++i) EXPECT_TRUE(ring.Enqueue(i));
  EXPECT_FALSE(ring.Enqueue(4));
  EXPECT_EQ(std::tuple(ring[0], ring[2], ring[3]), std::tuple(3, 1, 1));
  EXPECT_EQ(ring.Dequeue(), 1);
  EXPECT_TRUE(ring.Enqueue(4));
  EXPECT_EQ(std::tuple(ring.Peek(), ring[0], ring[2]), std::tuple(2, 4, 2));
  for (const int expected : {2, 3, 4, 0}) EXPECT_EQ(ring.Dequeue(), expected);
  EXPECT_EQ(ring.Peek(), 0);
  EXPECT_THROW(ring.SetSlot(3, 1), std::out_of_range);
}

TEST(Collections, TheRingKeepsTheLatestItems) {
  Collections::CircularBuffer<std::string> ring(3);
  for (const char* item : {"A", "B", "C"}) ring.Push(item);
  EXPECT_THAT(ring.ToArray(), ElementsAre("B", "C"));
  EXPECT_TRUE(ring.Contains("C"));
  EXPECT_FALSE(ring.Contains("A"));
  ring.Clear();
  EXPECT_EQ(ring.Count(), 0u);
  Collections::CircularBuffer<int> none(1);
  none.Push(1);
  EXPECT_EQ(none.Count(), 0u);
}

TEST(Collections, QueuesAndStacksReturnItemsInOrder) {
  Collections::Queue<int> queue;
  Collections::Stack<int> stack;
  for (const int item : {1, 2}) {
    queue.Enqueue(item);
    stack.Push(item);
  }
  EXPECT_EQ(queue.Dequeue(), 1);
  EXPECT_EQ(queue.Dequeue(), 2);
  EXPECT_THROW(queue.Dequeue(), std::out_of_range);
  EXPECT_EQ(stack.Pop(), 2);
  EXPECT_EQ(stack.Pop(), 1);
  EXPECT_EQ(stack.Pop(), 0);
}

TEST(ArrayUtils, MapsConvertsAndJoins) {
  const auto list = engine::Json::List({"a", nullptr, 2.5, true});
  EXPECT_EQ(ArrayUtils::Join(list, ','), "a,2.5,True");
  EXPECT_EQ(ArrayUtils::Join(std::vector<std::string_view>{"", "b"}, '|'), "|b");
  EXPECT_EQ(ArrayUtils::Join(std::vector<const char*>{"a", nullptr, "b"}, '|'), "a|b");
  EXPECT_EQ(ArrayUtils::Join(engine::Json(5), ','), "");
  const int numbers[] = {1, 2, 3};
  EXPECT_EQ(ArrayUtils::Map(numbers, [&](const int& number) { return number == 2 ? nullptr : &number; }).size(), 2u);
  EXPECT_THAT(ArrayUtils::ToList<double>(engine::Json::List({1.5, 2})), ElementsAre(1.5, 2));
  EXPECT_THAT(ArrayUtils::ToList<std::string>(engine::Json::List({"a", nullptr})), ElementsAre("a", ""));
  EXPECT_THROW(ArrayUtils::ToList<double>(engine::Json::List({nullptr})), std::invalid_argument);
  EXPECT_THAT(ArrayUtils::ToList<double>(engine::Json::Table({{"a", 1}})), ElementsAre());
  EXPECT_THAT(ArrayUtils::Concat<int>({1, 2}, {3}), ElementsAre(1, 2, 3));
}

TEST(ListExtensions, ShufflesAndToggles) {
  using ExtensionMethods::ListExtensions;
  std::vector<int> list{1, 2, 3, 4, 5, 6, 7, 8};
  engine::random::Seed(1);
  ListExtensions::Shuffle(list);
  EXPECT_THAT(list, testing::UnorderedElementsAre(1, 2, 3, 4, 5, 6, 7, 8));
  EXPECT_FALSE(std::is_sorted(list.begin(), list.end()));
  ListExtensions::Toggle(list, 5);
  EXPECT_EQ(list.size(), 7u);
  ListExtensions::Toggle(list, 5);
  EXPECT_EQ(list.back(), 5);
  EXPECT_FALSE(ListExtensions::AddUnique(list, 1));
}

}  // namespace
}  // namespace Hux
