#include "client/core/runtime/Version.h"

#include <gtest/gtest.h>

#include <cstdlib>

#include "client/core/runtime/DeviceBridge.h"
#include "engine/platform/Preferences.h"

namespace Hux {
namespace {

struct KnownDevice : DeviceBridge {
  std::string info;
  std::string GetDeviceInfo() override { return info; }
  std::string WifiMacAddress() override { return "0a:1B:22"; }
};

struct VersionTest : testing::Test {
  VersionTest() { engine::preferences::DeleteAll(); }
  ~VersionTest() override {
    DeviceBridge::Install(std::make_unique<DeviceBridge>());
    SpeakAs("en_US.UTF-8");
  }
  static void SpeakAs(const char* locale) { setenv("LC_ALL", locale, 1); }
};

TEST_F(VersionTest, ReadsVersionFromShippedContent) {
  EXPECT_EQ(std::ranges::count(Version::GetVersion(), '.'), 3);
  EXPECT_NE(Version::GetVersion(), "0.0.0.0");
  EXPECT_TRUE(Version::GetVersion().ends_with("." + Version::GetChangeList()));
}

TEST_F(VersionTest, KeepsTheDeviceIdOfTheFirstRun) {
  const std::string id = Version::GetUDID();
  EXPECT_EQ(id.size(), 36u);
  engine::preferences::Reload();
  EXPECT_EQ(Version::GetUDID(), id);
}

TEST_F(VersionTest, LanguageAndCountryFollowTheDeviceUntilSetOtherwise) {
  const struct {
    const char *locale, *code;
    Language language;
    Country country;
    bool isUS, isNorthAmerica;
  } cases[] = {
      {"en_GB.UTF-8", "en", Language::English, Country::USA, false, false},
      {"en_US", "en", Language::English, Country::USA, true, true},
      {"fr_CA", "fr", Language::French, Country::Canada, false, true},
      {"nl_NL", "dutch", Language::English, Country::USA, false, false},
      {"zh_HK", "zh-Hant", Language::ChineseTraditional, Country::HongKong, false, false},
      {"zh_Hans_HK", "zh-Hans", Language::ChineseSimplified, Country::HongKong, false, false},
  };
  for (const auto& known : cases) {
    SpeakAs(known.locale);
    EXPECT_EQ(Version::GetLanguageCode(), known.code);
    EXPECT_EQ(Version::GetDefaultLanguageFromLanguageCode(), known.language) << known.locale;
    EXPECT_EQ(Version::GetCountry(), known.country) << known.locale;
    EXPECT_EQ(Version::IsCountryUS(), known.isUS) << known.locale;
    EXPECT_EQ(Version::IsNorthAmerica(), known.isNorthAmerica) << known.locale;
  }
  EXPECT_FALSE(Version::SetLanguageCodeEditorOverride("xx"));
  EXPECT_TRUE(Version::SetCountryCodeEditorOverride("KR"));
  engine::preferences::SetText(Version::PREF_OVERRIDE_LANGUAGE, "pt_BR");
  EXPECT_EQ(Version::GetLocale(), "pt_BR_KR");
  EXPECT_EQ(Version::GetDefaultLanguageFromLanguageCode(), Language::Portuguese);
  Version::ClearEditorOverrides();
  EXPECT_EQ(Version::GetLocale(), "zh-Hans_HK");
}

TEST_F(VersionTest, ReportsDeviceInfoWhateverTheDeviceAnswers) {
  auto owned = std::make_unique<KnownDevice>();
  KnownDevice& device = *owned;
  DeviceBridge::Install(std::move(owned));
  device.info = "no JSON";
  EXPECT_EQ(Version::GetDeviceInfo().Size(), 17u);
  device.info = R"({"model": "M1" "device": "d"})";  // without a comma
  const engine::Json info = Version::GetDeviceInfo();
  EXPECT_EQ(info.Size(), 24u);
  EXPECT_EQ(info["mac"].Text(), "0a1B22");
  EXPECT_EQ(info["dname"].Text(), "d");
  EXPECT_TRUE(info.Has("brand"));
  EXPECT_TRUE(info["brand"].IsNull());
}

TEST_F(VersionTest, KeepsTheFirstTimeZone) {
  const auto moveTo = [](const char* zone) {
    setenv("TZ", zone, 1);
    tzset();
  };
  EXPECT_EQ(Version::GetTimeZoneOffset(), 19800);
  moveTo("UTC");
  EXPECT_EQ(Version::GetTimeZoneOffset(), 19800);
  moveTo("IST-5:30");
}

}  // namespace
}  // namespace Hux
