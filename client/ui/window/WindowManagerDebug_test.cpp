/*
 * Checks the text of the debug overlay through its label, first while it is hidden, then with an
 * open window and with a disabled layer.
 */
#include "client/ui/window/WindowManagerDebug.h"

#include "client/ui/kit/KitTest.h"
#include "client/ui/widgets/UIUtils.h"

namespace Hux {
namespace {

using WindowManagerDebugTest = KitTest;

TEST_F(WindowManagerDebugTest, ListsLayersAndTheirWindows) {
  auto* overlay = windows->GetUiRoot()->GetInChildren<WindowManagerDebug>(engine::Inactive::Included);
  ASSERT_TRUE(overlay);
  const auto text = [&] { return UIUtils::GetLabelContents(&overlay->Owner(), "DebugLabel"); };
  AddWindow("Popup", "Letters");
  Open("Popup", "Letters");
  Settle();
  EXPECT_EQ(text(), "") << "a hidden overlay must have no text";
  overlay->Show(true);
  game.RunFrames(2);
  EXPECT_NE(text().find("[c0c0c0] [0] Letters (Open) ("), std::string::npos) << text();
  windows->SetLayerEnabled(Layer("Popup"), false, "test");
  game.RunFrames(2);
  // The first part ends the heading of the layer, and the grey tag after the line break starts the
  // line of its first window.
  EXPECT_NE(text().find("Popup ([808080]disabled[-])[-]\n[808080]"), std::string::npos) << text();
  windows->ResetLayersEnabled();
}

}  // namespace
}  // namespace Hux
