#include "client/core/data/Uri.h"

#include <gtest/gtest.h>

#include "client/core/data/QueryString.h"

namespace Hux {
namespace {

TEST(Uri, ParsesUrls) {
  struct Case {
    const char *url, *user = "", *password = "", *hostAndPort = "", *path, *query = "";
    const char* whole = nullptr;
  };
  const Case cases[] = {
      {.url = "wss://h:8443/api/data?x=1&y=2", .hostAndPort = "h:8443", .path = "/api/data", .query = "x=1&y=2"},
      {.url = "ws://h", .hostAndPort = "h", .path = "/", .whole = "ws://h/"},
      {.url = "ws://h:80/", .hostAndPort = "h", .path = "/", .whole = "ws://h/"},
      {.url = "ftp://u:p@h/x", .user = "u", .password = "p", .hostAndPort = "h", .path = "/x"},
      {.url = "ws://u@h", .user = "u", .hostAndPort = "h", .path = "/", .whole = "ws://u@h/"},
      {.url = "ftp://@u@h/x", .hostAndPort = "u@h", .path = "/x", .whole = "ftp://u@h/x"},
      {.url = "ftp://:p@h/x", .password = "p", .hostAndPort = "h", .path = "/x", .whole = "ftp://h/x"},
      {.url = "ws://h:65537/x", .hostAndPort = "h:65537", .path = "/x"},
      {.url = "ws://h/a@b:c", .hostAndPort = "h", .path = "/a@b:c"},
      {.url = "ws://h?a=1", .hostAndPort = "h", .path = "/a=1", .whole = "ws://h/a=1"},
      {.url = "file://C:/folder/x", .path = "/folder/x", .whole = "file:///folder/x"},
  };
  for (const Case& c : cases) {
    Uri uri;
    EXPECT_TRUE(uri.Parse(c.url)) << c.url;
    EXPECT_EQ(uri.User(), c.user) << c.url;
    EXPECT_EQ(uri.Password(), c.password) << c.url;
    EXPECT_EQ(uri.HostAndPort(), c.hostAndPort) << c.url;
    EXPECT_EQ(uri.Path(), c.path) << c.url;
    EXPECT_EQ(uri.Query(), c.query) << c.url;
    EXPECT_EQ(uri.ToString(), c.whole ? c.whole : c.url);
  }
  for (const char* bad : {"", "x", ":x", "mailto:x", "ws://h:abc/", "ws://h:", "ws://h:99999999999/"}) {
    EXPECT_FALSE(Uri().Parse(bad)) << bad;
  }
  EXPECT_EQ(Uri("ws://h:abc/").Host(), "h");
}

TEST(Uri, CombinesWithOneSlash) {
  EXPECT_EQ(Uri::Combine("ws://h//", "/a/b"), "ws://h/a/b");
  EXPECT_EQ(Uri::Combine("", "/a"), "a");
  EXPECT_EQ(Uri::Combine("a/", "/"), "a");
  EXPECT_EQ(Uri::Combine("/", ""), "");
}

TEST(QueryString, ReadsWhatBrowsersAndPeersWrite) {
  const auto table = engine::Json::Table;
  EXPECT_EQ(QueryString::Parse("ws://h/?a=1&&b=&c&d=x=y&a=2"), table({{"a", "2"}, {"b", ""}, {"c", ""}}));
  EXPECT_EQ(QueryString::Parse("q=a+b%20c&%C3%a9=%&%ff=%4"), table({{"q", "a b c"}, {"é", "%"}, {"\uFFFD", "%4"}}));
}

TEST(QueryString, WritesTheFormThatIsSigned) {
  EXPECT_EQ(QueryString::Escape("a b&c=é中😀-_.!~*'()"), "a%20b%26c%3D%E9%4E2D%D83D%DE00-_.!~*'()");
  const auto data =
      engine::Json::Table({{"ts", 5}, {"retry", true}, {"apiversions.events", -1.5}, {"apiversions.PortalManager", 2}});
  EXPECT_EQ(QueryString::Stringify(data), "ts=5&retry=True&apiversions.events=-1.5&apiversions.PortalManager=2");
  EXPECT_EQ(QueryString::StringifySorted(data), "apiversions.events=-1.5&apiversions.PortalManager=2&retry=True&ts=5");
  EXPECT_THROW(QueryString::Stringify(engine::Json::Table({{"a", nullptr}})), std::invalid_argument);
}

}  // namespace
}  // namespace Hux
