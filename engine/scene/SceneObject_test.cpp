/*
 * Checks scene objects inside a real World: placement along the tree, order and change of parents,
 * lookup by name or component type, deep copies, messages and use after destruction. Each test
 * gets a new SceneObjectTest and with it a new World, into whose active scene SceneObject::Create
 * puts objects without being handed it. Chest, a registered component that is also a Shape, serves
 * the tests of copying, searching and messages.
 */
#include "engine/scene/SceneObject.h"

#include <gmock/gmock.h>

#include "engine/core/LogForTest.h"
#include "engine/scene/Layers.h"
#include "engine/scene/World.h"

namespace engine {

void PrintTo(const Vector3& v, std::ostream* out) { *out << v.x << ", " << v.y << ", " << v.z; }

namespace {

using testing::ElementsAre;

MATCHER_P3(IsNear, x, y, z, "") { return Near(arg, Vector3(x, y, z)); }

struct SceneObjectTest : testing::Test {
  World world;
};

TEST_F(SceneObjectTest, TransformDependsOnItsParents) {
  SceneObject* parent = SceneObject::Create("Parent");
  SceneObject* child = SceneObject::Create("Child", parent);
  child->SetLocalPosition({0, 0, 1});
  // Asking for the version brings the matrix up to date first, so a second call without a movement
  // in between returns the same number. The three changes to the parent below may count as one, so
  // the test asks only for growth.
  const auto before = child->PlacementVersion();
  EXPECT_EQ(child->PlacementVersion(), before);
  parent->SetLocalPosition({10, 0, 0});
  parent->SetLocalRotation(AngleAxis(90, {0, 1, 0}));
  parent->SetLocalScale({2, 2, 2});
  EXPECT_GT(child->PlacementVersion(), before);
  // The child's local (0, 0, 1) is scaled to (0, 0, 2), turned to (2, 0, 0) and moved by 10, which
  // gives 12. The point (0, 0, 1) in the child's own space lies another 2 further, at 14.
  EXPECT_THAT(child->Position(), IsNear(12, 0, 0));
  EXPECT_THAT(child->Forward(), IsNear(1, 0, 0));
  EXPECT_THAT(child->LossyScale(), IsNear(2, 2, 2));
  EXPECT_THAT(child->ToWorld({0, 0, 1}), IsNear(14, 0, 0));
  EXPECT_THAT(child->ToLocal({14, 0, 0}), IsNear(0, 0, 1));
  EXPECT_THAT(Vector3(child->WorldToLocal() * Vector4(14, 0, 0, 1)), IsNear(0, 0, 1));
  // Relative to the parent this is (0, 0, -2). Undoing the turn gives (2, 0, 0), and undoing the
  // scale gives (1, 0, 0).
  child->SetPosition({10, 0, -2});
  EXPECT_THAT(child->LocalPosition(), IsNear(1, 0, 0));
  child->SetRotation(kNoRotation);
  EXPECT_THAT(child->Forward(), IsNear(0, 0, 1));
}

TEST_F(SceneObjectTest, ConvertsToTheSpaceOfAnotherObject) {
  SceneObject* top = SceneObject::Create("Top");
  SceneObject* a = SceneObject::Create("A", top);
  SceneObject* below = SceneObject::Create("Below", a);
  SceneObject* b = SceneObject::Create("B", top);
  a->SetLocalPosition({10, 0, 0});
  a->SetLocalScale({2, 2, 2});
  below->SetLocalPosition({1, 0, 0});
  b->SetLocalRotation(AngleAxis(90, {0, 0, 1}));
  // With scale 0 at the top, the world matrices of all objects below it cannot be inverted.
  // Between objects that share an ancestor, MatrixTo must therefore get its result without passing
  // through world space.
  top->SetLocalScale({0, 0, 0});
  const auto transformed = [](const SceneObject& from, const SceneObject& to) {
    return Vector3(from.MatrixTo(&to) * Vector4(1, 0, 0, 1));
  };
  EXPECT_THAT(transformed(*below, *a), IsNear(2, 0, 0));
  EXPECT_THAT(transformed(*a, *below), IsNear(0, 0, 0));
  // In the space of Top the point is at (1 + 1) * 2 + 10 = 14 on the x axis, and undoing the
  // quarter turn of b about z takes it to -14 on the y axis.
  EXPECT_THAT(transformed(*below, *b), IsNear(0, -14, 0));
  EXPECT_THAT(transformed(*b, *b), IsNear(1, 0, 0));
  EXPECT_THAT(transformed(*SceneObject::Create("Elsewhere"), *b), IsNear(0, 0, 0));
}

TEST_F(SceneObjectTest, KeepsWorldOrLocalTransformWhenItsParentChanges) {
  SceneObject* parent = SceneObject::Create("Parent");
  parent->SetLocalPosition({1, 2, 3});
  parent->SetLocalRotation(AngleAxis(90, {0, 1, 0}));
  parent->SetLocalScale({2, 2, 2});
  SceneObject* object = SceneObject::Create("Object");
  object->SetLocalPosition({5, 5, 5});
  // Keep::World is the default, so the local values are recomputed: below a parent of scale 2, a
  // local scale of 0.5 keeps the object at world scale 1.
  object->SetParent(parent);
  EXPECT_THAT(object->Position(), IsNear(5, 5, 5));
  EXPECT_THAT(object->Forward(), IsNear(0, 0, 1));
  EXPECT_THAT(object->LocalScale(), IsNear(0.5f, 0.5f, 0.5f));
  object->SetParent(nullptr);
  EXPECT_THAT(object->LocalPosition(), IsNear(5, 5, 5));
  EXPECT_THAT(object->LocalScale(), IsNear(1, 1, 1));
  object->SetParent(parent, SceneObject::Keep::Local);
  EXPECT_THAT(object->LocalPosition(), IsNear(5, 5, 5));
  parent->SetLocalScale({0, 0, 0});
  // At scale 0 the object has collapsed onto its parent's position (1, 2, 3), which it takes along
  // to the top level.
  object->SetParent(nullptr);
  object->SetParent(parent);  // a scale of 0 cannot be undone, but must not lead to infinite numbers
  EXPECT_THAT(object->Position(), IsNear(1, 2, 3));
}

TEST_F(SceneObjectTest, KeepsItsChildrenInOrderAndRejectsCycles) {
  SceneObject* root = SceneObject::Create("Root");
  const auto names = [&] {
    std::string all;
    for (const auto& child : root->Children()) all += child->Name();
    return all;
  };
  for (const char* name : {"a", "b", "c", "d"}) SceneObject::Create(name, root);
  root->Find("d")->SetSiblingIndex(1);
  EXPECT_EQ(names(), "adbc");
  root->Find("a")->SetSiblingIndex(99);
  EXPECT_EQ(names(), "dbca");
  root->Find("b")->SetParent(root->Find("c"));
  EXPECT_EQ(names(), "dca");
  EXPECT_EQ(root->Find("a")->SiblingIndex(), 2);
  EXPECT_EQ(root->Find("c/b")->Name(), "b");
  EXPECT_EQ(root->Find("b"), nullptr);  // direct children only
  const LogForTest log;
  root->Find("c")->SetParent(root->Find("c/b"));  // would create a cycle
  EXPECT_EQ(names(), "dca");
}

TEST_F(SceneObjectTest, IsFoundByNameWhileItIsActive) {
  SceneObject* first = SceneObject::Create("Camera", SceneObject::Create("A"));
  SceneObject* second = SceneObject::Create("Camera", SceneObject::Create("B"));
  SceneObject* third = SceneObject::Create("Camera");
  // All three match, and the one created first is returned. A parent in the path narrows the
  // search, and with a leading slash the two cameras below other objects are passed over.
  EXPECT_EQ(world.Find("Camera"), first);
  EXPECT_EQ(world.Find("B/Camera"), second);
  EXPECT_EQ(world.Find("/Camera"), third);
  EXPECT_EQ(world.Find("C/Camera"), nullptr);
  first->Parent()->SetActive(false);
  EXPECT_EQ(world.Find("Camera"), second);
  second->SetName("Other");
  EXPECT_EQ(world.Find("Camera"), third);
  EXPECT_EQ(world.Find("Other"), second);
  DestroyNow(third);
  // The first camera is inactive through its parent and the second has another name, so no match
  // is left.
  EXPECT_EQ(world.Find("Camera"), nullptr);
}

TEST_F(SceneObjectTest, RejectsChildrenOnceItIsDestroyed) {
  SceneObject* object = SceneObject::Create("Object");
  SceneObject* other = SceneObject::Create("Other");
  // The calls below still go through this pointer, so the test relies on the object's memory
  // outliving DestroyNow. SetParent throws whether the destroyed object is the new parent or the
  // one to be moved, and leaves the other object where it was.
  DestroyNow(object);
  EXPECT_THROW(other->SetParent(object), MissingObject);
  EXPECT_THROW(SceneObject::Create("Child", object), MissingObject);
  EXPECT_THROW(object->SetParent(other), MissingObject);
  object->SetActive(false);
  EXPECT_EQ(other->Parent(), nullptr);
}

struct Shape {  // an interface
  virtual ~Shape() = default;
  int sides = 0;
};

// The members cover the cases of copying: a plain value, references to an object and to a
// component, a list of references, an ignored field, and a property that is read and written
// through its accessors.
struct Chest : Component, Shape {
  std::string color;
  Ref<SceneObject> lid;
  Ref<Chest> next;
  std::vector<Ref<Component>> all;
  int secret = 0;
  int weight = 0;
  int Weight() const { return weight; }
  void SetWeight(int kilograms) { weight = kilograms; }
  void Paint(std::string to) { color = to; }
  void Empty() { color = ""; }
  static void describe(auto& type) {
    Fields<&Chest::color, &Chest::lid, &Chest::next, &Chest::all>(type);
    type.field("secret", &Chest::secret).ignore();
    type.prop("weight", &Chest::Weight, &Chest::SetWeight);
    type.method("Paint", &Chest::Paint);
    type.method("Empty", &Chest::Empty);
  }
};
REGISTER_CLASS(Chest, Component);

TEST_F(SceneObjectTest, CopiesTheWholeTree) {
  SceneObject* tree = SceneObject::CreateTemplate("Tree");
  SceneObject* child = SceneObject::Create("Child", tree);
  SceneObject* outside = SceneObject::Create("Outside");
  tree->SetLocalPosition({1, 2, 3});
  child->SetLayer(layers::kEffects);
  child->SetActive(false);
  Chest* a = tree->Add<Chest>();
  Chest* b = child->Add<Chest>();
  a->color = "red";
  a->weight = 7;
  a->secret = 5;
  a->SetEnabled(false);
  // Some of these references stay inside the tree, others lead to Outside or its chest. Only the
  // first kind may point elsewhere in the copy.
  a->lid = child;
  a->next = b;
  a->all = {a, b, outside->Add<Chest>()};
  b->lid = outside;
  EXPECT_EQ(world.Find("Tree"), nullptr);  // a template is in no scene

  SceneObject* copy = tree->Instantiate(outside);
  EXPECT_EQ(copy->Name(), "Tree(Clone)");
  EXPECT_EQ(copy->Parent(), outside);
  EXPECT_THAT(copy->LocalPosition(), IsNear(1, 2, 3));
  Chest* copyOfA = copy->Get<Chest>();
  SceneObject* copyOfChild = copy->Find("Child");
  Chest* copyOfB = copyOfChild->Get<Chest>();
  EXPECT_EQ(copyOfA->color, "red");
  EXPECT_EQ(copyOfA->weight, 7);
  // The field is marked as ignored, so the copy has the initial 0 and not 5.
  EXPECT_EQ(copyOfA->secret, 0);
  EXPECT_FALSE(copyOfA->IsEnabled());
  EXPECT_EQ(copyOfA->lid, copyOfChild);
  EXPECT_EQ(copyOfA->next, copyOfB);
  EXPECT_THAT(copyOfA->all, ElementsAre(copyOfA, copyOfB, outside->Get<Chest>()));
  EXPECT_EQ(copyOfB->lid, outside);
  EXPECT_EQ(copyOfChild->Layer(), layers::kEffects);
  EXPECT_FALSE(copyOfChild->IsActive());

  outside->SetLocalPosition({100, 0, 0});
  // The position passed to Instantiate is in world space: although Outside is at 100, the copy
  // ends up at 5 and not at 105.
  EXPECT_THAT(copy->Instantiate({5, 0, 0}, kNoRotation, outside)->Position(), IsNear(5, 0, 0));
}

TEST_F(SceneObjectTest, FindsItsComponentsByClassBaseOrInterface) {
  SceneObject* root = SceneObject::Create("Root");
  SceneObject* hidden = SceneObject::Create("Hidden", root);
  SceneObject* shown = SceneObject::Create("Shown", root);
  hidden->SetActive(false);
  Chest* hiddenChest = hidden->Add<Chest>();
  Chest* shownChest = shown->Add<Chest>();
  EXPECT_EQ(root->Get<Shape>(), nullptr);
  // The hidden child comes first among the children, so whether inactive objects are visited
  // decides which chest is found.
  EXPECT_EQ(root->GetInChildren<Shape>(), shownChest);
  EXPECT_EQ(root->GetInChildren<Shape>(Inactive::Included), hiddenChest);
  // The null entry shows that the list is cleared before it is filled.
  std::vector<Component*> found = {nullptr};
  root->GetAllInChildren(found, Inactive::Included);
  EXPECT_THAT(found, ElementsAre(hiddenChest, shownChest));
  EXPECT_EQ(SceneObject::Create("Deep", shown)->GetInParents<Chest>(), shownChest);
  EXPECT_EQ(world.FindComponents<Shape>().size(), 1u);
  EXPECT_NE(root->Add(*Class::Find("engine.Chest")), nullptr);
}

TEST_F(SceneObjectTest, SendsMessagesToComponentsWithThatMethod) {
  SceneObject* root = SceneObject::Create("Root");
  Chest* chest = root->Add<Chest>();
  Chest* below = SceneObject::Create("Child", root)->Add<Chest>();
  chest->SetEnabled(false);  // disabled components receive messages, too
  EXPECT_TRUE(root->Send("Paint", "red"));
  EXPECT_FALSE(root->Send("Fold"));
  EXPECT_EQ(chest->color, "red");
  root->Broadcast("Paint", "blue");
  EXPECT_EQ(below->color, "blue");
  const LogForTest log;
  root->Broadcast("Paint", 5);  // wrong type: is logged, and the colors stay
  EXPECT_EQ(below->color, "blue");
  // A posted message waits until the frame runs, so the color is unchanged at first. Empty has no
  // parameter and is called all the same, without the argument. Only Child is addressed, so the
  // root's chest stays blue.
  world.PostMessage("Child", "Empty", "an argument that nobody takes");
  EXPECT_EQ(below->color, "blue");
  world.RunFrame();
  EXPECT_EQ(below->color, "");
  EXPECT_EQ(chest->color, "blue");
}

}  // namespace
}  // namespace engine
