/*
 * Checks placeholders against a small card template: overriding and saving values, nested saving,
 * replacing copies, layers and readiness. The fixture owns the template, and Place builds a
 * placeholder whose copy exists on return. Saved strings are checked by passing them to another
 * placeholder and reading the values from its copy.
 */
#include "client/ui/widgets/SharedComponentInstance.h"

#include "client/ui/widgets/layout/AlignUIElements.h"
#include "client/ui/widgets/SharedComponent.h"
#include "client/ui/window/Window.h"
#include "engine/scene/Layers.h"
#include "toolkit/core/WidgetTest.h"

namespace Hux {
namespace {

using engine::SceneObject;

struct PriceTag : engine::Component {
  int price = 1;
  std::string currency = "gold";
  engine::Color color;
  int seller = 7;
  static void describe(auto& type) {
    Fields<&PriceTag::price, &PriceTag::currency, &PriceTag::color>(type);
    type.field("seller", &PriceTag::seller).ignore();
  }
};
REGISTER_CLASS(PriceTag, engine::Component, "PriceTag");

struct SharedComponentInstanceTest : toolkit::WidgetTest {
  SharedComponentInstanceTest() {
    card = SceneObject::CreateTemplate("Card");
    auto* first = card->Add<PriceTag>();
    card->Add<PriceTag>();
    auto* second = card->Add<PriceTag>();
    // The middle tag is left out, so PriceTag.0 means the first tag and PriceTag.1 the third,
    // which is tags[2] in the tests.
    card->Add<SharedComponent>()->serializedComponents = {first, second};
  }
  ~SharedComponentInstanceTest() override { engine::DestroyNow(card); }

  SharedComponentInstance* Place(std::string properties = {}) {
    SceneObject* object = SceneObject::Create("Place", &panel->Owner());
    // Inactive until the fields are set, since creation loads the instance and needs the template
    // and the properties by then.
    object->SetActive(false);
    auto* place = object->Add<SharedComponentInstance>();
    place->objectTemplate = card;
    place->serializedProperties = std::move(properties);
    object->SetActive(true);
    return place;
  }
  static std::vector<PriceTag*> Tags(const SharedComponentInstance* place) {
    std::vector<PriceTag*> tags;
    place->Instance()->AppendAll(tags);
    return tags;
  }
  SceneObject* card;
};

TEST_F(SharedComponentInstanceTest, EachInstanceHasItsOwnValues) {
  // Covers a partial colour, an ignored field, an unknown field and a component that does not
  // exist.
  SharedComponentInstance* place =
      Place(R"({"PriceTag.1": {"price": 30, "color": {"r": 0, "a": 0}, "seller": 8, "old": 1},
                                             "Gone.0": {"price": 9}})");
  EXPECT_EQ(place->Instance()->Name(), "Card[Instance]");
  const std::vector<PriceTag*> tags = Tags(place);
  EXPECT_EQ(tags[0]->price, 1);
  EXPECT_EQ(tags[1]->price, 1) << "a component that screens may not change must keep its value";
  EXPECT_EQ(tags[2]->price, 30);
  EXPECT_EQ(tags[2]->currency, "gold");
  // The JSON gives r and a only; g and b come out as 1.
  EXPECT_EQ(tags[2]->color, (engine::Color{0, 1, 1, 0}));
  EXPECT_EQ(tags[2]->seller, 7);

  tags[0]->currency = "wood";
  place->Save();
  const std::vector<PriceTag*> copied = Tags(Place(place->serializedProperties));
  EXPECT_EQ(copied[0]->currency, "wood");
  EXPECT_EQ(copied[2]->color, tags[2]->color);
}

TEST_F(SharedComponentInstanceTest, SavesNestedInstancesFirst) {
  SharedComponentInstance* place = Place();
  SceneObject* row = SceneObject::Create("Row", place->Instance());
  // Created under the panel, then moved below a plain row, so saving has to pass through an object
  // without an instance to reach it.
  auto* within = Place();
  within->Owner().SetParent(row);
  Tags(within)[0]->price = 5;
  Tags(place)[0]->price = 6;
  place->AutoSave();
  EXPECT_EQ(Tags(Place(within->serializedProperties))[0]->price, 5);
  EXPECT_EQ(Tags(Place(place->serializedProperties))[0]->price, 6);

  // The 7 is not saved, so the string still gives the 5 from before.
  within->autoSaveProperties = false;
  Tags(within)[0]->price = 7;
  place->AutoSave();
  EXPECT_EQ(Tags(Place(within->serializedProperties))[0]->price, 5);
}

TEST_F(SharedComponentInstanceTest, HasOneCopyAfterReloadingAndCopying) {
  SharedComponentInstance* place = Place();
  const engine::Ref<SceneObject> first = place->Instance();
  place->Load();
  EXPECT_FALSE(first && first->Parent());
  // The copied object brings along the old instance as a child; loading has to replace it rather
  // than add a second one.
  SceneObject* copy = place->Owner().Instantiate(&panel->Owner());
  EXPECT_EQ(place->Owner().ChildCount(), 1u);
  EXPECT_EQ(copy->ChildCount(), 1u);
}

TEST_F(SharedComponentInstanceTest, LiesOnTheLayerOfItsWindow) {
  const int gui = engine::layers::Find("GUI3D");
  panel->Owner().Add<Window>();
  panel->Owner().SetLayer(gui);
  // Added to the template before placing, so the check covers a child and not just the root of the
  // instance.
  SceneObject::Create("Row", card);
  EXPECT_EQ(Place()->Instance()->Find("Row")->Layer(), gui);
}

TEST_F(SharedComponentInstanceTest, IsReadyOnceItsContentsAreReady) {
  SceneObject::Create("Row", card)->Add<AlignUIElements>();
  SharedComponentInstance* place = Place();
  std::string calls;
  // Listeners can still be added after loading, because the contents are not ready yet.
  place->instanceReady += [&] { calls += "instance "; };
  place->onReadyCallback += [&] { calls += "all"; };
  EXPECT_FALSE(place->IsReady());
  game.RunFrames(3);
  EXPECT_TRUE(place->IsReady());
  EXPECT_EQ(calls, "instance all");
}

}  // namespace
}  // namespace Hux
