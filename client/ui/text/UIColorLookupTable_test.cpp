/*
 * Checks how widgets take named colors and how the table reacts to a missing file, a reload and a
 * second instance. The fixture's table loads the configured file when it is created, and two
 * colors are added on top of it.
 */
#include "client/ui/text/UIColorLookupTable.h"

#include "client/core/data/JSON.h"
#include "toolkit/core/WidgetTest.h"

namespace Hux::UI {
namespace {

using engine::Color;
using toolkit::Widget;

struct UIColorLookupTableTest : toolkit::WidgetTest {
  UIColorLookupTableTest() {
    for (const char* entry :
         {R"({"n": "pale", "c": {"r": 51, "g": 102}})", R"({"n": "solid", "c": {"r": 0}, "a": "TRUE"})"}) {
      table->SetColorData(ColorData(JSON::Parse(entry)));
    }
  }
  UIColorLookupTable* table = engine::SceneObject::Create("Table")->Add<UIColorLookupTable>();
  Widget* widget = Make("Widget", {0, 0}, {10, 10});
};

TEST_F(UIColorLookupTableTest, WidgetsTakeTheColorOfTheirName) {
  widget->SetAlpha(0.25f);
  widget->SetColorLookupName("pale");
  // 51/255 is 0.2 and 102/255 is 0.4. The missing blue channel becomes 1, and the alpha stays at
  // 0.25.
  EXPECT_EQ(widget->GetColor(), (Color{0.2f, 0.4f, 1, 0.25f}));
  EXPECT_TRUE(table->CheckMatches(*widget, "pale"));
  widget->SetColorLookupName("nothing of that name");
  widget->SetColorLookupName("");
  // Neither an unknown nor an empty name changes the color.
  EXPECT_TRUE(table->CheckMatches(*widget, "pale"));
  widget->SetColorLookupName("solid");
  // This entry changes alpha, so the 0.25 set above is replaced by 1.
  EXPECT_EQ(widget->GetColor(), (Color{0, 1, 1, 1}));
  EXPECT_FALSE(table->CheckMatches(*widget, "pale"));

  widget->SetColor({});
  game.RunFrames(1);
  EXPECT_TRUE(table->CheckMatches(*widget, "solid")) << "a widget must take its named color again when it starts";
}

TEST_F(UIColorLookupTableTest, KeepsItsColorsWhenTheFileIsMissing) {
  // The configuration is static, so the path must be restored for later tests.
  const std::string path = table->Config.ColorLookupConfigPath;
  EXPECT_NE(table->GetColorData("ui_01_text_light"), nullptr);
  table->Config.ColorLookupConfigPath = "UI/nothing";
  table->RefreshData();
  EXPECT_NE(table->GetColorData("pale"), nullptr);
  table->Config.ColorLookupConfigPath = path;
  table->RefreshData();
  // "pale" was only added in code, so a successful reload removes it.
  EXPECT_EQ(table->GetColorData("pale"), nullptr);
  EXPECT_EQ(engine::SceneObject::Create("Second")->Add<UIColorLookupTable>()->GetColorEntryNames().size(), 0u);
  EXPECT_EQ(UIColorLookupTable::Instance(), table);
}

}  // namespace
}  // namespace Hux::UI
