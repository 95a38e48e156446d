#include "client/ui/window/WindowManager.h"

#include <gmock/gmock.h>

#include "client/ui/window/WindowTest.h"

namespace Hux {
namespace {

using testing::ElementsAre;

struct WindowManagerTest : WindowTest {
  WindowManagerTest() {
    for (const char* name : {"A", "B", "C"}) AddWindow("Popup", name);
    Settle();
  }
};

TEST_F(WindowManagerTest, ACoveredWindowHidesAndComesBack) {
  const WindowInfoPtr a = Open("Popup", "A");
  Settle();
  ASSERT_TRUE(IsOpen(a));
  const WindowInfoPtr b = Open("Popup", "B");
  Settle();
  EXPECT_TRUE(IsOpen(b));
  EXPECT_FALSE(a->screenObject->IsActive());
  b->window->CloseWindow();
  Settle();
  EXPECT_TRUE(IsOpen(a));
  EXPECT_FALSE(b->window);
  EXPECT_THAT(windows->GetStack(Layer("Popup")), ElementsAre(a));
}

}  // namespace
}  // namespace Hux
