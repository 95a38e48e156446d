#include "client/core/runtime/Util.h"

#include <gmock/gmock.h>

#include "engine/render/Renderer.h"
#include "engine/scene/World.h"

namespace Hux {
namespace {

using engine::SceneObject;
using testing::ElementsAre;

struct Badge : engine::Component {
  std::string said;
  void Say(std::string text) { said = text; }
  static void describe(auto& type) { type.method("Say", &Badge::Say); }
};
REGISTER_CLASS(Badge, engine::Component);

struct UtilTest : testing::Test {
  engine::World world;
  SceneObject* root = SceneObject::Create("Root");

  static SceneObject* Make(const char* name, SceneObject* parent) { return SceneObject::Create(name, parent); }
  static std::string Names(const Util::Objects& objects) {
    std::string names;
    for (const SceneObject* object : objects) names += object->Name() + " ";
    return names;
  }
};

TEST_F(UtilTest, FindsObjectsByName) {
  SceneObject* a = Make("A", root);
  SceneObject* deep = Make("X", a);
  SceneObject* b = Make("X", root);
  SceneObject* far = Make("Far", Make("Between", deep));
  deep->SetActive(false);

  EXPECT_EQ(Util::GetObjectExactMatch(root, "X"), b);
  EXPECT_EQ(Util::GetObjectExactMatch(root, "Root"), nullptr);
  EXPECT_EQ(Util::GetObjectExactMatch(root, "A/Far"), far);
  EXPECT_EQ(Util::GetObjectExactMatch(root, "X/Far"), nullptr);  // the nearest X has none
  EXPECT_EQ(Util::GetObjectExactMatch(root, "A/X/Far"), far);
  for (const char* path : {"", "/A", "A/", "A//Far", "Fa"}) EXPECT_EQ(Util::GetObjectExactMatch(root, path), nullptr);
  EXPECT_EQ(Util::GetObject(root, "oo"), root);
  EXPECT_EQ(Util::GetObject(root, "X"), deep);
  EXPECT_EQ(Util::GetObject(root, "X", true), b);
  EXPECT_EQ(Util::GetObject(root, ""), nullptr);
  EXPECT_EQ(Names(Util::GetObjects(root)), "Root A X Between Far X ");
  EXPECT_EQ(Names(Util::GetObjects(root, "e")), "Between ");
  EXPECT_EQ(Names(Util::GetObjectsExactMatch(root, "X")), "X X ");
  EXPECT_EQ(Util::Ascend("A", far), a);
  EXPECT_EQ(Util::Ascend("Far", far), nullptr);

  for (const char* name : {"row10", "row2", "rowX", "other"}) Make(name, b);
  EXPECT_EQ(Names(Util::GetSortedChildren(b, "row")), "rowX row2 row10 ");

  const engine::Ref<SceneObject> destroyed = a;
  engine::DestroyNow(destroyed);
  EXPECT_EQ(Util::GetObjectExactMatch(destroyed, "X"), nullptr);
  EXPECT_TRUE(Util::GetObjects(nullptr).empty());
}

TEST_F(UtilTest, FindsComponents) {
  SceneObject* a = Make("A", root);
  SceneObject* below = Make("Below", a);
  SceneObject* b = Make("B", root);
  Badge* deep = below->Add<Badge>();
  Badge* shallow = b->Add<Badge>();
  a->SetActive(false);
  const engine::Class& type = *engine::Class::Of<Badge>();

  EXPECT_EQ(Util::FindComponent<Badge>(root), deep);
  EXPECT_EQ(Util::FindComponent(root, type), deep);
  EXPECT_EQ(Util::FindComponentUnder<Badge>(root, "B"), shallow);
  EXPECT_EQ(Util::FindComponentUnder<Badge>(root, "C"), nullptr);
  SceneObject* leaf = Make("Leaf", Make("Twig", below));
  EXPECT_EQ(Util::FindComponentUpwards<Badge>(leaf), deep);
  EXPECT_EQ(Util::FindComponentUpwards(leaf, type), deep);
  EXPECT_THAT(Util::FindAllComponents<Badge>(root), ElementsAre(deep, shallow));
  EXPECT_THAT(Util::FindAllComponents(root, type), ElementsAre(deep, shallow));

  leaf->Add<Badge>();  // below another Badge
  std::vector<Badge*> nested;
  Util::Objects owners;
  Util::FindNestedComponents(root, nested, &owners);
  EXPECT_THAT(nested, ElementsAre(shallow, deep));  // level by level
  EXPECT_THAT(owners, ElementsAre(b, below));
  EXPECT_THAT(Util::FindNestedComponents<Badge>(below).size(), 1);  // the start object itself does not count
}

TEST_F(UtilTest, ChangesTrees) {
  SceneObject* source = SceneObject::CreateTemplate("Card");
  source->SetLocalPosition({1, 2, 3});
  SceneObject* inner = Make("Inner", Make("Middle", source));
  root->SetLayer(5);
  SceneObject* card = Util::AddChild(root, source);
  EXPECT_EQ(card->Parent(), root);
  EXPECT_EQ(card->LocalPosition(), engine::Vector3(0));
  EXPECT_EQ(card->Find("Middle/Inner")->Layer(), 5);
  SceneObject* loose = Util::AddChild(nullptr, source);
  EXPECT_EQ(loose->LocalPosition(), engine::Vector3(1, 2, 3));
  EXPECT_EQ(loose->Layer(), 0);
  EXPECT_EQ(Util::AddChild(root, nullptr), nullptr);

  root->SetLocalPosition({9, 9, 9});
  Util::Parent(root, "Middle", loose);
  EXPECT_EQ(loose->Parent(), card->Find("Middle"));
  EXPECT_EQ(loose->LocalPosition(), engine::Vector3(1, 2, 3));

  inner->SetLayer(0);
  source->Find("Middle")->SetLayer(7);
  Util::SetLayerRecursive(source, 3, 0);
  EXPECT_EQ(source->Layer(), 3);
  EXPECT_EQ(inner->Layer(), 0);  // an object on another layer also protects everything below it

  Util::SetActiveRecursive(card, "Middle", /*active=*/false);
  EXPECT_TRUE(card->IsActive());
  EXPECT_FALSE(card->Find("Middle/Inner")->IsActive());

  const engine::Ref<SceneObject> destroyed = card;
  Util::Destroy(destroyed);
  EXPECT_EQ(root->ChildCount(), 0u);
  EXPECT_TRUE(destroyed);
  world.RunFrame();
  EXPECT_FALSE(destroyed);
}

struct Sleeper : engine::Component {
  inline static bool isAwake = false;
  void OnCreate() override { isAwake = true; }
};

TEST_F(UtilTest, DestroyDoesNotActivateObjects) {
  root->SetActive(false);
  SceneObject* hidden = Make("Hidden", root);
  hidden->Add<Sleeper>();
  Util::Destroy(hidden);
  world.RunFrame();
  EXPECT_FALSE(Sleeper::isAwake);
  EXPECT_EQ(root->ChildCount(), 0u);
}

TEST_F(UtilTest, GathersMaterials) {
  const auto add = [](SceneObject* object, const char* name) {
    auto* material = engine::MakeAsset<engine::Material>();
    material->SetName(name);
    object->Add<engine::MeshRenderer>()->SetSharedMaterial(material);
  };
  add(root, "Stone");
  add(Make("Child", root), "Wood");
  EXPECT_EQ(Util::GatherMaterials(root).size(), 2u);
  const auto found = Util::GatherMaterials(root, "oo");
  ASSERT_EQ(found.size(), 1u);
  EXPECT_EQ(found[0], Util::FindComponentUnder<engine::Renderer>(root, "Child")->OwnMaterial());
}

TEST_F(UtilTest, BroadcastReachesEveryActiveObject) {
  Badge* received = Make("Shown", root)->Add<Badge>();
  SceneObject* hidden = Make("Hidden", root);
  hidden->SetActive(false);
  Badge* missed = hidden->Add<Badge>();
  Util::BroadcastMessage("Say", "hello");
  EXPECT_EQ(received->said, "hello");
  EXPECT_EQ(missed->said, "");
}

}  // namespace
}  // namespace Hux
