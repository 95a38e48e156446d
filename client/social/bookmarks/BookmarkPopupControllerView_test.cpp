#include "client/social/bookmarks/BookmarkPopupControllerView.h"

#include "client/core/runtime/Util.h"
#include "client/session/SessionTest.h"
#include "client/ui/kit/QueltWindowLayer.h"

namespace {

TEST_F(SessionTest, SuggestedNameOfABookmarkHasNoColorTags) {
  LogIn();
  BookmarkPopupControllerView::Open("[00FFAA]Ada", {3, 4});
  Settle();
  const auto* field =
      Hux::Util::GetObjectExactMatch(windows->Peek(QueltWindowLayer::Popup())->screenObject, "BookmarkNameInput");
  ASSERT_TRUE(field);
  EXPECT_EQ(field->Get<toolkit::TextInput>()->Value(), "Ada");
}

}  // namespace
