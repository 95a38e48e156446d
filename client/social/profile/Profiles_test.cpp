/*
 * Tests profile, alliance and chat windows against a local backend. The tests log in, open a
 * window, press its buttons, and then check labels, window layers and the requests that the
 * backend received. The fixture finds parts by name across the open windows, and Join changes the
 * player's rank directly in the backend's data. Since answers take a while to reach the client,
 * the tests wait with Until for a visible result before they go on.
 */
#include <gmock/gmock.h>

#include "client/core/runtime/Util.h"
#include "client/sdk/chat/UserProfileManager.h"
#include "client/sdk/social/Alliance.h"
#include "client/session/LocalBackendTest.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/social/alliance/AllianceMemberListPopup.h"
#include "client/social/alliance/AllianceStore.h"
#include "client/social/AllianceUtils.h"
#include "client/social/chat/InviteManager.h"
#include "client/social/leaderboards/LBOverviewPopup.h"
#include "client/social/profile/ProfileSelectorControllerView.h"
#include "client/social/profile/UserProfileStore.h"
#include "client/social/PromptUtils.h"
#include "client/ui/kit/GenericModal.h"
#include "client/ui/kit/ReactPopup.h"
#include "client/ui/view/Dispatcher.h"
#include "standins/backend/routes/Alliances.h"
#include "standins/backend/routes/Commands.h"
#include "standins/backend/routes/Invites.h"
#include "toolkit/controls/TextInput.h"
#include "toolkit/text/Markup.h"

