/*
 * Checks how template files become object trees, from the JSON text to components, references,
 * custom keys and error messages. The tests write small files into a temporary content folder,
 * load them through the resource system and compare the objects or the logged text. The classes
 * and custom keys below are registered for the whole program, and the keys append to one shared
 * string that shows the order in which they ran.
 */
#include <gmock/gmock.h>

#include "engine/assets/ContentTest.h"
#include "engine/assets/TemplateKey.h"
#include "engine/assets/TextAsset.h"
#include "engine/scene/Layers.h"

namespace engine {
namespace {

// `text` is the main field, so "Banner": "red" in a file is short for "Banner": {"text": "red"}
// and leaves `size` alone.
struct Banner : Component {
  std::string text;
  int size = 10;
  static void describe(auto& type) {
    type.field("text", &Banner::text).main();
    Fields<&Banner::size>(type);
  }
};

// An asset and not a component, so a template that uses it as a key gets an unknown component
// error.
struct Style : Asset {
  int size = 0;
  Ref<TextAsset> words;
  static void describe(auto& type) { Fields<&Style::size, &Style::words>(type); }
};

// Covers the ways in which a reference gets its value. `m_titleLabel` and `rows` are left out of
// the files and are expected to be found by name, `closeButton` has a default path, and the others
// are set by a path in the tree or by an asset address.
struct Popup : Component {
  Ref<Banner> m_titleLabel;
  Ref<SceneObject> closeButton, frame, item;
  std::vector<Ref<Banner>> rows;
  Ref<Style> style;
  static void describe(auto& type) {
    Fields<&Popup::m_titleLabel>(type);
    type.field("closeButton", &Popup::closeButton).ref("Frame/Close");
    Fields<&Popup::frame, &Popup::item, &Popup::rows, &Popup::style>(type);
  }
};
// Abstract, so no object of it can be created; the error test expects its key to be reported as an
// unknown component.
struct Sketch : Component {
  virtual void Draw() = 0;
};
REGISTER_CLASS(Sketch, Component);
REGISTER_CLASS(Banner, Component);
REGISTER_CLASS(Style, Asset);
REGISTER_CLASS(Popup, Component);

std::string applied;
// Declared before `early` and with the higher number, so that the order test cannot pass by order
// of declaration.
const TemplateKey late("late", 20, [](SceneObject& object, const Json&) {
  applied += object.Name() + " ";
  return true;
});
// Has two ways to fail: an exception adds its own text to the message, as in "early: a number is
// needed", while returning false gives "early cannot be 0".
const TemplateKey early("early", 10, [](SceneObject& object, const Json& value) {
  if (!value.IsNumber()) throw std::runtime_error("a number is needed");
  applied += object.Name() + " ";
  return value.Integer() > 0;
});

using TemplateTest = ContentTest;

// Loads one template that refers to another template, a style and a text file. Several addresses
// differ from the file names in letter case, and both spellings of the popup must give the same
// object.
TEST_F(TemplateTest, LoadsTreeWithComponentsAndReferences) {
  Write("text/Words.txt", "\xEF\xBB\xBFHello");
  Write("data/Styles/Plain.json", R"({"Style": {"size": 5, "words": "words"}})");
  Write("templates/Kit/Item.json", R"({"Banner": "item"})");
  Write("templates/UI/Popup.json", R"({
    "Popup": {"frame": "Frame/Rows", "item": "Kit/Item", "style": "Styles/plain"}, "layer": "UI", "tag": "Window",
    "kids": {
      "Frame": {"pos": [1, 2], "rot": 90, "scale": 2, "off": true, "kids": {
        "Close": {"layer": "World"},
        "TitleLabel": {"Banner": {"text": "Title", "size": 20}},
        "Rows": {"Popup": {"frame": "."}, "kids": {"B": {"Banner": "b"}, "C": {}, "A": {"Banner": "a"}, "D": {"Banner": "d"}}}}}}})");
  SceneObject* popup = resources::LoadTemplate("ui/POPUP");
  ASSERT_TRUE(popup);
  EXPECT_EQ(popup, resources::LoadTemplate("UI/Popup"));
  EXPECT_EQ(resources::Load<Popup>("UI/Popup"), popup->Get<Popup>());
  EXPECT_EQ(popup->Name(), "Popup");
  EXPECT_EQ(popup->tag, "Window");

