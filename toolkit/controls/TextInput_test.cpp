/*
 * Plays a person who taps, drags and types, then compares the field's value with what its label
 * shows. The field is 300 units wide and its label 200, so text that is aligned left starts at
 * -100. Typed keys reach a field just while it has the focus, so the tests tap one first.
 */
#include "toolkit/controls/TextInput.h"

#include "engine/physics/Collider.h"
#include "toolkit/core/WidgetTest.h"
#include "toolkit/text/Label.h"

namespace toolkit {
namespace {

using engine::Key;

struct TextInputTest : WidgetTest {
  TextInputTest() { field = Add({0, 0}); }

  TextInput* Add(Vector2 at) {
    Widget* widget = Make("Field", at, {300, 60});
    widget->Owner().Add<engine::BoxCollider>()->SetSize({300, 60, 1});
    auto* text = Make<Label>("label", {0, 0}, {200, 40}, &widget->Owner());
    text->SetAlignment(Label::Alignment::Left);
    text->SetText("Name");
    // Inactive until the label is set, because OnCreate gives up without one and would not take
    // "Name" as the default text.
    widget->Owner().SetActive(false);
    auto* input = widget->Owner().Add<TextInput>();
    input->label = text;
    widget->Owner().SetActive(true);
    game.RunFrames(1);
    return input;
  }
  const std::string& Shown() const { return field->label->Text(); }

  TextInput* field;
};

TEST_F(TextInputTest, TakesTextAfterATouchAndShowsItAsTyped) {
  std::string submitted;
  int changes = 0;
  field->onChange += [&] { ++changes; };
  field->onSubmit += [&] { submitted = field->Value(); };
  EXPECT_EQ(Shown(), "Name");
  // Nothing has the focus yet, so this must not appear anywhere.
  game.Type("lost");
  game.Tap(PixelAt({0, 0}));
  EXPECT_EQ(TextInput::Focused(), field);
  game.Type("[b]ID_X");
  EXPECT_EQ(Shown(), "[b]ID_X") << "typed markup and identifiers must show as plain text";
  // The characters arrive together, before the field reads the keyboard, and so count as one
  // change.
  EXPECT_EQ(changes, 1);
  game.Tap(Key::Return);
  EXPECT_EQ(submitted, "[b]ID_X");
  EXPECT_FALSE(field->HasFocus());
  game.Type("lost");
  EXPECT_EQ(field->Value(), "[b]ID_X");
  field->SetValue("");
  EXPECT_EQ(Shown(), "Name");
}

TEST_F(TextInputTest, OneFieldAtATimeHasTheKeyboard) {
  TextInput* other = Add({0, 200});
  game.Tap(PixelAt({0, 0}));
  game.Tap(PixelAt({0, 200}));
  game.Type("a");
  EXPECT_EQ(field->Value(), "");
  EXPECT_EQ(other->Value(), "a");
  // No field is here, so the touch just takes the focus away.
  game.Tap(PixelAt({500, 0}));
  EXPECT_EQ(TextInput::Focused(), nullptr);
  game.Tap(PixelAt({0, 0}));
  field->Owner().SetActive(false);
  EXPECT_EQ(TextInput::Focused(), nullptr);
}

TEST_F(TextInputTest, CaretFollowsTouchesAndTextScrollsWithIt) {
  field->SetValue("mmmm");
  // 5 units into the text, which is nearer to the start of the first letter than to its end. The
  // tap also replaces the selection made with the focus; otherwise "1" would replace the whole
  // text.
  game.Tap(PixelAt({-95, 0}));
  game.Type("1");
  EXPECT_EQ(field->Value(), "1mmmm");
  // Lets the time for a double tap pass before the next press.
  game.RunFrames(30);
  // Selects from before the first character to past the last, so the typed text replaces
  // everything.
  game.Drag(PixelAt({-99, 0}), PixelAt({90, 0}));
  game.Type("a wide text that is longer than the field");
  // The caret is at the end, so the end of the text is what remains visible.
  EXPECT_TRUE(field->Value().ends_with(Shown()));
  EXPECT_LT(Shown().size(), field->Value().size());
  EXPECT_LE(field->label->PrintedSize().x, 200);
  game.Tap(Key::Home);
  EXPECT_TRUE(Shown().starts_with("a wide"));
  game.Tap(Key::Escape);
  EXPECT_FALSE(field->HasFocus());
}

TEST_F(TextInputTest, ArabicIsAlignedRight) {
  game.Tap(PixelAt({0, 0}));
  game.Type("بيت");
  const float room = field->label->Sides().z;
  EXPECT_NEAR(field->label->PrintedSides().z, room, 1);
  const Widget* caret = field->Owner().Find("Caret")->Get<Widget>();
  // The text grows to the left, so the caret after its last letter is one text width left of the
  // label's right side.
  EXPECT_NEAR(caret->Owner().LocalPosition().x, room - field->label->PrintedSize().x, 1);
  field->SetValue("a");
  // A Latin text must bring back the left alignment.
  EXPECT_LT(field->label->PrintedSides().z, 0);
}

TEST_F(TextInputTest, AppliesLimitAndValidatorAndHidesPasswords) {
  field->characterLimit = 5;
  field->validator = [](const std::string&, char32_t character) { return character == '!' ? 0 : character; };
  field->SetPassword(true);
  game.Tap(PixelAt({0, 0}));
  game.Type("se!crets");
  // The validator's 0 drops the "!", and the limit then cuts "secrets" to five characters.
  EXPECT_EQ(field->Value(), "secre");
  EXPECT_EQ(Shown(), "•••••");
}

}  // namespace
}  // namespace toolkit
