/*
 * Runs the profile manager against canned backend replies, together with the feature switches that
 * the profile carries and the flags of FeatureBlockerManager. Most tests sign in through Begin,
 * which also starts to record switch notifications in `heard`. They then change a value and run
 * frames until the matching request shows up. For player 7, a call to "/ds/7/" is a load and a
 * call to "/ds/7" is a save. A later session is played by feeding a profile back through Reply and
 * `loginData`.
 */
#include "client/session/PlayerProfileManager.h"

#include <gmock/gmock.h>

#include "client/rules/data/BuildingRows.h"
#include "client/session/FeatureBlockerManager.h"
#include "client/session/PlayerTest.h"
#include "client/session/settings/SettingsUtils.h"

namespace {

using testing::ElementsAre;

struct ProfileTest : PlayerTest {
  void Begin() {
    Login();
    // The request must have been seen as well as finished, since a manager that has not started to
    // load is not loading either.
    EXPECT_TRUE(
        Until(world, [this] { return !Calls("/ds/7/").empty() && !Of<Hux::Zentro::SaveLoadManager>().IsLoading(); }));
    features = &Of<FeatureKillManager>();
    // Attached after the load, so switches that change during a test's first login are not
    // recorded.
    features->OnFeatureKillChanged = [this](const std::string& feature) { heard.push_back(feature); };
  }
  void Server(const char* switches) {
    features->OnData(Hux::JSON::Parse(switches), [](bool isGood) { EXPECT_TRUE(isGood); });
  }
  // Waits for the next save, and returns the profile that it sends.
  Json SavedProfile() {
    Json saved;
    EXPECT_TRUE(Until(world, [&] {
      // The paths are compared exactly, so loads, whose path ends in a slash, are passed over. If
      // one round holds several saves, the last one wins.
      for (const Call& call : TakeCalls()) {
        if (call.path == "/ds/7") saved = call.body["data"]["profile"];
      }
      return !saved.IsNull();
    }));
    return saved;
  }
  // Leaves the list empty, so each check sees just the changes since the previous one.
  std::vector<std::string> Take() { return std::exchange(heard, {}); }