  const SceneObject* frame = popup->Find("Frame");
  EXPECT_FALSE(frame->IsActive());
  // The point (1, 0, 0) is scaled to (2, 0, 0), turned by 90 degrees to (0, 2, 0) and moved by (1,
  // 2, 0), which gives (1, 4, 0).
  EXPECT_TRUE(Near(frame->ToWorld({1, 0, 0}), {1, 4, 0}));
  // The frame has no layer of its own and takes "UI" from its parent, while Close overrides it.
  EXPECT_EQ(frame->Layer(), layers::Find("UI"));
  EXPECT_EQ(frame->Find("Close")->Layer(), layers::Find("World"));

  // A copy refers to its own parts, and to shared assets.
  const SceneObject* copy = popup->Instantiate();
  const Popup* part = copy->Get<Popup>();
  EXPECT_EQ(part->m_titleLabel->text, "Title");
  EXPECT_EQ(part->m_titleLabel->size, 20);
  EXPECT_EQ(part->m_titleLabel->Owner().Parent(), copy->Find("Frame"));
  EXPECT_EQ(part->closeButton, copy->Find("Frame/Close"));
  EXPECT_EQ(part->frame, copy->Find("Frame/Rows"));
  // The path "." stands for the object that holds the component.
  EXPECT_EQ(part->frame->Get<Popup>()->frame, part->frame);
  EXPECT_EQ(part->item, resources::LoadTemplate("Kit/Item"));
  // Three of the four kids of Rows have a Banner. C is skipped and the rest keep the order of the
  // file, B, A, D, hence "bad".
  ASSERT_EQ(part->rows.size(), 3u);
  EXPECT_EQ(part->rows[0]->text + part->rows[1]->text + part->rows[2]->text, "bad");
  EXPECT_EQ(part->style->size, 5);
  EXPECT_EQ(part->style->words->Text(), "Hello");
  EXPECT_EQ(log.TakeText(), "");
}

// Follows a chain of two used templates. `use` is read before the other keys of its node, so its
// place in Buy, after `pos` and `kids`, makes no difference.
TEST_F(TemplateTest, UsesOtherTemplatesAndOverridesThem) {
  Write("templates/Kit/Button.json",
        R"({"Banner": {"text": "?", "size": 3}, "pos": [1, 1, 1], "kids": {"Text": {"Banner": "text"}, "Icon": {}}})");
  Write("templates/Kit/RedButton.json",
        R"({"use": "kit/button", "Banner": "red", "kids": {"Text": {"Banner": {"size": 7}}}})");
  Write("templates/Shop.json", R"({"kids": {"Buy": {"pos": [2, 2], "kids": {"New": {}}, "use": "Kit/RedButton"},
                                          "Buy/Text": {"Banner": "Buy"}}})");
  const SceneObject* buy = resources::LoadTemplate("Shop")->Find("Buy");
  // Both Banner keys are kept while merging but end up in one component: Button sets "?" and 3,
  // then RedButton replaces just the text.
  EXPECT_EQ(buy->Components().size(), 1u);
  EXPECT_EQ(buy->Get<Banner>()->text, "red");
  EXPECT_EQ(buy->Get<Banner>()->size, 3);
  // Keys that are not components are replaced whole, so z is 0 and not the 1 from Kit/Button.
  EXPECT_EQ(buy->LocalPosition(), Vector3(2, 2, 0));
  // The used kids Text and Icon come first, and New is added after them.
  ASSERT_EQ(buy->ChildCount(), 3u);
  // Three Banner keys meet here: "text" from Button, size 7 from RedButton and "Buy" from Shop.
  // "Buy/Text" works because Buy stands before it in the file.
  EXPECT_EQ(buy->Child(0)->Get<Banner>()->text, "Buy");
  EXPECT_EQ(buy->Child(0)->Get<Banner>()->size, 7);
  EXPECT_EQ(buy->Child(2)->Name(), "New");
}

