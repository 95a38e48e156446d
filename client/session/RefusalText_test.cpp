/*
 * Checks the steps of the lookup in RefusalText with one table of cases.
 */
#include "client/session/RefusalText.h"

#include "client/ui/kit/KitTest.h"

namespace {

TEST_F(KitTest, PlayersNeverSeeErrorCodes) {
  // `own` is the id prefix. With the same prefix, "in_rally" has a text of its own, while "nsf"
  // has none and falls back to the table of known codes. "badgift" is in neither and gets the
  // general text.
  const struct {
    const char *error, *own = "", *text;
  } cases[] = {
      {.error = "no_right", .text = "Your rank does not allow this."},
      {.error = "in_rally",
       .own = "ID_ALLIANCE_KICK_ERR_",
       .text = "This member is in a rally. Wait until it is over."},
      {.error = "nsf", .own = "ID_ALLIANCE_KICK_ERR_", .text = "You do not have enough for this."},
      {.error = "ID_CANNOT_AFFORD", .text = "You cannot afford this."},
      {.error = "^Not now.", .text = "Not now."},
      {.error = "Das geht nicht.", .text = "Das geht nicht."},
      {.error = "badgift", .text = "Something went wrong. Please try again."},
  };
  for (const auto& each : cases) EXPECT_EQ(RefusalText(each.error, each.own), each.text) << each.error;
}

}  // namespace
