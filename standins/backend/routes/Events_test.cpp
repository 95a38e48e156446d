/*
 * Checks events, their prizes and rankings, daily goals and daily bonuses against a test backend
 * whose clock moves only when a test moves it. Victories are counted through
 * CountForEventsAndGoals, lists and rankings are read from the route handlers, and claims go
 * through SendRequest, whose boolean tells whether the claim was accepted. All of them share the
 * backend's state and clock, so the steps of a test depend on their order, and each move of the
 * clock adds to those before it. Several tests rely on an event that is over being "Finalizing"
 * for about a minute before it becomes "Ended".
 */
#include "standins/backend/routes/Events.h"

#include <gmock/gmock.h>

#include <map>
#include <set>
#include <string>

#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/GameData.h"
#include "engine/core/Find.h"
#include "standins/backend/routes/Alliances.h"
#include "standins/backend/routes/RoutesTest.h"

namespace standins {
namespace {

using engine::Json;

// The inherited constructors let a derived fixture start with a different argument for RoutesTest,
// as NewcomersGoalsTest does.
struct EventRoutesTest : RoutesTest {
  using RoutesTest::RoutesTest;
  void SetUp() override {  // an hour before noon, far from the beginning or end of any event
    constexpr std::int64_t kDay = 86400;
    // Adding a whole day before the remainder keeps the step from being negative. At 15:00 it is
    // (86400 + 39600 - 54000) % 86400 = 72000 seconds, which leads to 11:00 on the next day; at
    // exactly 11:00 it is 0.
    backend.AddTime((kDay + 11 * 3600 - backend.Now() % kDay) % kDay);
  }
  Json Events() {
    Json events;
    backend.Transact([&](Call& call) {
      // The handler is called directly here, not through SendRequest, so the player has to be set
      // by hand first.
      call.player = call.players.Find(uid);
      Routes::Find("DATA events")->handler(call);
      events = call.result["events"]["events"].DeepCopy();
    });
    return events;
  }
  // Returns the first match in the order of the list, or null if there is none. Tests use the null
  // to prove that an event is not shown.
  Json Find(const char* plan, const char* state) {
    for (const Json& event : Events().Items()) {
      if (event["name"].Text() == plan && event["state"].Text() == state) return event;
    }
    return {};
  }
  Json Page(const Json& event) {  // the first page of the ranking
    Json page;
    backend.Transact([&](Call& call) {
      call.player = call.players.Find(uid);
      // Only the "_id" of the event is used, so a table with nothing else in it will do, as in
      // EachAllianceWinsInTurn.
      call.data = Json::Table({{"eid", event["_id"]}, {"rank", 1}, {"dir", "next"}});
      Routes::Find("GET /events/get-leaderboard-page")->handler(call);
      page = call.result["page"].DeepCopy();
    });
    return page;
  }
  // Ranks begin at 1 and rows at 0. The rank must lie on the first page.
  std::string TagAt(const Json& event, int rank) { return std::string(Page(event)[rank - 1]["tag"].Text()); }
  void Win(int battles) {
    backend.Transact([&](Call& call) {
      for (; battles > 0; --battles) CountForEventsAndGoals(call, uid, "fight");
    });
  }
  void Join(std::string_view tag) {  // empty: leaves
    backend.Transact([&](Call& call) { SetMembership(call, uid, FindAllianceIdByTag(call, tag), "member"); });
  }
  // Joins an alliance, because only members see their competition, and moves the clock to a minute before its end.
  Json HandsShortlyBeforeTheEnd() {
    Join("REED");
    const Json event = Find("hands", "Running");
    // AddTime takes a step, not a point in time, so the present time is subtracted. Callers then
    // add 121 seconds to arrive 61 seconds after the end, when the results are final.
    backend.AddTime(event["end"].Integer() - 60 - backend.Now());
    return event;
  }
  std::int64_t FoundAlliance() {
    std::int64_t aid = 0;
    backend.Transact([&](Call& call) {
      aid = Aid(AddAlliance(call, Json::Table({{"name", "Dry Feet"}, {"tag", "DRY"}})));
      SetMembership(call, uid, aid, "leader");
    });
    return aid;
  }
  // The event's id and the prize form the part of the path that the asterisk stands for, for
  // example "hands-3/r1".
  bool Claim(const Json& event, const char* prize) {
    return SendRequest("POST /events/claim/*", Json::Table(), std::string(event["_id"].Text()) + "/" + prize);
  }
  bool ClaimGoal(const char* goal) { return SendRequest("POST /achievements/claim/*", Json::Table(), goal); }
  // A failed ASSERT_TRUE leaves only this method; the test that called it goes on.
  void FetchGoals() { ASSERT_TRUE(SendRequest("GET /gamestats/get-login-data", Json::Table())); }
};

TEST_F(EventRoutesTest, ThereIsAlwaysAnOpenEventAndAPrizeToClaimOnce) {
  // From 11:00 the step is 129600 - 39600 = 90000 seconds, or 25 hours, so this is noon of the
  // next day.
  backend.AddTime(86400 * 3 / 2 - backend.Now() % 86400);  // to noon: events only end a minute after midnight
  for (int day = 0; day < 3; ++day) {
    const Json openEvent = Find("spoils", "Running");
    const Json pastEvent = Find("spoils", "Ended");
    EXPECT_EQ(openEvent["report"]["s"].Integer(), 0);
    ASSERT_TRUE(pastEvent.IsTable()) << "yesterday's event must hold a prize";
    EXPECT_TRUE(Claim(pastEvent, "m10"));
    EXPECT_FALSE(Claim(pastEvent, "m10")) << "a prize must be claimed only once";
    EXPECT_FALSE(Claim(pastEvent, "m300")) << "the prize for 300 points must be out of reach";
    backend.AddTime(86400);
  }
  Win(1);
  backend.AddTime(86400 + 61);
  // One victory brings 10 points, yet the prize for 40 must be granted, because a player without
  // any victory can claim it too once the event has ended.
  EXPECT_TRUE(Claim(Find("spoils", "Ended"), "m40")) << "a player who fought must get no less than one who did not";
}

TEST_F(EventRoutesTest, VictoriesBringOnlyThePrizesTheyReach) {
  Win(2);
  const Json openEvent = Find("spoils", "Running");
  EXPECT_EQ(openEvent["report"]["s"].Integer(), 20);
  EXPECT_EQ(openEvent["report"]["am"]["m10"]["c"], Json(false));
  EXPECT_TRUE(openEvent["report"]["am"]["m40"].IsTable());
  // The balance is read before the refused claim for "r1", so the exact difference of 100 also
  // proves that the refusal paid nothing.
  const double coins = AccountValue("inventory.sc");
  EXPECT_FALSE(Claim(openEvent, "r1")) << "prizes for ranks must wait for the end of the event";
  EXPECT_TRUE(Claim(openEvent, "m10"));
  EXPECT_EQ(AccountValue("inventory.sc"), coins + 100);
  // Malformed paths must be refused: the first has a negative number after the event's name, the
  // second has neither a number nor a prize.
  EXPECT_FALSE(SendRequest("POST /events/claim/*", Json::Table(), "spoils--5/m10"));
  EXPECT_FALSE(SendRequest("POST /events/claim/*", Json::Table(), "nothing"));

  Win(100);
  // From 11:00 this leads to 11:01:01 on the next day, well past the minute after midnight in
  // which results are still being settled.
  backend.AddTime(86400 + 61);
  EXPECT_TRUE(Claim(openEvent, "r1")) << "the player with the most victories must get the first prize";
  EXPECT_FALSE(Claim(openEvent, "r2"));
}

TEST_F(EventRoutesTest, NewPlayersSeeEventsThatJustEndedOnlyIfThereIsAPrize) {
  constexpr std::int64_t kDay = 86400, kRushEnds = 6 * 3600 + 600;  // seconds after midnight
  // Leads to 06:10:10, ten seconds after the end of "rush". From 11:00 the step is 86400 - (39600
  // - 22200) + 10 = 69010 seconds.
  backend.AddTime(kDay - (backend.Now() - kRushEnds) % kDay + 10);
  EXPECT_TRUE(Find("rush", "Finalizing").IsNull()) << "its card would offer prizes that are out of reach";
  // Moving the clock has aged the player by most of a day, so the record is emptied before the
  // second half of the test.
  backend.SetState(fmt::format("events-{}", uid), "since", Json::Table());  // the player is new again
  backend.AddTime(kDay - backend.Now() % kDay + 10);                        // "spoils" ends at midnight
  EXPECT_TRUE(Claim(Find("spoils", "Finalizing"), "m10")) << "the welcome prize must not wait for the final results";
}

TEST_F(EventRoutesTest, ALowerRankBringsNoSecondPrize) {
  const Json event = Find("spoils", "Ended");
  // The player has not fought at all; an ended event grants these three prizes even so.
  for (const char* prize : {"m10", "m40", "r4"}) ASSERT_TRUE(Claim(event, prize)) << prize;
  for (int i = 0; i < 10; ++i) {
    std::int64_t other = 0;
    backend.Transact([&](Call& call) { other = Uid(call.players.Create("device", fmt::format("other-{}", i))); });
    // Ten rivals with 70 points each push the player down the ranking after "r4" has been claimed.
    // If the new rank offered a prize of its own, the event would be listed again.
    const Json score = Json::Table({{"uid", other}, {"event", "spoils"}, {"score", 70}, {"ago", 1}});
    ASSERT_TRUE(SendRequest("SCRIPT event", score));
  }
  EXPECT_TRUE(Find("spoils", "Ended").IsNull());
}

TEST_F(EventRoutesTest, ShortDailyEventIsListedBeforeItBegins) {
  constexpr std::int64_t kDay = 86400, kAnHourBefore = 5 * 3600;  // seconds after midnight
  // Leads to 05:00, an hour before "rush" begins. From 11:00 that is 86400 - 21600 = 64800
  // seconds, or 18 hours.
  backend.AddTime(kDay - (backend.Now() - kAnHourBefore) % kDay);
  const Json rush = Find("rush", "Pending");
  ASSERT_TRUE(rush.IsTable());
  EXPECT_FALSE(rush["shownamedleaderboards"].Bool()) << "nobody may lead before it begins";
  backend.Transact([&](Call& call) {
    call.player = call.players.Find(uid);
    Routes::Find("DATA events")->handler(call);
    EXPECT_EQ(call.result["refresh"].Integer(), rush["start"].Integer() + 1) << "the client must ask when it begins";
  });
}

TEST_F(EventRoutesTest, EndedEventsStayUntilTheirPrizesAreClaimed) {
  constexpr std::int64_t kEvery = 86400;  // seconds between the runs of "rush", one of which begins now
  // The remainder is the time since the latest run began, so the step ends 300 seconds into the
  // next run. A run lasts 600 seconds.
  backend.AddTime(kEvery - (backend.Now() - 1735711200) % kEvery + 300);
  const Json rush = Find("rush", "Running");
  const Json spoils = Find("spoils", "Running");
  Win(1);
  // 300 + 310 = 610 seconds after the beginning, so the run has been over for 10 seconds. Another
  // 60 seconds make it "Ended".
  backend.AddTime(310);
  EXPECT_EQ(Find("rush", "Finalizing")["_id"], rush["_id"]) << "an event that is over must count its points first";
  backend.AddTime(60);
  EXPECT_EQ(Find("rush", "Ended")["_id"], rush["_id"]);
  // 670 + 85800 = 86470 seconds, so the next run has been open for 70 seconds while the old one
  // must still be listed.
  backend.AddTime(kEvery - 600);
  EXPECT_EQ(Find("rush", "Ended")["_id"], rush["_id"]) << "a prize must still be there when the next run begins";

  backend.AddTime(2 * 86400 + 3600);
  const Json personal = Find("firststeps", "Running");
  ASSERT_TRUE(personal.IsTable()) << "a personal event must stay until all its prizes are claimed";
  Win(1);
  // The personal event is still shown as running, but only for the sake of its prizes: a further
  // victory must not add to its points.
  EXPECT_EQ(Find("firststeps", "Running")["report"]["s"], personal["report"]["s"]);
  EXPECT_TRUE(Claim(personal, "m10"));
  EXPECT_TRUE(Find("firststeps", "Running").IsNull());

  backend.AddTime(spoils["end"].Integer() + 5 * 86400 - backend.Now());
  const Json events = Events();
  // Counting the id, rather than just looking for it, also catches an event that is listed twice.
  EXPECT_EQ(std::ranges::count(events.Items(), spoils["_id"], [](const Json& event) { return event["_id"]; }), 1)
      << "prizes must wait for players who do not play every day";
}

TEST_F(EventRoutesTest, PrizesWaitForPlayersWhoWereAwayAtTheEnd) {
  const Json event = Find("spoils", "Running");
  Win(1);
  // The list is read before the login is recorded, so it shows what a player finds on coming back
  // after the given days. The days add up: the checks happen 0, 30, 36 and 38 days after the
  // start. The event must outlast the long absence and another 6 days, but be gone 8 days after
  // the return.
  const auto isThereAfter = [&](int days) {
    backend.AddTime(days * 86400);
    const Json events = Events();
    backend.SetState(uid, "lastLogin", backend.Now());
    return engine::Contains(events.Items(), event["_id"], [](const Json& each) { return each["_id"]; });
  };
  EXPECT_TRUE(isThereAfter(0));
  EXPECT_TRUE(isThereAfter(30));
  EXPECT_TRUE(isThereAfter(6));
  EXPECT_FALSE(isThereAfter(2));
}

TEST_F(EventRoutesTest, PrizesOfAnAllianceAreForThoseWhoWereInItAtTheEnd) {
  Json event;
  // The tag is looked up at the moment of joining, from the ranking of the current case's event,
  // which the lambda sees by reference.
  const auto join = [&](int rank) { Join(rank > 0 ? TagAt(event, rank) : ""); };
  const struct {
    int fightsFor, isInAtTheEnd, joinsLater = 0;  // ranks of the alliances; 0: none
    bool hasWon = false;
  } cases[] = {
      {.fightsFor = 1, .isInAtTheEnd = 1, .hasWon = true},
      {.fightsFor = 2, .isInAtTheEnd = 2, .joinsLater = 1},
      {.fightsFor = 2, .isInAtTheEnd = 1, .joinsLater = 1, .hasWon = true},
  };
  // Each case plays in a run of its own, since the step past the end lets the next call find a
  // later run. What counts is the membership at the end: neither fighting for another alliance
  // before it nor joining the winners after it may change the outcome.
  for (const auto& [fightsFor, isInAtTheEnd, joinsLater, hasWon] : cases) {
    event = HandsShortlyBeforeTheEnd();
    join(fightsFor);
    Win(1);
    join(isInAtTheEnd);
    backend.AddTime(121);
    join(joinsLater);
    EXPECT_EQ(Claim(event, "r1"), hasWon) << fightsFor << " " << isInAtTheEnd;
    EXPECT_FALSE(Claim(event, "r1")) << "a prize must be claimed only once";
  }
}

TEST_F(EventRoutesTest, EachAllianceWinsInTurn) {
  std::set<std::string> winners;
  for (int run = 0; run < 6; ++run) {
    const Json event = Json::Table({{"_id", fmt::format("hands-{}", run)}});
    // The set drops duplicates, so six entries after six runs mean that no alliance has won twice.
    winners.insert(TagAt(event, 1));
  }
  EXPECT_EQ(winners.size(), 6u);
}

TEST_F(EventRoutesTest, MembersShareThePrizesOfTheirAllianceOnceTheyHaveContributed) {
  const Json event = HandsShortlyBeforeTheEnd();
  Join(TagAt(event, 1));
  EXPECT_TRUE(Find("hands", "Running")["report"]["am"]["m50"].Has("curl")) << "the others must have reached it";
  // Being a member of an alliance that has reached the prize is not enough; the same claim
  // succeeds after a single victory.
  EXPECT_FALSE(Claim(event, "m50"));
  Win(1);
  EXPECT_TRUE(Claim(event, "m50"));
  const Json report = Find("hands", "Running")["report"];
  double sum = 0;
  for (const auto& [member, points] : report["c"].Members()) sum += points.Number();
  // The contributions of the members, including the victory just won, must add up to the
  // alliance's total.
  EXPECT_EQ(sum, report["s"].Number());
}

TEST_F(EventRoutesTest, FoundingAnAllianceChangesNoScores) {
  const Json event = HandsShortlyBeforeTheEnd();
  backend.AddTime(121);
  const auto scores = [&] {
    std::map<std::string, std::int64_t> found;
    for (const Json& row : Page(event).Items()) found.emplace(row["tag"].Text(), row["s"].Integer());
    return found;
  };
  auto expected = scores();
  // The index operator adds a zero for a tag that is not there, so this also fails if "REED" is
  // missing from the ranking.
  ASSERT_GT(expected["REED"], 0);
  // The new alliance may appear in the ended event only with 0 points, and no other score may
  // move.
  expected["DRY"] = 0;
  FoundAlliance();
  EXPECT_EQ(scores(), expected);
}

TEST_F(EventRoutesTest, AnAllianceKeepsItsPrizesWhenAllHaveLeft) {
  const std::int64_t aid = FoundAlliance();
  const Json event = Find("hands", "Running");
  std::int64_t friendUid = 0;
  backend.Transact([&](Call& call) {
    friendUid = Uid(call.players.Create("device", "friend"));
    SetMembership(call, friendUid, aid, "member");
    CountForEventsAndGoals(call, friendUid, "fight", 9);
  });
  Win(1);
  backend.AddTime(event["end"].Integer() + 61 - backend.Now());
  backend.Transact([&](Call& call) {
    // Founder and friend both move to "REED" after the results are final, which leaves their old
    // alliance empty. The claims must still be judged by the alliance they were in at the end.
    for (const std::int64_t each : {friendUid, uid}) SetMembership(call, each, FindAllianceIdByTag(call, "REED"));
  });
  EXPECT_TRUE(Claim(event, "r4"));
  EXPECT_TRUE(Claim(event, "m50")) << "they have reached it together";
}

TEST_F(EventRoutesTest, MembersSeeAtOnceWhatOthersEarn) {
  std::int64_t other = 0;
  Connect();
  backend.Transact([&](Call& call) {
    call.player = call.players.Create("device", "other");
    other = call.Uid();
    Routes::Find("GET /world/data")->handler(call);
    for (const std::int64_t each : {uid, other}) SetMembership(call, each, FindAllianceIdByTag(call, "REED"), "member");
    CountForEventsAndGoals(call, other, "fight");
    const auto isNews = [&](const Json& push) {
      return push["message"].Text() == "report" && push["payload"]["c"].Has(KeyOf(other));
    };
    // The pushes are read in the same transaction that counts the victory, so the news must come
    // from the counting itself and not from a later request.
    const auto pushes = call.players.Pushes(uid);
    EXPECT_TRUE(std::ranges::any_of(pushes, isNews));
  });
}

TEST_F(EventRoutesTest, ClaimsAreForgottenTogetherWithThePoints) {
  Win(1);
  const Json event = Find("spoils", "Running");
  const std::string id(event["_id"].Text());
  const std::string part = fmt::format("events-{}", uid);
  ASSERT_TRUE(Claim(event, "m10"));
  Json points = Json::Table({{id, 10}});
  // With 1001 entries there are far more points than a player would gather in this test, so that
  // the next victory makes the backend drop old ones.
  for (int number = 0; number < 1000; ++number) points.Set(fmt::format("rush-{}", number), 1);
  backend.SetState(part, "points", points);
  backend.AddTime(86400);
  // Time alone must not remove the claim. Only the victory below, which counts for a newer run,
  // clears out the old points and the claim with them; a claim that vanished earlier could be made
  // again.
  EXPECT_TRUE(backend.State(part)["claimed"].Has(id));
  Win(1);
  EXPECT_FALSE(backend.State(part)["claimed"].Has(id));
}

TEST_F(EventRoutesTest, GoalsOfTheDayAreClaimedOnceADay) {
  Win(1);
  EXPECT_FALSE(ClaimGoal("day_fight")) << "one victory must not be enough for a goal of two";
  Win(1);
  // Victories must not count for the goal of another action.
  EXPECT_FALSE(ClaimGoal("day_harvest"));
  const double coins = AccountValue("inventory.sc");
  EXPECT_TRUE(ClaimGoal("day_fight"));
  EXPECT_EQ(AccountValue("inventory.sc"), coins + 150);
  EXPECT_FALSE(ClaimGoal("day_fight"));
  backend.AddTime(86400);
  EXPECT_FALSE(ClaimGoal("day_fight")) << "yesterday's victories must not count today";
  Win(2);
  EXPECT_TRUE(ClaimGoal("day_fight"));
}

TEST_F(EventRoutesTest, PlayersWhoHaveEverythingReachAllGoalsOfTheDay) {
  Json buildings = Json::List();
  backend.Transact([&](Call&) {
    for (const BuildingConfig* row : RulesFacade::Instance().GetBuildingConfigForFactions("Tehlani")) {
      // Only rows without a further upgrade are taken, so the list holds the final level of every
      // building of this faction.
      if (row->UpgradesTo.empty()) buildings.Append(Json::Table({{"buildingConfigId", row->id}}));
    }
  });
  const Json last = buildings[buildings.Size() - 1];
  backend.SetState(uid, "account.bases.0.buildingData", Json::List({last}));
  // SetState changes the data behind the back of the goals, so they are fetched again before each
  // round of claims.
  FetchGoals();
  EXPECT_FALSE(ClaimGoal("day_build")) << "there are other buildings to build";
  EXPECT_FALSE(ClaimGoal("day_train")) << "there are troops to train";

  backend.SetState(uid, "account.bases.0.buildingData", buildings);
  const Json trained = Json::Table({{"rank", 1}, {"trainingLevel", 99}});
  backend.SetState(uid, "account.playerData.ud", Json::Table({{"tl_unit_thornspear", trained}}));
  FetchGoals();
  EXPECT_TRUE(ClaimGoal("day_build"));
  EXPECT_TRUE(ClaimGoal("day_train"));
  backend.AddTime(86400);
  // The victory takes the place of FetchGoals here: counting it must be enough to start the new
  // day and to see that nothing is left to build.
  Win(1);
  EXPECT_TRUE(ClaimGoal("day_build")) << "a new day must not wait for the next login";
}

struct NewcomersGoalsTest : EventRoutesTest {
  // The argument reaches RoutesTest through the constructors that EventRoutesTest inherits.
  NewcomersGoalsTest() : EventRoutesTest("undecided") {}
};

TEST_F(NewcomersGoalsTest, AreNotReachedYet) {
  // The goals are fetched as in the test above, but a player who has only just begun must not pass
  // for one who has nothing left to do.
  FetchGoals();
  EXPECT_FALSE(ClaimGoal("day_build"));
  EXPECT_FALSE(ClaimGoal("day_train"));
}

TEST_F(EventRoutesTest, ADayBeginsAtThePlayersOwnMidnightAndNeverTwice) {
  const auto travelTo = [this](int hoursEast) { backend.SetState(uid, "user.tz", hoursEast * 3600); };
  constexpr std::int64_t kDay = 86400;
  backend.AddTime(static_cast<int>(kDay - backend.Now() % kDay + 3600));  // 01:00 UTC
  // 01:00 UTC is 20:00 on the evening before for this player. Three hours later it is 23:00 on the
  // same day, and after two more it is 01:00 on a new day, so that only then a second claim is
  // accepted.
  travelTo(-5);
  const auto claim = [this] { return SendRequest("POST /achievements/claim/*", Json::Table(), "day_fight"); };
  Win(2);
  EXPECT_TRUE(claim());
  backend.AddTime(3 * 3600);
  Win(2);
  EXPECT_FALSE(claim()) << "the same evening must not allow a second claim";
  backend.AddTime(2 * 3600);
  Win(2);
  EXPECT_TRUE(claim());
  // At 06:00 UTC this turns the player's clock back to 18:00 on the day before, whose goal has
  // been claimed already.
  travelTo(-12);
  Win(2);
  EXPECT_FALSE(claim()) << "a time zone further west must not bring yesterday back";

  const auto claimBonus = [this] {
    return SendRequest("POST /daily_bonus/claim", Json::Table({{"bonus_id", "morning"}}));
  };
  // Still 06:00 UTC, so it is exactly midnight for the player. An hour later, one zone further
  // west, it is midnight of the same date again.
  travelTo(-6);
  EXPECT_TRUE(claimBonus());
  backend.AddTime(3600);
  travelTo(-7);
  EXPECT_FALSE(claimBonus()) << "a time zone further west must not repeat the morning";
}

TEST_F(EventRoutesTest, BonusesAreClaimedWhileTheyAreOpen) {
  const auto claim = [this](const char* bonus) {
    return SendRequest("POST /daily_bonus/claim", Json::Table({{"bonus_id", bonus}}));
  };
  int claimed = 0;
  for (int hour = 0; hour < 24; ++hour) {
    const bool isMorning = claim("morning");
    const bool isEvening = claim("evening");
    EXPECT_FALSE(isMorning && isEvening);
    claimed += isMorning + isEvening;
    // The loop tries both bonuses once in each of 24 hours, so a bonus that could be claimed twice
    // while it is open would raise the count above three.
    backend.AddTime(3600);
  }
  EXPECT_THAT(claimed, testing::AnyOf(2, 3)) << "a day must bring two bonuses, or three if it begins during one";
  EXPECT_FALSE(claim("nothing"));
}

TEST_F(EventRoutesTest, BonusesComeOnceADayInAllTimeZones) {
  constexpr std::int64_t kHour = 3600, kDay = 24 * kHour;
  const auto claim = [this] { return SendRequest("POST /daily_bonus/claim", Json::Table({{"bonus_id", "morning"}})); };
  backend.SetState(uid, "user.tz", 6 * kHour);
  backend.AddTime(kDay - (backend.Now() + 6 * kHour) % kDay + 5);  // shortly after the player's midnight
  EXPECT_TRUE(claim());
  // The first claim was at 18:00:05 UTC, five seconds into the player's day. Now it is 06:00:10
  // UTC, and six hours west of it the same date has just begun, at 00:00:10.
  backend.AddTime(12 * kHour + 5);
  backend.SetState(uid, "user.tz", -6 * kHour);
  EXPECT_FALSE(claim()) << "the same morning must not come again twelve hours further west";
  backend.AddTime(kDay);
  EXPECT_TRUE(claim());
}

TEST_F(EventRoutesTest, TheNightsBonusComesAfterTheEvenings) {
  constexpr std::int64_t kHour = 3600, kDay = 24 * kHour;
  const auto claim = [this](const char* bonus) {
    return SendRequest("POST /daily_bonus/claim", Json::Table({{"bonus_id", bonus}}));
  };
  backend.AddTime(kDay - backend.Now() % kDay + 19 * kHour);
  // The clock stands still between these three claims, so it is the claim for the evening that
  // opens the night's bonus, not the hour.
  EXPECT_FALSE(claim("night"));
  EXPECT_TRUE(claim("evening"));
  EXPECT_TRUE(claim("night"));
}

TEST_F(EventRoutesTest, TheRankingIsInOrder) {
  Win(1);
  const Json page = Page(Find("spoils", "Running"));
  ASSERT_EQ(page.Size(), 25u);
  for (std::size_t index = 1; index < page.Size(); ++index) {
    // Equal scores may stand next to each other, but the ranks must still go up by one with each
    // row.
    EXPECT_GE(page[index - 1]["s"].Integer(), page[index]["s"].Integer());
    EXPECT_EQ(page[index]["r"].Integer(), static_cast<std::int64_t>(index) + 1);
  }
}

}  // namespace
}  // namespace standins
