#include "client/core/data/Serialization.h"

#include <gtest/gtest.h>

#include "client/core/data/JSON.h"

namespace Hux {
namespace {

using engine::Json;

enum class Style { Plain, Bold, Italic, Underlined = 4 };

struct Mark {
  int x = 7;
  std::string note = "none";
  static void describe(auto& type) { Fields<&Mark::x, &Mark::note>(type); }
};

struct Base {
  std::int64_t size = 0;
  static void describe(auto& type) { type.field("m_size", &Base::size); }
};

struct Record : Base {
  std::string name = "unnamed";
  bool on = false;
  std::uint32_t count = 0;
  float ratio = 0.5f;
  Style style = Style::Plain;
  std::vector<int> numbers;
  std::vector<Mark> marks;
  engine::Color colour;
  engine::Quaternion turn{1, 0, 0, 0};
  Json extra;
  int hidden = 1;
  static void describe(auto& type) {
    type.field("name", &Record::name).tag("display_name");
    Fields<&Record::on, &Record::count, &Record::ratio, &Record::style, &Record::numbers, &Record::marks,
           &Record::colour, &Record::turn, &Record::extra>(type);
    type.field("hidden", &Record::hidden).ignore();
  }
};

REGISTER_CLASS(Base, engine::NoBase, "Test.Serialization.Base");
REGISTER_CLASS(Record, Base, "Test.Serialization.Record");

struct Optionals {
  std::optional<int> count;
  std::optional<engine::Color> colour;
  std::optional<Mark> mark;
  std::shared_ptr<Mark> shared;
  std::map<std::string, int> ranks;
  static void describe(auto& type) {
    Fields<&Optionals::count, &Optionals::colour, &Optionals::mark, &Optionals::shared, &Optionals::ranks>(type);
  }
};

TEST(Serialization, ReadsAndWritesOptionalValues) {
  const char* text = R"({"count":5,"colour":{"r":255,"g":0,"b":0,"a":255},"mark":{"x":1,"note":"a"},)"
                     R"("shared":{"x":2,"note":"b"},"ranks":{"z":1}})";
  Optionals record;
  EXPECT_TRUE(Serialization::Deserialize(JSON::Parse(text), record));
  EXPECT_EQ(Serialization::Serialize(record).ToText(), text);
  EXPECT_EQ(Serialization::Serialize(Optionals()).ToText(),
            R"({"count":null,"colour":null,"mark":null,"shared":null,"ranks":{}})");
}

TEST(Serialization, WritesAllFieldsOrOnlyThoseThatDifferFromTheDefaults) {
  Record record;
  record.size = 9;
  record.count = 5;
  record.style = Style::Bold;
  record.numbers = {1, 2};
  record.marks = {{3, "a"}};
  record.colour = {0.5f, 0, 2, 1};
  record.extra = Json::Table({{"a", 1}});
  EXPECT_EQ(Serialization::Serialize(record).ToText(),
            R"({"display_name":"unnamed","on":false,"count":"5","ratio":0.5,"style":1,"numbers":[1,2],)"
            R"("marks":[{"x":3,"note":"a"}],"colour":{"r":128,"g":0,"b":510,"a":255},)"
            R"("turn":{"x":0,"y":0,"z":0,"w":1},"extra":{"a":1},"msize":9})");

  Serialization::RegisterDefault(Record());
  const Json changed = Serialization::Serialize(record, /*skipDefaults=*/true);
  EXPECT_EQ(changed.Size(), 7u);
  EXPECT_FALSE(changed.Has("ratio"));
  EXPECT_TRUE(changed.Has("count"));

  Record back;
  EXPECT_TRUE(Serialization::Deserialize(Serialization::Serialize(record), back));
  EXPECT_EQ(Serialization::Serialize(back), Serialization::Serialize(record));
}

TEST(Serialization, ReadsLeniently) {
  Record record;
  record.on = true;
  record.ratio = 3;
  EXPECT_TRUE(Serialization::Deserialize(
      JSON::Parse(R"({"display_name":true, "on":"yes", "count":12, "style":"bold|ITALIC|4", "numbers":[1,null,"3"],
                      "marks":{"items":[{"x":"4"}, "null", 5]}, "colour":{"r":0}, "turn":{"x":1}, "extra":5, "hidden":8,
                      "msize":"12345678901", "name":"ignored"})"),
      record));
  EXPECT_EQ(record.name, "True");
  EXPECT_FALSE(record.on);
  EXPECT_EQ(record.count, 12u);
  EXPECT_EQ(record.ratio, 0.5f);  // the default, not the previous value
  EXPECT_EQ(static_cast<int>(record.style), 7);
  EXPECT_EQ(record.numbers, (std::vector{1, 3}));
  ASSERT_EQ(record.marks.size(), 2u);
  EXPECT_EQ(record.marks[0].x, 4);
  EXPECT_EQ(record.marks[1].x, 7);
  EXPECT_EQ(record.colour, (engine::Color{0, 1, 1, 1}));
  EXPECT_EQ(record.turn, engine::Quaternion(0, 1, 0, 0));
  EXPECT_TRUE(record.extra.IsTable());
  EXPECT_EQ(record.hidden, 1);
  EXPECT_EQ(record.size, 12345678901);
}

template <class T>
std::optional<T> Read(const Json& data) {
  T value = T();
  return Serialization::Deserialize(data, value) ? std::optional(value) : std::nullopt;
}

TEST(Serialization, DataThatDoesNotFitChangesNothing) {
  EXPECT_EQ(Read<int>(12.5), std::nullopt);
  EXPECT_EQ(Read<int>(1e10), std::nullopt);
  EXPECT_EQ(Read<std::uint8_t>("256"), std::nullopt);
  EXPECT_EQ(Read<std::uint64_t>("18446744073709551615"), UINT64_MAX);
  EXPECT_EQ(Read<float>("1.5"), 1.5f);
  EXPECT_EQ(Read<std::string>("null"), std::nullopt);
  EXPECT_EQ(Read<Style>("|Bold"), std::nullopt);
  EXPECT_EQ(Read<Style>("Bald"), std::nullopt);
  Record record;
  record.name = "kept";
  EXPECT_FALSE(Serialization::Deserialize(JSON::Parse(R"({"display_name":"new","count":1.5})"), record));
  EXPECT_EQ(record.name, "kept");
  int value = 3;
  EXPECT_FALSE(Serialization::Deserialize("missing", Json::Table({{"a", 1}}), value));
  EXPECT_EQ(value, 3);
}

struct Celsius {
  float degrees = 0;
  static void describe(auto& type) { Fields<&Celsius::degrees>(type); }
};

TEST(Serialization, TypesMayHaveConverters) {
  Serialization::RegisterCallbacks<Celsius>(
      [](const Celsius& value) { return value.degrees; },
      [](const Json& data) { return Celsius{static_cast<float>(data.Number())}; });
  EXPECT_EQ(Serialization::Serialize(std::vector<Celsius>{{21.5f}}), Json::List({21.5}));
  EXPECT_EQ(Read<Celsius>(3.0)->degrees, 3);
  EXPECT_TRUE(Serialization::CanSerializeType<Celsius>());
  EXPECT_FALSE(Serialization::CanSerializeType<Mark>());
}

TEST(Serialization, CopiesStoredFields) {
  Record from, to;
  from.name = "from";
  from.size = 5;
  from.hidden = 9;
  Serialization::CopyFields(to, from);
  EXPECT_EQ(to.name, "from");
  EXPECT_EQ(to.size, 5);
  EXPECT_EQ(to.hidden, 1);
}

}  // namespace
}  // namespace Hux
