#include "client/ui/window/UIObject.h"

#include <gtest/gtest.h>

#include "client/ui/window/AssignValue.h"
#include "engine/core/LogForTest.h"
#include "engine/scene/World.h"
#include "toolkit/core/Widget.h"

namespace Hux {
namespace {

using engine::Json;
using engine::SceneObject;

struct UIObjectTest : testing::Test {
  SceneObject* Make(const char* name, SceneObject* parent) { return SceneObject::Create(name, parent); }

  engine::World world;
  SceneObject* screen = SceneObject::Create("Screen");
  SceneObject* panel = Make("Panel", screen);
  SceneObject* button = Make("Button", panel);
  toolkit::Widget* widget = button->Add<toolkit::Widget>();
};

TEST_F(UIObjectTest, IsStoredAsAPathBelowItsScreen) {
  const Json stored = UIObject(widget).Serialize(*screen);
  EXPECT_EQ(stored["path"].Text(), "/Panel/Button");
  EXPECT_EQ(UIObject(screen, stored).component(), widget);
  EXPECT_EQ(UIObject(screen, UIObject(screen).Serialize(*screen)).obj(), screen);

  SceneObject* twin = Make("Panel2", screen);  // not below `panel`, although its path starts with the path of `panel`
  EXPECT_EQ(UIObject(twin).GetRelativePath(*panel), "");
}

TEST_F(UIObjectTest, ResolvesStoredReferences) {
  const struct {
    const char *path, *type, *componentType;
    const engine::Object* found;
  } cases[] = {
      {"//Panel/Button", "", "", button},         {"Button", "component", "Outer.Inner.Widget", widget},
      {"Panel//Button", "", "", nullptr},         {"Button", "Component", "Label", nullptr},
      {"Nobody", "Component", "Widget", nullptr},
  };
  for (const auto& [path, type, componentType, found] : cases) {
    const UIObject object(screen, Json::Table({{"path", path}, {"type", type}, {"componentType", componentType}}));
    EXPECT_EQ(object.obj(), found) << path;
  }
}

TEST_F(UIObjectTest, AssignValueSetsPropertiesWhenTheScreenStarts) {
  auto* assign = screen->Add<AssignValue>();
  assign->serializedObject = Json::Table({{"uiObject", UIObject(widget).Serialize(*screen)}});
  const char* values = R"([{ "name": "nonsense", "val": 1 }, { "name": "width", "val": 70 }, { "name": "height" }])";
  assign->serializedValues = engine::ReadJson(values).value;
  world.RunFrame();
  EXPECT_EQ(widget->Width(), 70);
  EXPECT_EQ(widget->Height(), 0);
  EXPECT_TRUE(assign->valueApplied);
}

TEST_F(UIObjectTest, AssignValueReportsMalformedValues) {
  const engine::LogForTest log;
  auto* assign = screen->Add<AssignValue>();
  assign->serializedObject = Json::Table({{"uiObject", UIObject(widget).Serialize(*screen)}});
  for (const char* values : {R"({ "name": "width", "val": 70 })", R"([5])"}) {
    assign->serializedValues = engine::ReadJson(values).value;
    assign->ApplyValue();
    EXPECT_FALSE(assign->valueApplied) << values;
  }
}

TEST_F(UIObjectTest, TrackedPropertiesCanBeStored) {
  UI::TrackedObject tracked{UIObject(widget)};
  tracked.AddTrackedProperty(*UI::TrackedProperty::Find(*widget, "width"));
  tracked.AddTrackedProperty(*UI::TrackedProperty::Find(*widget, "depth"));
  tracked.AddTrackedProperty(*UI::TrackedProperty::Find(*widget, "width"));
  Json stored = tracked.Serialize(*screen);
  stored.Set("propCount", 3);  // one more than are stored
  const UI::TrackedObject again(screen, stored);
  ASSERT_EQ(again.TrackedProperties().size(), 2u);
  EXPECT_EQ(again.TrackedProperties()[1].property->name, "depth");
}

}  // namespace
}  // namespace Hux
