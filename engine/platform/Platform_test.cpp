/*
 * Checks how locale names are split, which URLs are accepted, and that the machine's data can be
 * read. The tests steer the code through the environment: LC_ALL selects the locale, and a PATH
 * without programs makes every start fail. Runs without a window let URLs be accepted without
 * opening a browser.
 */
#include "engine/platform/Platform.h"

#include <gmock/gmock.h>

#include <cstdlib>

#include "engine/core/LogForTest.h"
#include "engine/platform/SystemInfo.h"

namespace engine {
namespace {

TEST(Platform, LanguageAndCountryComeFromTheLocale) {
  const struct {
    const char *set, *language, *locale, *country;
  } cases[] = {
      {"de_AT.UTF-8", "German", "de_AT", "AT"}, {"zh_Hant_HK", "Chinese", "zh_Hant_HK", "HK"},
      {"zh_Hans", "Chinese", "zh_Hans", ""},    {"fi_FI@euro", "English", "fi_FI", "FI"},
      {"C.UTF-8", "English", "", ""},           {"sv", "Swedish", "sv", ""},
  };
  for (const auto& testCase : cases) {
    setenv("LC_ALL", testCase.set, 1);
    EXPECT_EQ(platform::Language(), testCase.language) << testCase.set;
    EXPECT_EQ(platform::Locale(), testCase.locale);
    EXPECT_EQ(platform::Country(), testCase.country);
  }
}

TEST(Platform, OpensPagesAndNothingElse) {
  platform::BeginRun(false);
  EXPECT_TRUE(platform::OpenUrl("HTTPS://example.com/a?b=$(c)"));
  EXPECT_TRUE(platform::OpenUrl("market://details?id=x"));
  // "https" has no colon, and the last two contain a space and a line break; the others lack a
  // known scheme.
  for (const char* other : {"file:///etc/passwd", "/bin/sh", "https", "", "-h", "http://a b", "http://a\n"}) {
    EXPECT_FALSE(platform::OpenUrl(other)) << other;
  }
  EXPECT_EQ(platform::OpenedUrls().size(), 2u);

  const std::string programs = std::getenv("PATH");
  setenv("PATH", "/nowhere::/nor/here", 1);
  // With a window, programs are really looked up on the PATH. This also empties the list of the
  // two URLs above.
  platform::BeginRun(true);
  EXPECT_FALSE(platform::OpenUrl("https://example.com")) << "opening a page must fail without a browser on the PATH";
  EXPECT_TRUE(platform::OpenedUrls().empty());
  LogForTest log;
  platform::Notify("x");
  EXPECT_THAT(log.TakeText(), testing::HasSubstr("notify-send"));
  // Turns the window off again, so that later calls start no programs.
  platform::BeginRun(false);
  setenv("PATH", programs.c_str(), 1);
}

TEST(Platform, KnowsTheMachine) {
  const SystemInfo& info = SystemInfo::Get();
  EXPECT_FALSE(info.operatingSystem.empty());
  EXPECT_FALSE(info.processor.empty());
  EXPECT_GT(info.processorCount, 0);
  EXPECT_GT(info.memoryMegabytes, 100);
  EXPECT_GT(platform::GetMemory().used, 1'000'000u);
}

}  // namespace
}  // namespace engine
