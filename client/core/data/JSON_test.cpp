/*
 * Checks which texts JSON::Parse accepts and what JSON::Stringify writes. A table of inputs is
 * parsed and written back, so one row covers both directions. Other tests write a tree built in
 * code, share a parsed tree between threads, and use streams. The streams come from a small fake
 * that hands out few bytes at a time, records that it was closed and can fail on demand.
 */
#include "client/core/data/JSON.h"

#include <gtest/gtest.h>

#include <thread>

namespace Hux {
namespace {

using engine::Json;

// Parse reports a rejected input as a null value and does not throw, so comparing texts is enough.
// A repeated name keeps its first place but takes its last value. In 1.0e5- the sign after the
// digits still applies to the exponent, which gives 1.0E-05. Half a surrogate pair is dropped.
// Nesting works up to 200 levels.
TEST(JSON, ReadsItsOwnDialect) {
  // Input and expected output. "null": the input is rejected; nullptr: the output equals the input.
  const std::pair<std::string, const char*> cases[] = {
      {"", "null"},
      {" \t\r\n", "null"},
      {"\v1", "null"},
      {R"({"a":1,"b":0,"a":2})", R"({"a":2,"b":0})"},
      {R"({,"a":1,,"b":2,})", R"({"a":1,"b":2})"},
      {R"({"a":1 "b":2})", R"({"a":1,"b":2})"},
      {"[1,,2,]", "[1,2]"},
      {"[1 2[true]falsenull]", "[1,2,[true],false,null]"},
      {"[[],{}]", "[[],{}]"},
      {R"({"a":1} trailing words)", R"({"a":1})"},
      {R"({1":2})", R"({"":2})"},

      // A broken value in a table becomes null or 0. It also makes the whole result null, unless a number follows.
      {R"({"a":1)", "null"},
      {"[1,2", "null"},
      {R"({"a)", "null"},
      {R"({"x":{"a" 1},"b":2})", R"({"x":null})"},
      {R"({"a":,"b":1})", R"({"a":null,"b":1})"},
      {R"({"b":1,"a":})", "null"},
      {R"({"a":1e5,"b":1})", R"({"a":0,"b":1})"},
      {"[tru]", "null"},
      {"[1,x]", "null"},
      {R"(["open])", "null"},

      {"1e5", "null"},
      {"[1.0e5]", "[100000]"},
      {"1.e2", "100"},
      {".5", "null"},
      {"+1", "null"},
      {"-", "0"},
      {"1-2", "null"},
      {"1.5.2", "null"},
      {"1.0e5-", "1.0E-05"},
      {"1.0e", "1"},
      {"1.0e309", "null"},
      {"1.0e-99999999999999999999", "null"},
      {"[-12.75,0.1,9007199254740993]", "[-12.75,0.1,9.00719925474099E+15]"},
      {"0." + std::string(400, '3'), "0.333333333333333"},
      {"0." + std::string(330, '0') + "1", "0"},
      {std::string(400, '9'), "null"},

      {R"("\u00e9\ud83d\ude00")", R"("\u00E9\uD83D\uDE00")"},
      {R"("a\ude00b\ud83dc\ud83d\ud83d\ude00")", R"("abc\uD83D\uDE00")"},
      {R"("\q\/\b\f\n\r\t\"\\")", R"("/\b\f\n\r\t\"\\")"},
      {R"("\u12G4")", R"("\u1204")"},
      {"\"a\nb\xFF\"", R"("a\nb\uFFFD")"},
      {std::string(200, '[') + std::string(200, ']'), nullptr},
      {std::string(201, '[') + std::string(201, ']'), "null"},
      {std::string(1'000'000, '['), "null"},
  };
  // The message shows 100 characters at most, because one input is a million characters long.
  for (const auto& [text, expected] : cases) {
    EXPECT_EQ(JSON::Stringify(JSON::Parse(text)), expected ? expected : text) << text.substr(0, 100);
  }
}

