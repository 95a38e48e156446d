/*
 * Opens the card popup for a completed and for an active challenge and compares whether each one
 * shows its info button.
 */
#include "client/progression/events/EventCardPopup.h"

#include "client/session/LocalBackendTest.h"

namespace {

struct EventCardTest : LocalBackendTest {
  bool OffersInfo(const ChallengeManager::Event& event) {
    const auto card = EventCardPopup::Open(event, 0);
    Settle();
    const bool isOffered = Hux::Util::GetObjectExactMatch(card->screenObject, "InfoButton")->IsActiveInHierarchy();
    // The visibility is read before this, and the card is closed so that the next call starts
    // without it.
    windows->CloseTop(Layer("Popup"));
    Settle();
    return isOffered;
  }
};

TEST_F(EventCardTest, OnlyEventsWithTasksExplainHowToEarnPoints) {
  LogIn();
  ASSERT_FALSE(ChallengeManager::GetCompletedChallenges().empty());
  EXPECT_FALSE(OffersInfo(ChallengeManager::GetCompletedChallenges().front()));
  EXPECT_TRUE(OffersInfo(ChallengeManager::GetActiveChallenges().at(0)));
}

}  // namespace
