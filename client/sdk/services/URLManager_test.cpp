/*
 * Registers a few overlapping patterns whose handlers write into `followed`, follows URLs and
 * compares the text. This shows which rule was chosen and which parameters it received. A second
 * test checks which URLs reach the platform.
 */
#include "client/sdk/services/URLManager.h"

#include <gtest/gtest.h>

#include "engine/platform/Platform.h"
#include "engine/scene/World.h"

namespace Hux::Zentro {
namespace {

struct URLManagerTest : testing::Test {
  URLManagerTest() {
    engine::platform::BeginRun(false);
    // "/offers/:second" matches the same paths as "/offers/:oid" and comes later, so its handler
    // must not be called.
    for (const char* path : {"/offers/:oid", "/gacha/store", "/gacha/:kind(a|b)/:data?", "/offers/:second"}) {
      urls.Register(path, [this, path](const URLRequest& request) { followed = path + request.data.ToText(); });
    }
    urls.Register(
        "/gift/:uid", [this](const URLRequest& request) { followed = std::to_string(request.GetLong("uid")); },
        [](const URLRequest& request) { return request.GetLong("uid") > 0; });
  }
  // Returns the handler's text, "nothing" if the URL was accepted but no handler here ran, or
  // "unknown" if HandleUrl returned false.
  std::string Follow(const std::string& url) {
    followed = "nothing";
    return urls.HandleUrl(url, "test") ? followed : "unknown";
  }

  engine::World world;
  URLManager urls;
  std::string followed;
};

TEST_F(URLManagerTest, CallsRegisteredHandlers) {
  // The first case shows that the path's oid beats the one in the query and that %20 is not
  // decoded. The last one exceeds the limit of 2048 characters, so no pattern is tried.
  const std::pair<std::string, const char*> cases[] = {
      {"nox://game/offers/x%201?oid=2&page=3", R"(/offers/:oid{"oid":"x%201","page":"3"})"},
      {"nox://game/OFFERS/Sun/", R"(/offers/:oid{"oid":"Sun"})"},
      {"nox://game/offers", "unknown"},
      {"nox://game/offers/a/b", "unknown"},
      {"nox://game/gacha/store/", "/gacha/store{}"},
      {"nox://game/gacha/b", R"(/gacha/:kind(a|b)/:data?{"kind":"b","data":""})"},
      {"nox://game/gacha/a/7", R"(/gacha/:kind(a|b)/:data?{"kind":"a","data":"7"})"},
      {"nox://game/gacha/c/7", "unknown"},
      {"nox://game/gift/9000000000", "9000000000"},
      {"nox://game/gift/0", "nothing"},
      {"offers/a", "unknown"},
      {"nox://game/offers/" + std::string(1'000'000, 'a'), "unknown"},
  };
  for (const auto& [url, told] : cases) EXPECT_EQ(Follow(url), told) << url.substr(0, 100);
  EXPECT_TRUE(urls.IsValid("nox://game/gift/1"));
  EXPECT_FALSE(urls.IsValid("nox://game/gift/0"));
  EXPECT_EQ(urls.GetValidRulesUrls().back(), "/gift/:uid");
  EXPECT_THROW(urls.Register("/(", {}), std::invalid_argument);
}

TEST_F(URLManagerTest, OnlyPagesAndMailOpenOutsideTheGame) {
  // The path would match "/gacha/store", but the scheme is decided first.
  EXPECT_EQ(Follow("https://example.com/gacha/store"), "nothing");
  EXPECT_EQ(Follow("mailto:help@example.com"), "nothing");
  // Uses the external rule too, hence "nothing", but it must not appear among the opened URLs
  // below.
  EXPECT_EQ(Follow("file:///etc/passwd"), "nothing");
  EXPECT_EQ(engine::platform::OpenedUrls(),
            (std::vector<std::string>{"https://example.com/gacha/store", "mailto:help@example.com"}));
}

}  // namespace
}  // namespace Hux::Zentro
