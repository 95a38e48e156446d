/*
 * Drives the results modal through real windows: runs are fed to the run manager as resolved-run
 * messages, the modal is opened, and the tests read its label texts or tap its arrows. Each run
 * gets a distinctive score, so a score on screen tells which run is shown. A last test checks how
 * the reward details format rank ranges.
 */
#include "client/modes-extra/ave/screens/AvEResultsModalView.h"

#include <gmock/gmock.h>

#include "client/core/data/JSON.h"
#include "client/modes-extra/ave/rules/AvEUtils.h"
#include "client/modes-extra/ave/screens/AvERewardDetailsModalView.h"
#include "client/rules/data/DataForTest.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/items/PlayerGoodsTest.h"
#include "client/ui/kit/QueltWindowLayer.h"

namespace {

using AvE::ParticipantResultsStatus;
using testing::Contains;
using testing::Not;

struct AvEResultsTest : PlayerGoodsTest {
  AvEResultsTest() { runs = Hux::Zentro::Hub::Instance()->AddManager<AvEManager>(); }

  // Reports a resolved run in which the local player is the sole participant. One timestamp serves
  // as both start and end, so a larger startTS means a later run. The result entry carries no
  // status, which is why it starts out as None.
  void End(const char* id, int startTS, int score) {
    const std::int64_t uid = LocalPlayerUtils::uid();
    runs->Async("AvEResolved",
                Hux::JSON::Parse(fmt::format(
                    R"({{"aveId": "{0}", "aveConfigId": "calm", "status": 2, "startTS": {1}, "endTS": {1},
                         "results": [{{"uid": {2}}}], "participants": {{"{2}": {{"uid": {2}, "score": {3}}}}}}})",
                    id, startTS, uid, score)));
  }
  // Collects the labels of the topmost modal only, so a modal must be open when this is called.
  std::vector<std::string> Texts() const {
    std::vector<std::string> texts;
    const auto dialog = windows->Peek(QueltWindowLayer::Modal());
    for (const auto& label : Hux::Util::FindAllComponents<toolkit::Label>(dialog->screenObject.Get())) {
      texts.push_back(label->Text());
    }
    return texts;
  }
  void TapArrow(const char* name) {
    TapOn(*Hux::Util::GetObjectExactMatch(windows->Peek(QueltWindowLayer::Modal())->screenObject, name));
    Settle();
  }

  // Members are initialized before the constructor's body runs, so the "calm" config that the runs
  // refer to is in place before the manager is added.
  const DataForTest data{{"ave.json", R"({"aveTypes": {"default": {"difficultyLevels": [
                           {"aveId": "calm", "maxElites": 2, "instanceCount": 3}]}}})"}};
  AvEManager* runs = nullptr;
};

TEST_F(AvEResultsTest, ClosingResultsMarksThemViewed) {
  End("raid", 10, 77);
  AvEResultsModalView::Open(AvEResultsMode::EndedPrompt, "raid");
  Settle();
  // Looks the result up again on each call, so the second check sees the state after closing.
  const auto status = [&] { return AvEUtils::GetLocalUserResults(*runs->GetAvEData("raid"))->status; };
  EXPECT_EQ(status(), ParticipantResultsStatus::None);
  windows->CloseAll();
  game.RunFrames(60);
  EXPECT_EQ(status(), ParticipantResultsStatus::Viewed);
}

TEST_F(AvEResultsTest, TheLatestRunIsShownFirst) {
  // The later run is reported first, so the order shown must come from the timestamps and not from
  // the order of arrival.
  End("latest", 20, 88);
  End("first", 10, 77);
  AvEResultsModalView::Open(AvEResultsMode::History, "");
  Settle();
  EXPECT_THAT(Texts(), Contains("88"));
  TapArrow("NavLeft");
  EXPECT_THAT(Texts(), Contains("77"));
  EXPECT_THAT(Texts(), Not(Contains("88")));
  TapArrow("NavLeft");
  EXPECT_THAT(Texts(), Contains("77")) << "the arrow must stop at the earliest run";
}

TEST_F(AvEResultsTest, RunsWithoutPlayersLeadToTheOthers) {
  End("first", 10, 77);
  // This run has a result for another uid and no participants. Its startTS of 20 puts it ahead of
  // "first", so the modal opens on it and must still let the player page on.
  runs->Async("AvEResolved", Hux::JSON::Parse(R"({"aveId": "latest", "aveConfigId": "calm", "status": 2,
                                                  "startTS": 20, "endTS": 20, "results": [{"uid": 1}]})"));
  AvEResultsModalView::Open(AvEResultsMode::History, "");
  Settle();
  EXPECT_THAT(Texts(), Not(Contains("77")));
  TapArrow("NavLeft");
  EXPECT_THAT(Texts(), Contains("77"));
}

TEST(AvERewardDetails, FormatsRanks) {
  for (const auto& [first, last, text] : {std::tuple(1, 1, "1"), {2, 3, "2 - 3"}, {4, -1, "4+"}}) {
    EXPECT_EQ(AvERewardDetailsRowView::RankText({.minRank = first, .maxRank = last}), text);
  }
}

}  // namespace