  FeatureKillManager* features = nullptr;
  std::vector<std::string> heard;
};

TEST_F(ProfileTest, SavedProfileIsRestoredAtTheNextLogin) {
  EXPECT_TRUE(SettingsUtils::IsMusicEnabled());
  EXPECT_FALSE(SettingsUtils::Is60FPSEnabled());
  Begin();
  EXPECT_EQ(PlayerProfileManager::GetMiniChatState(), SocialActivity::ModeType::ALLIANCE);
  EXPECT_TRUE(PlayerProfileManager::GetHideClouds());
  PlayerProfileManager::SetPreference("SOUND_MUSIC", /*val=*/false);
  PlayerProfileManager::SetMiniChatState(SocialActivity::ModeType::PRIVATE);
  PlayerProfileManager::SetMOTDViewedTS(1'700'000'001);
  Table<FeatureKillManager::FeatureData> switches;
  switches["Store"].hidden = true;
  PlayerProfileManager::Instance()->KillSwitchFeatures(switches);
  const Json saved = SavedProfile();

  Hub::Instance()->Logout();
  PlayerProfileManager::SetPreference("SOUND_FX", /*val=*/false);
  // The login data and the reply to the load carry the same profile, so the result does not depend
  // on which of them is applied last.
  Reply("/ds/7/", Json::Table({{"profile", saved}, {"version", "1"}}));
  loginData.Set("ds", Json::Table({{"profile", saved}, {"version", "1"}}));
  // Drops the local switch, so that the last check can pass only if the stored profile brings it
  // back.
  features->RevertFeature("Store");
  Begin();
  EXPECT_FALSE(SettingsUtils::IsMusicEnabled());
  EXPECT_TRUE(SettingsUtils::IsSoundFXEnabled()) << "a change made while signed out must not last";
  EXPECT_EQ(PlayerProfileManager::GetMiniChatState(), SocialActivity::ModeType::PRIVATE);
  EXPECT_EQ(PlayerProfileManager::GetMOTDViewedTS(), 1'700'000'001);
  EXPECT_TRUE(features->IsFeatureHidden("Store"));
}

TEST_F(ProfileTest, LoadingKeepsUnsavedChanges) {
  Begin();
  // Discards the load request of Begin, which would otherwise end the wait below at once.
  TakeCalls();
  Reply("/ds/7/", Hux::JSON::Parse(R"({"version": "1", "profile": {"SOUND_FX": false, "SOUND_MUSIC": true}})"));
  // Holding the reply makes the change to SOUND_MUSIC fall between the request and its answer. The
  // answer says true for it, but the unsaved false must win, while the untouched SOUND_FX takes
  // the backend's false.
  HoldReplies("/ds/7/");
  Of<Hux::Zentro::SaveLoadManager>().Async("load", {});
  EXPECT_TRUE(Until(world, [&] { return !Calls("/ds/7/").empty(); }));
  PlayerProfileManager::SetPreference("SOUND_MUSIC", /*val=*/false);
  PlayerProfileManager::Save();
  HoldReplies("");
  EXPECT_FALSE(SavedProfile()["SOUND_MUSIC"].Bool(true));
  EXPECT_FALSE(SettingsUtils::IsMusicEnabled());
  EXPECT_FALSE(SettingsUtils::IsSoundFXEnabled());
}

TEST_F(ProfileTest, FeatureSwitchesEndWithTheirPlayersSession) {
  // Each entry of the kill list is a string that itself contains JSON, hence the escaped quotes.
  const Json stored =
      Hux::JSON::Parse(R"({"version": "1", "profile": {"featureKillList": {"Store": "{\"disabled\": true}"}}})");
  Reply("/ds/7/", stored);
  loginData.Set("ds", stored);
  Begin();
  EXPECT_TRUE(FeatureKillManager::IsFeatureDisabled("Store"));
  Hub::Instance()->Logout();
  world.RunFrames(3);
  // Another player without a stored profile signs in. Begin can't be used here, because it waits
  // for a load of player 7.
  uid = 8;
  loginData.Set("ds", Json::Table());
  Login();
  EXPECT_TRUE(Until(world, [] { return FeatureKillManager::IsFeatureActive("Store"); }));
}

TEST_F(ProfileTest, BackendAndClientCanSwitchFeatures) {
  Begin();
  // Only "Store" counts: the entry with an empty name and the one that is not a table are skipped
  // without a notification.
  Server(R"({"features": {"Store": {"disabled": true}, "": {"disabled": true}, "Log": 1}})");
  EXPECT_THAT(Take(), ElementsAre("Store"));
  EXPECT_TRUE(FeatureKillManager::IsFeatureDisabled("Store"));
  EXPECT_FALSE(FeatureKillManager::IsFeatureHidden("Store"));
  features->HideFeature("Store");
  // Hiding it again changes nothing, so the two notifications come from the first HideFeature and
  // from RevertFeature.
  features->HideFeature("Store");
  features->RevertFeature("Store");
  EXPECT_THAT(Take(), ElementsAre("Store", "Store"));
  EXPECT_TRUE(FeatureKillManager::IsFeatureDisabled("Store")) << "reverting a local switch must keep the backend's";
  // Data without "features" leaves the switches as they are. An empty entry for a feature, as in
  // the next call, switches it on again.
  Server("{}");
  EXPECT_TRUE(FeatureKillManager::IsFeatureDisabled("Store"));
  Server(R"({"features": {"Store": {}}})");
  EXPECT_TRUE(FeatureKillManager::IsFeatureActive("Store"));

  features->SetKillSwitchState({"crafting"});
  std::string feature;
  // mill_01 is of the class "crafting", so the switch for that class disables the building, and
  // `feature` receives the switch's name.
  EXPECT_TRUE(
      FeatureKillManager::IsFeatureDisabled(*RulesFacade::Instance().GetBuildingConfig("mill_01", false), feature));
  EXPECT_EQ(feature, "crafting");
  features->SetKillSwitchState({});
  EXPECT_TRUE(FeatureKillManager::IsFeatureActive("crafting"));
}

TEST(FeatureBlockerManager, SwitchesPartsOfTheGame) {
  FeatureBlockerManager blockers;
  EXPECT_TRUE(blockers.IsElementEnabled(GameElement::SHARE_COMBAT));
  blockers.ToggleElements({"ALL_GAME_ELEMENTS"}, /*value=*/false);
  // With everything off, only "CHAT" names an element. The other three names are ignored, which
  // leaves exactly one flag set.
  blockers.ToggleElements({"CHAT", "chat room", "COUNT", "army"}, /*value=*/true);
  EXPECT_EQ(blockers.GameFlags().count(), 1u);
  EXPECT_TRUE(blockers.IsElementEnabled(GameElement::CHAT));
  blockers.ClearAllFlags();
  EXPECT_TRUE(blockers.GameFlags().all());
}

}  // namespace
