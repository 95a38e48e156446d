/*
 * Opens the popup for creating bookmarks on a local backend and checks the name that it suggests.
 */
#include "client/core/runtime/Util.h"
#include "client/session/LocalBackendTest.h"
#include "client/social/bookmarks/CreateBookmarkPopup.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "toolkit/controls/TextInput.h"

namespace {

using BookmarkPopupControllerViewTest = LocalBackendTest;

TEST_F(BookmarkPopupControllerViewTest, SuggestedNameOfABookmarkHasNoColorTags) {
  LogIn();
  CreateBookmarkPopup::Open("[00FFAA]Ada", {3, 4});
  // The field gets its text only when the view mounts, so the popup must be up before the lookup.
  Settle();
  const auto* field =
      Hux::Util::GetObjectExactMatch(windows->Peek(QueltWindowLayer::Popup())->screenObject, "BookmarkNameInput");
  ASSERT_TRUE(field);
  EXPECT_EQ(field->Get<toolkit::TextInput>()->Value(), "Ada");
}

}  // namespace