namespace {

using engine::SceneObject;
using ReactiveViewLayer::Dispatcher;
using testing::ElementsAreArray;

constexpr std::int64_t kSila = 4, kAnder = 5, kOduba = 6, kThornlow = 16;  // a leader, a member, an officer, a recruit

struct ProfilesTest : LocalBackendTest {
  // Returns null if no open window has such a part. Text() doesn't test for that, so wait for the
  // part first.
  SceneObject* Part(std::string_view name) {  // searches all open windows
    return Hux::Util::GetObjectExactMatch(windows->GetUiRoot(), name);
  }
  std::string Text(std::string_view name) { return toolkit::StripTags(Part(name)->Get<toolkit::Label>()->Text()); }
  // Taps the place on the screen where the part is, unlike TriggerOnClick, which goes straight to
  // the button. A failed ASSERT_TRUE leaves just this helper, not the test that called it.
  void TapOn(const SceneObject* part) {
    ASSERT_TRUE(part);
    // Runs before the position is read, so a part that has just appeared or moved is tapped where
    // it is now.
    game.RunFrames(2);
    game.Tap(engine::Vector2(windows->GetUiRoot()->Get<engine::Camera>()->WorldToScreen(part->Position())));
  }
  // A part that is inactive, or has an inactive parent, counts as absent.
  bool IsThere(std::string_view name) { return Part(name) && Part(name)->IsActiveInHierarchy(); }
  // Puts the player into the alliance with the tag REED, or changes their rank there, and waits
  // until the client's own data shows it. It can be called repeatedly with different ranks.
  void Join(std::string_view rank) {
    backend.Transact([&](standins::Call& call) {
      const std::int64_t uid = LocalPlayerUtils::uid();
      standins::SetMembership(call, uid, standins::FindAllianceIdByTag(call, "REED"), rank);
    });
    ASSERT_TRUE(Until([&] {
      const auto alliance = AllianceUtils::GetLocalAlliance();
      return alliance && alliance->GetLocalMember() && alliance->GetLocalMember()->rank == rank;
    }));
  }
  // Returns what a member's context menu offers.
  std::vector<std::string> MenuOf(std::int64_t uid) {
    PromptUtils::ShowPlayerAllianceListContextMenu(uid);
    // ID_PROFILE serves as the sign that the menu has opened, since the entries looked up below
    // may rightly be missing.
    EXPECT_TRUE(Until([&] { return IsThere("ID_PROFILE"); }));
    Settle();
    std::vector<std::string> found;
    for (const char* id : {"ID_MEMBER_FIND", "ID_PROMOTE", "ID_MAKE_LEADER", "ID_DEMOTE", "ID_KICK"}) {
      // Skips "ID_", so "ID_KICK" becomes "KICK". The result keeps the order of the list above,
      // and expected lists must use the same order.
      if (IsThere(id)) found.emplace_back(id + 3);
    }
    // Otherwise the next call could find the entries of this menu.
    windows->CloseAll();
    Settle();
    return found;
  }
};

TEST_F(ProfilesTest, ProfilesAreRequestedTogether) {
  LogIn();
  UserProfileStore& profiles = UserProfileStore::Instance();
  int changes = 0;
  const engine::Action<> count = [&] { ++changes; };
  profiles.onChanged += count;
  // The first lookup of a name returns "" and causes the request. Sila is asked for twice and 0 is
  // included, to cover repeated and empty uids.
  for (const std::int64_t uid : {kSila, kAnder, kOduba, kSila, std::int64_t{0}})
    EXPECT_EQ(profiles.GetUserName(uid), "");
  const auto& profileManager = *Hux::Zentro::Hub::Find<Hux::Zentro::UserProfileManager>();
  ASSERT_TRUE(Until([&] { return profileManager.GetCachedProfile(kSila) != nullptr; }));
  // The store is a singleton that outlives this test, while `count` refers to a local variable.
  profiles.onChanged -= count;
  EXPECT_GT(changes, 0);
  EXPECT_EQ(profiles.GetUserName(kSila), "Reed Sila");
  EXPECT_EQ(profiles.GetUserName(kOduba), "Wren Oduba");
  std::vector<std::size_t> asked;  // sizes of requests that include Sila; other tests may have sent more
  for (const engine::Json& call : CallsOf("/userprofile/bulk")) {
    const engine::Json uids = call["uids"];
    const auto isHers = [](const engine::Json& uid) { return uid.Integer() == kSila; };
    if (std::ranges::any_of(uids.Items(), isHers)) asked.push_back(uids.Size());
  }
  // One request that includes Sila proves that the lookups were combined and that the repeated one
  // wasn't sent again.
  ASSERT_EQ(asked.size(), 1u);
  // Sila, Ander and Oduba make three; the request may also include players that something else has
  // asked for.
  EXPECT_GE(asked[0], 3u);

  EXPECT_EQ(UserProfileStore::GetPicturePath(profiles.GetUserPicture(kSila)),
            "Bundles/UITextures/icn_cmdr_tl_iruwa_01");
  // A name that is empty or contains dots, slashes or a space gives an empty path, on which the
  // portrait falls back to a commander.
  for (const char* picture : {"", "../../secret", "a b"}) EXPECT_EQ(UserProfileStore::GetPicturePath(picture), "");
}

TEST_F(ProfilesTest, MemberMenuDependsOnThePlayersRank) {
  LogIn();
  struct Case {
    const char* rank;
    std::int64_t member;
    std::vector<std::string> offered;
  };
  // An officer can act on lower ranks but not on another officer. A leader looking at an officer
  // gets MAKE_LEADER instead of PROMOTE.
  for (const Case& each : std::vector<Case>{{"member", kThornlow, {"MEMBER_FIND"}},
                                            {"officer", kThornlow, {"MEMBER_FIND", "PROMOTE", "KICK"}},
                                            {"officer", kAnder, {"MEMBER_FIND", "DEMOTE", "KICK"}},
                                            {"officer", kOduba, {"MEMBER_FIND"}},
                                            {"leader", kOduba, {"MEMBER_FIND", "MAKE_LEADER", "DEMOTE", "KICK"}}}) {
    Join(each.rank);
    EXPECT_THAT(MenuOf(each.member), ElementsAreArray(each.offered)) << each.rank << " looks at player " << each.member;
  }
  // The player's own menu still opens with ID_PROFILE, but has none of the entries that MenuOf
  // looks for.
  EXPECT_TRUE(MenuOf(LocalPlayerUtils::uid()).empty());
}

TEST_F(ProfilesTest, MembersAreAskedBeforeARequestToJoinAnotherAlliance) {
  LogIn();
  Join("recruit");
  constexpr std::int64_t kOtherAid = 20'000'000'002;
  AllianceStore::Instance();  // begins to listen
  // First way to ask: the action is dispatched directly. It must open a question and send nothing
  // yet.
  Dispatcher::Dispatch(AllianceActions::RequestJoinAlliance{kOtherAid});
  ASSERT_TRUE(windows->Peek(Layer("Modal")));
  Settle();
  EXPECT_TRUE(CallsOf("/alliances/request-join").empty());
  // Closes the question without an answer, so the second way starts with no request sent.
  windows->CloseAll();
  Settle();

  // Second way to ask: the button in the alliance's own window.
  PromptUtils::ShowAllianceInfoPopup(kOtherAid);
  ASSERT_TRUE(Until([&] { return IsThere("JoinButton"); }));
  Settle();
  Part("JoinButton")->GetInChildren<CTAButton>()->TriggerOnClick();
  ASSERT_TRUE(windows->Peek(Layer("Modal")));
  Settle();
  EXPECT_TRUE(CallsOf("/alliances/request-join").empty());
  // Tapping the left button is the consent, and the request may go out just after it.
  GenericModal::Close(/*leftTapped=*/true);
  EXPECT_TRUE(Until([&] { return !CallsOf("/alliances/request-join").empty(); }));

  // Records a join request under the player's name in the backend, then waits until InviteManager
  // knows of it. From then on, the same action must no longer ask.
  backend.Transact([](standins::Call& call) {
    call.player = call.players.Find(LocalPlayerUtils::uid());
    standins::SendInvite(call, standins::FindAlliance(call, kOtherAid), standins::kJoin, "req", {kSila});
  });
  ASSERT_TRUE(Until([] { return InviteManager::HasSentRequestToAlliance(kOtherAid); }));
  Dispatcher::Dispatch(AllianceActions::RequestJoinAlliance{kOtherAid});
  EXPECT_FALSE(windows->Peek(Layer("Modal"))) << "the player has already requested to join";
}

TEST_F(ProfilesTest, FormKeepsTextsThatAnotherOfficerHasChangedMeanwhile) {
  LogIn();
  Join("leader");
  AllianceStore::Instance();  // begins to listen
  Dispatcher::Dispatch(AllianceActions::ShowEditDetails());
  ASSERT_TRUE(Until([&] { return IsThere("ConfirmButton"); }));
  Settle();
  // The form is already open with the old texts when the alliance changes behind it.
  backend.Transact([](standins::Call& call) {
    engine::Json alliance = standins::AllianceOf(call, LocalPlayerUtils::uid());
    alliance.Set("name", "Wet Feet");
    alliance.Set("tag", "WET");
    alliance.Set("msg", "Soup!");
    standins::NotifyOfAllianceChange(call, alliance);
  });
  // Confirming before the client knows the new name would not test the conflict.
  ASSERT_TRUE(Until([] { return AllianceUtils::GetLocalAlliance()->name == "Wet Feet"; }));
  Part("ConfirmButton")->GetInChildren<CTAButton>()->TriggerOnClick();
  ASSERT_TRUE(Until([&] { return !CallsOf("/alliances/update").empty(); }));
  // The player hasn't edited these texts. Sending them would overwrite the other officer's changes
  // with the old ones.
  for (const char* text : {"name", "tag", "msg"}) EXPECT_FALSE(CallsOf("/alliances/update")[0].Has(text)) << text;
}

TEST_F(ProfilesTest, UnsentAnnouncementStaysWhenTheAllianceGetsExperience) {
  LogIn();
  Join("leader");
  PromptUtils::ShowAllianceInfoPopup(AllianceUtils::LocalAID());
  // The profile asks for the buffs once it has the alliance's current data.
  ASSERT_TRUE(Until([&] { return !CallsOf("/alliances_nox/getBuffs").empty(); }));
  Settle();
  // A draft that is typed but not sent, which a redraw of the window could wipe out.
  Part("Announcement")->Get<toolkit::TextInput>()->SetValue("Soup!");
  const auto getXP = [] { return AllianceUtils::GetAllianceXP(*AllianceUtils::GetLocalAlliance()); };
  const auto before = getXP();
  // A single point of experience is enough to make the alliance's data change.
  backend.Transact([](standins::Call& call) {
    standins::AddAllianceResource(call, standins::AllianceOf(call, LocalPlayerUtils::uid()), "xp", 1);
  });
  ASSERT_TRUE(Until([&] { return getXP() != before; }));
  // Gives the window time to react to the change; without it, the check could pass too early.
  game.RunFrames(2);
  EXPECT_EQ(Part("Announcement")->Get<toolkit::TextInput>()->Value(), "Soup!");
}

TEST_F(ProfilesTest, MemberListShowsTheAllianceThatWasChosenLast) {
  LogIn();
  // On the second pass the first list is still open beneath the profile, so opening it again must
  // bring the new alliance and not the old title.
  for (const char* name : {"Reed And Root", "Full Moon"}) {
    AllianceMemberListPopup::Open(Hux::Zentro::Alliance(engine::Json::Table({{"name", name}})));
    Settle();
    // The cast gives null if the topmost popup isn't a ReactPopup, for example if the profile
    // still covers the list.
    const auto initInfo = std::dynamic_pointer_cast<ReactPopup::InitInfo>(windows->Peek(Layer("Popup"))->initData);
    ASSERT_TRUE(initInfo);
    EXPECT_EQ(initInfo->title, name);
    PromptUtils::ShowPlayerInfoPopup(kSila);  // covers the list
    Settle();
  }
}

TEST_F(ProfilesTest, ProfileIsNotCoveredByTheDialogThatLedToIt) {
  LogIn();
  // The dialog is in the modal layer. It has to be gone once the profile opens from the menu, or
  // it would stay in front.
  GenericModal::Open({.msg = "^Raiders", .leftButtonText = "ID_UI_OKAY"});
  Settle();
  PromptUtils::ShowPlayerContextMenu(kSila);
  ASSERT_TRUE(Until([&] { return IsThere("ID_PROFILE"); }));
  Settle();
  Part("ID_PROFILE")->GetInChildren<CTAButton>()->TriggerOnClick();
  EXPECT_TRUE(Until([&] { return IsThere("PlayerNameBG") && !windows->Peek(Layer("Modal")); }));
}

TEST_F(ProfilesTest, DialogOpenedWhileAPrivateChatLoadsStays) {
  LogIn();
  PromptUtils::StartPrivateChat(kSila);
  GenericModal::Open({.msg = "^Buy it?", .leftButtonText = "ID_UI_OKAY"});
  const auto isChatOpen = [&] { return windows->IsInStack(Layer("Popup"), "ChatPopup"); };
  // Confirms that the dialog came before the chat; otherwise the test would prove nothing.
  ASSERT_FALSE(isChatOpen());
  ASSERT_TRUE(Until(isChatOpen));
  Settle();
  // The chat must not close the dialog when it finally opens.
  EXPECT_TRUE(windows->Peek(Layer("Modal")));
}

TEST_F(ProfilesTest, OwnProfileShowsLevelReachedSinceItWasFetched) {
  LogIn();
  // A reference to the manager's own pointer, so the checks below also see a profile that is
  // assigned later.
  const auto& localProfile = Hux::Zentro::Hub::Find<Hux::Zentro::UserProfileManager>()->localProfile;
  ASSERT_TRUE(Until([&] { return localProfile != nullptr; }));
  // The experience is given after the profile was fetched, so the window must show the updated
  // level and not the fetched one.
  backend.Transact([](standins::Call& call) {
    const standins::ActingFor player(call, call.players.Find(LocalPlayerUtils::uid()));
    standins::Give(call, {{"res", "xp", 7500}});
  });
  ASSERT_TRUE(Until([&] { return localProfile->levelRewards.Level == 10; }));
  PromptUtils::ShowPlayerInfoPopup(LocalPlayerUtils::uid());
  Settle();  // until it is set up, the window shows its empty labels
  ASSERT_TRUE(Until([&] { return IsThere("PlayerLevel"); }));
  EXPECT_EQ(Text("PlayerLevel"), "10");
}

TEST_F(ProfilesTest, FirstRenameIsFree) {
  LogIn();
  PromptUtils::ShowPlayerInfoPopup(LocalPlayerUtils::uid());
  ASSERT_TRUE(Until([&] { return IsThere("PlayerNameBG"); }));
  // Opens the dialog from the profile, types the name and confirms. It doesn't wait for the
  // outcome, because the name may be refused.
  const auto rename = [&](const char* name) {
    Settle();
    TapOn(Part("PlayerNameBG"));
    ASSERT_TRUE(Until([&] { return IsThere("InputField"); }));
    Settle();
    game.Type(name);  // replaces the current name
    Part("ButtonContainer")->GetInChildren<CTAButton>()->TriggerOnClick();
  };
  const auto isClosed = [&] { return !windows->Peek(Layer("Modal")); };
  const std::int64_t before = LocalPlayerUtils::hc();

  rename("Reed Sila");
  ASSERT_TRUE(Until([&] { return IsThere("Errors"); })) << "a name that another player has must be refused";
  // The dialog stays open after a refusal, so the next name goes into the same field.
  Part("InputField")->Get<toolkit::TextInput>()->SetValue("Ada");
  Part("ButtonContainer")->GetInChildren<CTAButton>()->TriggerOnClick();
  ASSERT_TRUE(Until(isClosed));
  EXPECT_EQ(Text("PlayerName"), "Ada");
  EXPECT_EQ(LocalPlayerUtils::Name(), "Ada");
  // The refused attempt must not have used up the free rename.
  EXPECT_EQ(LocalPlayerUtils::hc(), before);

  rename("Bea");
  ASSERT_TRUE(Until(isClosed));
  // The second successful rename costs 50.
  EXPECT_EQ(LocalPlayerUtils::hc(), before - 50);
}

TEST_F(ProfilesTest, PortraitIsSentWhenItsWindowCloses) {
  LogIn();
  ProfileSelectorControllerView::Open();
  ASSERT_TRUE(Until([&] { return IsThere("GridViewComponent"); }));
  Settle();
  const auto requestCount = [&] { return CallsOf("/world/zindleCommand/Player/SetProfilePicture").size(); };
  // With six icons, the top row holds three, so cell 1 shows the third commander in the list and
  // not the second.
  TapOn(Part("GridViewComponent")->Find("1/Texture"));  // a commander that the player doesn't have
  // Cell 0 holds the first commander in the list, which is one of the player's own because those
  // come first.
  TapOn(Part("GridViewComponent")->Find("0/Texture"));
  // Neither the refused tap nor the valid one may send anything while the window is open.
  EXPECT_EQ(requestCount(), 0u);
  Settle();
  EXPECT_TRUE(Part("GridViewComponent")->Find("0/SelectionState")->Get<toolkit::Widget>()->IsRendering());
  EXPECT_EQ(Part("GridViewComponent")->ChildCount(), 6u) << "commanders that nobody can have must not be listed";
  windows->CloseAll();
  // Closing the window unmounts the view, which sends the choice exactly once.
  ASSERT_TRUE(Until([&] { return requestCount() == 1; }));
  EXPECT_EQ(UserProfileStore::Instance().GetUserPicture(LocalPlayerUtils::uid()), "icn_cmdr_tl_sahri_01");
}

TEST_F(ProfilesTest, LeaderboardShowsItsLeaderAndThePlayersRank) {
  LogIn();
  LBOverviewPopup::Open();
  // The label is missing until the leaderboard has loaded, and Text() needs an existing part.
  const auto ownName = [&] { return Part("LabelPlayerYou") ? Text("LabelPlayerYou") : ""; };
  // The rank comes before the name in this label, so just its end is compared.
  ASSERT_TRUE(Until([&] { return ownName().ends_with(LocalPlayerUtils::Name()); })) << ownName();
  EXPECT_TRUE(Text("LabelTopPlayer").starts_with("1. [")) << Text("LabelTopPlayer");
  Settle();
  TapOn(Part("Card"));
  ASSERT_TRUE(Until([&] { return IsThere("PlayerEntryContainer"); }));
  // Searches within the container, since other parts of the open windows could have a label with
  // this name.
  EXPECT_EQ(Hux::Util::GetObjectExactMatch(Part("PlayerEntryContainer"), "LabelL")->Get<toolkit::Label>()->Text(),
            LocalPlayerUtils::Name());
}

}  // namespace