TEST(JSON, WritesAllKindsOfValues) {
  enum Choice { Third = 3 };
  // 0.1 + 0.2 is slightly more than 0.3 as a double but is written as 0.3, minus zero loses its
  // sign, and infinity becomes null. The fragment keeps its space after the colon, so it is
  // inserted as it stands.
  const Json tree = Json::Table({{"k", "a\"b/é"},
                                 {"numbers", Json::List({Third, 1e16, 0.1 + 0.2, 0.1f, -0.0, 1.0 / 0.0})},
                                 {"ready", JSON::Fragment{"{\"a\": 1}"}}});
  EXPECT_EQ(JSON::Stringify(tree), R"({"k":"a\"b/\u00E9","numbers":[3,1.0E+16,0.3,0.1,0,null],"ready":{"a": 1}})");
  Json loop = Json::List();
  loop.Append(loop);
  // A list that contains itself gives an empty text instead of endless recursion.
  EXPECT_EQ(JSON::Stringify(loop), "");
  // Takes the list out of itself, so that no cycle is left behind.
  loop.Clear();
}

TEST(JSON, ThreadsShareATreeThatOutlivesItsRoot) {
  std::string text = "[";
  for (int i = 0; i < 2000; ++i) text += R"({"id":)" + std::to_string(i) + R"(,"name":"a name of some length"})";
  Json tree = JSON::Parse(text + "]");
  std::vector<std::thread> threads;
  for (std::size_t t = 0; t < 4; ++t) {
    threads.emplace_back([kept = tree, t] {
      std::vector<Json> items;
      // The strides overlap on purpose: thread 0 reads each row, thread 1 rows 1, 3, 5 and so on.
      // Row 11 is read by all four threads.
      for (std::size_t i = t; i < 2000; i += t + 1) items.push_back(kept[i]);
      for (const Json& item : items) EXPECT_EQ(item["name"].Text().size(), 21u);
    });
  }
  // The threads may still be running here, so their rows must stay alive through the handles they
  // hold.
  tree = nullptr;
  for (std::thread& thread : threads) thread.join();
}

struct TrackedStream : engine::MemoryStream {
  using MemoryStream::MemoryStream;
  // Returns at most 3 bytes per call, so a reader must keep calling and cope with characters that
  // are split between calls.
  std::size_t Read(std::span<std::uint8_t> into) override {
    if (isBroken) throw std::runtime_error("the connection broke");
    return MemoryStream::Read(into.first(std::min<std::size_t>(into.size(), 3)));
  }
  // Just records the call, so the stream can still be read after Stringify has closed it.
  void Close() override { isClosed = true; }
  bool isBroken = false, isClosed = false;
};

TEST(JSON, ReadsAndWritesStreamsAndClosesThem) {
  TrackedStream stream;
  EXPECT_TRUE(JSON::Stringify(Json::List({1, "zwölf"}), stream));
  // Resets the flag, so that the check after Parse proves a second call of Close.
  EXPECT_TRUE(std::exchange(stream.isClosed, false));
  EXPECT_EQ(JSON::Parse(stream), Json::List({1, "zwölf"}));
  EXPECT_TRUE(stream.isClosed);

  // FF FE marks UTF-16 with the low byte first, so 42 26 is U+2642, the sign ♂.
  TrackedStream marked({0xFF, 0xFE, '"', 0, 'n', 0, 0x42, 0x26, '"', 0});
  EXPECT_EQ(JSON::Parse(marked), Json("n♂"));

  // Never reports its end. Parse has to stop at a size limit of its own, and must close the stream
  // although it throws.
  struct Endless : TrackedStream {
    std::size_t Read(std::span<std::uint8_t> into) override {
      std::ranges::fill(into, ' ');
      return into.size();
    }
  } endless;
  EXPECT_THROW(JSON::Parse(endless), std::length_error);
  EXPECT_TRUE(endless.isClosed);

  TrackedStream broken;
  broken.isBroken = true;
  EXPECT_THROW(JSON::Parse(broken), std::runtime_error);
  EXPECT_TRUE(broken.isClosed);
}

}  // namespace
}  // namespace Hux