TEST_F(TemplateTest, AppliesCustomKeysByOrderAndChildrenFirst) {
  Write("templates/Keys.json", R"({"late": 1, "early": 1, "kids": {"A": {"early": 1}, "B": {"late": 1}}})");
  // The string is shared with other tests, whose templates may have appended to it.
  applied.clear();
  EXPECT_TRUE(resources::LoadTemplate("Keys"));
  // The key's number counts first, across the whole tree: `early` runs on A and then on Keys, and
  // after that `late` runs on B and then on Keys. Going node by node would give "A B Keys Keys "
  // instead.
  EXPECT_EQ(applied, "A Keys B Keys ");
}

// Each case becomes the file Broken.json, which must fail to load with one log line that names the
// file and the position. Errors inside a used template also name that template, while a template
// that is merely referred to is reported with its own file name.
TEST_F(TemplateTest, ReportsEachErrorWithItsPositionInOneLine) {
  const struct {
    const char* text;
    const char* expectedError;
  } cases[] = {
      {R"({"pos": [1, 2)", "line 1, column 14"},
      {R"({"kids": {"A": {"kids": {"B": {"colour": 1}}}}})", "A/B: unknown key colour"},
      {R"({"kids": {"A": {"pos": "left"}}})", "A: pos cannot be \"left\""},
      {R"({"layer": "Cellar"})", "layer cannot be \"Cellar\""},
      {R"({"Bannner": "x"})", "unknown component Bannner"},
      {R"({"Style": {}})", "unknown component Style"},
      {R"({"Sketch": 1})", "unknown component Sketch"},
      {R"({"Banner": {"colour": 1}})", "Banner has no colour field"},
      {R"({"Banner": {"size": "big"}})", "Banner.size cannot be \"big\""},
      {R"({"Popup": {"frame": "Nowhere"}})", "Popup.frame cannot be \"Nowhere\""},
      {R"({"Popup": "x"})", "Popup has no main field"},
      {R"({"kids": {"A/B": {}}})", "A/B: kid A not found"},
      {R"({"kids": {"A": {"use": "Kit/None"}}})", "A: template \"Kit/None\" not found"},
      {R"({"kids": {"A": {"use": "Bad/Wide"}}})", "A/Body (from bad/wide): unknown component Wide"},
      {R"({"use": "Bad/Circle"})", "(from bad/circle): Broken uses itself"},
      {R"({"use": "Many/0"})", "the template has more than"},
      {R"({"Popup": {"item": "Bad/Wide"}})", "templates/Bad/Wide.json: Body: unknown component Wide"},
      {R"({"Popup": {"item": "Broken"}})", "it refers back to itself"},
      {R"({"kids": {"A": {"early": "x"}}})", "A: early: a number is needed"},
      {R"({"early": 0})", "early cannot be 0"},
      {"[]", "a node must be a table of keys"},
  };
  Write("templates/Bad/Wide.json", R"({"kids": {"Body": {"Wide": {}}}})");
  // Closes a circle, since Broken uses this file. It is caught on the way back because the chain
  // of addresses begins with the loaded file.
  Write("templates/Bad/Circle.json", R"({"use": "Broken"})");
  // Ten small files in which each node has four kids that use the next file. The last level alone
  // would have 4^9 = 262144 nodes, so the node limit must stop the reading.
  for (int i = 0; i < 9; ++i) {
    const std::string next = fmt::format(R"({{"use": "Many/{}"}})", i + 1);
    const std::string text = fmt::format(R"({{"kids": {{"A": {0}, "B": {0}, "C": {0}, "D": {0}}}}})", next);
    Write(fmt::format("templates/Many/{}.json", i), text);
  }
  Write("templates/Many/9.json", "{}");
  for (const auto& [text, expectedError] : cases) {
    Write("templates/Broken.json", text);
    // Broken.json has new content in each round, so the resources are reloaded before it is
    // requested again.
    resources::Reload();
    EXPECT_FALSE(resources::LoadTemplate("Broken")) << text;
    const std::string message = log.TakeText();
    EXPECT_THAT(message, testing::HasSubstr("/templates/Broken.json: "));
    EXPECT_THAT(message, testing::HasSubstr(expectedError));
    EXPECT_EQ(std::ranges::count(message, '\n'), 1) << message;
  }
  EXPECT_FALSE(resources::LoadTemplate("Nothing"));
  EXPECT_EQ(log.TakeText(), "no engine.SceneObject found at Nothing\n");
}

}  // namespace
}  // namespace engine
