/*
 * Runs the UI helpers on small object trees built in each test. A fake dependency that becomes
 * ready on command drives the waiting tests, while real labels, toggles and widgets serve the
 * tests for bounds, centering and toggling. The validators need no scene and are fed one character
 * at a time, as if typed.
 */
#include "client/ui/widgets/UIUtils.h"

#include "client/ui/widgets/layout/MatchWidgetSize.h"
#include "client/ui/widgets/UIToggledFindObjects.h"
#include "toolkit/controls/Toggle.h"
#include "toolkit/core/WidgetTest.h"
#include "toolkit/text/Label.h"

namespace Hux {
namespace {

using engine::SceneObject;
using toolkit::Label;

// Stands in for a part that loads. Load may be called repeatedly and notifies each time; disabling
// or destroying the component reports it as deactivated.
struct Picture : engine::Component, UIDependency {
  bool isReady = false;
  bool IsReady() const override { return isReady; }
  void Load() {
    isReady = true;
    NotifyReady();
  }

 protected:
  void OnDisable() override { NotifyDeactivated(); }
};

struct UIUtilsTest : toolkit::WidgetTest {
  Picture* AddPicture(SceneObject* parent) { return SceneObject::Create("Picture", parent)->Add<Picture>(); }
  void Wait() {
    UIUtils::WaitForUIDependencies([this] { ++calls; }, UIUtils::GetUIDependencies(screen));
  }
  Picture* screen = AddPicture(&panel->Owner());  // is itself a dependency
  int calls = 0;
};

TEST_F(UIUtilsTest, ScreenWaitsUntilDependenciesAreReadyOrDisabled) {
  Wait();
  // The screen itself is a dependency that is not ready, so this also shows that it does not wait
  // for itself.
  EXPECT_EQ(calls, 1) << "a screen with nothing to wait for must be ready immediately";

  Picture* first = AddPicture(&screen->Owner());
  Picture* second = AddPicture(&first->Owner());
  Picture* third = AddPicture(&first->Owner());
  // The disabled part and the one on an inactive object never become ready, so the wait can finish
  // only if both are left out.
  AddPicture(&first->Owner())->SetEnabled(false);
  AddPicture(&screen->Owner())->Owner().SetActive(false);
  Wait();
  first->Load();
  second->SetEnabled(false);
  // A repeated notification must not count for another part: the third one is still pending, so
  // the callback has to hold off.
  first->Load();
  EXPECT_EQ(calls, 1);
  engine::DestroyNow(&third->Owner());
  EXPECT_EQ(calls, 2);
  EXPECT_FALSE(first->onReadyCallback) << "a finished wait must remove its callbacks";
  EXPECT_FALSE(second->onReadyCallback);
}

TEST_F(UIUtilsTest, FindsPartsByName) {
  auto* button = SceneObject::Create("Button", &panel->Owner());
  for (const char* name : {"slot b", "Slot a", "Slot C", "other"}) AddPicture(button)->Owner().SetName(name);
  std::string names;
  for (const Picture* found : UIUtils::GetComponentsFromContainer<Picture>(button, "lot ")) {
    names += found->ObjectName().back();
  }
  // The order ignores case. Sorting by character codes would put "Slot C" before "slot b" and give
  // "aCb".
  EXPECT_EQ(names, "abC");

  engine::Ref<Picture> picture;
  EXPECT_EQ(UIUtils::GetOrAssign(picture, &panel->Owner(), "Button/nothing"), nullptr);
  EXPECT_EQ(UIUtils::GetOrAssign(picture, &panel->Owner(), "Button/other")->ObjectName(), "other");
  // The reference is already set, so the search is skipped. A new search from the panel could
  // return another Picture, such as the one of the screen.
  EXPECT_EQ(UIUtils::GetOrAssign(picture, &panel->Owner(), "")->ObjectName(), "other");
  EXPECT_EQ(UIUtils::GetFullName(&picture->Owner()), "Root/Panel/Button/other");
  EXPECT_EQ(UIUtils::GetFullName(nullptr), "<null>");
}

TEST_F(UIUtilsTest, BoundsOfLabelsAreThoseOfTheirPrintedText) {
  auto* label = Make<Label>("Label", {100, 0}, {300, 80});
  label->SetPivot(toolkit::Pivot::TopLeft);
  UIUtils::SetLabelContents(&panel->Owner(), "Label", "Ships");
  EXPECT_EQ(UIUtils::GetLabelContents(&panel->Owner(), "Label"), "Ships");
  const engine::Bounds bounds = UIUtils::GetWidgetWorldBounds(label);
  EXPECT_EQ(bounds.Min().x, 100);
  EXPECT_EQ(bounds.Max().y, 0);
  // The label is 300 wide, so a width below 200 shows that the text was measured and not the
  // widget.
  EXPECT_LT(bounds.size.x, 200);
  label->SetAlignment(Label::Alignment::Center);
  // The middle of a label that starts at 100 and is 300 wide is 100 + 150 = 250.
  EXPECT_NEAR(UIUtils::GetWidgetWorldBounds(label).center.x, 250, 0.5f);

  SceneObject* behind = SceneObject::Create("Behind", &panel->Owner());
  // Inactive until the widget to match is set, so that the component is complete when it is first
  // enabled.
  behind->SetActive(false);
  auto* background = behind->Add<toolkit::Widget>();
  behind->Add<MatchWidgetSize>()->widgetToMatch = label;
  behind->SetActive(true);
  game.RunFrames(1);
  EXPECT_NEAR(background->Width(), bounds.size.x, 0.5f);
  label->SetText("Ships at sea");
  // No frame has run since the text changed, so the background must already report the new width.
  EXPECT_GT(background->Width(), bounds.size.x + 10) << "the background must grow with the text";
  EXPECT_EQ(label->Width(), 300);
}

TEST_F(UIUtilsTest, CentersAnIconWithItsLabel) {
  Make("Icon", {7, 1}, {20, 20});
  Make("Text", {37, 2}, {50, 20});
  UIUtils::CenterSpriteAndLabel(&panel->Owner(), "Icon", "Text");
  // The offset of 30 plus the label's width of 50 makes 80, half of which lies left of the center.
  // Heights stay as they were.
  EXPECT_EQ(panel->Owner().Find("Icon")->LocalPosition(), engine::Vector3(-40, 1, 0));
  EXPECT_EQ(panel->Owner().Find("Text")->LocalPosition(), engine::Vector3(-10, 2, 0));
}

TEST_F(UIUtilsTest, TogglesAnObjectOfTheCurrentOrALaterScene) {
  engine::Ref<SceneObject> map = SceneObject::Create("Map");
  SceneObject* button = SceneObject::Create("Toggle", &panel->Owner());
  auto* toggle = button->Add<toolkit::Toggle>();
  toggle->SetValue(true);
  auto* switcher = button->Add<UIToggledFindObjects>();
  switcher->FindGOString = "Map";
  // Lets the switcher start, which is when it finds the map and subscribes to the toggle.
  game.RunFrames(1);
  toggle->SetValue(false);
  EXPECT_FALSE(map->IsActive());

  engine::World& world = engine::World::Instance();
  engine::DestroyNow(map);
  // The new map starts active and the toggle is not touched again, so only the scene event raised
  // by hand can switch it off.
  map = SceneObject::Create("Map");
  world.onSceneLoaded(*world.ActiveScene(), engine::World::Mode::Additive);
  EXPECT_FALSE(map->IsActive());
  engine::DestroyNow(switcher);
  EXPECT_FALSE(world.onSceneLoaded) << "a destroyed switcher must stop listening for scenes";
}

TEST(UIUtils, ValidatorsRejectInvalidCharactersAndLongTexts) {
  // Passes the text accepted so far to the validator, because the length limits and the rule on
  // double spaces depend on it.
  const auto accepted = [](auto validator, std::u32string_view typed) {
    std::string text;
    for (const char32_t character : typed) {
      if (const char32_t acceptedCharacter = validator(text, character)) {
        engine::AppendCharacter(text, acceptedCharacter);
      }
    }
    return text;
  };
  // One of the two leading spaces, the second inner space, 'ó' and '-' are dropped, and the digits
  // stop when the text has 22 characters.
  EXPECT_EQ(accepted(UIUtils::TextValidatorForTeamName, U"  Red  Fóx-7 0123456789012345"), " Red Fx7 0123456789012");
  EXPECT_EQ(accepted(UIUtils::TextValidatorForEmail, U"jö(e)@x.org\t"), "j(e)@x.org");
  EXPECT_EQ(accepted(UIUtils::TextValidatorForEmail, std::u32string(50, U'a')).size(), 45u);
  // Six of the first characters pass, which leaves room for 19 more up to the limit of 25. The
  // sizes are compared in bytes, hence the multiplication.
  EXPECT_EQ(accepted(UIUtils::TextValidatorForPassword, U"ö1!-_ $+<^`|~\x01" + std::u32string(50, U'界')).size(),
            std::string("ö1!-_ ").size() + 19 * std::string("界").size());
}

}  // namespace
}  // namespace Hux
