#include "client/session/RefusalText.h"

#include "client/ui/kit/KitTest.h"

namespace {

TEST_F(KitTest, PlayersNeverSeeErrorCodes) {
  const struct {
    const char *error, *own, *text;
  } cases[] = {{"no_right", "", "Your rank does not allow this."},
               {"in_rally", "ID_ALLIANCE_KICK_ERR_", "This member is in a rally. Wait until it is over."},
               {"nsf", "ID_ALLIANCE_KICK_ERR_", "You do not have enough for this."},
               {"ID_CANNOT_AFFORD", "", "You cannot afford this."},
               {"^Not now.", "", "Not now."},
               {"Das geht nicht.", "", "Das geht nicht."},
               {"badgift", "", "Something went wrong. Please try again."}};
  for (const auto& each : cases) EXPECT_EQ(RefusalText(each.error, each.own), each.text) << each.error;
}

}  // namespace
