/*
 * Checks the two static functions that choose a sacred site's state text and timer text, which
 * need no scene or view.
 */
#include "client/world/sacred-sites/SiteOverlays.h"

#include <gtest/gtest.h>

namespace {

using enum WorldShared::SacredSiteState;

// "1s" stands for the text already on the label, so getting it back means that the old text was
// kept.
TEST(SiteOverlaysTest, TimerTextOfLastSecondDependsOnState) {
  const auto text = [](WorldShared::SacredSiteState state, std::int64_t remainingMS, bool blinks = false) {
    return SacredSiteOverlay::TimerText(state, remainingMS, blinks, "1s");
  };
  EXPECT_EQ(text(Inactive, 400), "");
  EXPECT_EQ(text(Claimed, 400), "1s") << "a claimed site must keep showing its last second until its state changes";
  EXPECT_EQ(text(Overtime, 400), "0:00");
  // Time that has run out long ago is treated like the last second, and blinking blanks the text.
  EXPECT_EQ(text(Overtime, -5000, true), "");
  // Checks only that 95 seconds replace the old text, not how they are formatted.
  EXPECT_NE(text(Contested, 95'000), "1s");
}

TEST(SiteOverlaysTest, OpenSiteCountsDownOnlyWithOwner) {
  WorldShared::EntityData site;
  site.ssState = Contested;
  // Relies on a new entity having an `aid` of 0.
  EXPECT_STREQ(SacredSiteOverlay::StatusOf(site).text, "ID_SS_STATE_OPEN");
  EXPECT_FALSE(SacredSiteOverlay::StatusOf(site).hasTimer);
  site.aid = 7;
  EXPECT_STREQ(SacredSiteOverlay::StatusOf(site).text, "ID_SS_STATE_CONTESTED");
  EXPECT_TRUE(SacredSiteOverlay::StatusOf(site).hasTimer);
}

}  // namespace
