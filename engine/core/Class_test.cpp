/*
 * Checks that registered classes can be found, created, filled and called by name. The test
 * classes form a chain from Shape over Box to Plain, so most accesses through Box reach inherited
 * members at shifted offsets.
 */
#include "engine/core/Class.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

struct Corner {
  float x = 0, y = 0;
  static void describe(auto& type) {
    // As the main field, x receives a bare number: setting centre to 6 below sets x to 6.
    type.field("x", &Corner::x).main();
    Fields<&Corner::y>(type);
  }
};

struct Shape : Object {
  int sides = 3;
  Corner centre;
  std::vector<Corner> corners;
  Vector3 position{0};
  std::string note;
  int Doubled() const { return sides * 2; }
  void SetDoubled(int value) { sides = value / 2; }
  void SetNote(const std::string& text) { note = text; }
  void Clear() { note.clear(); }
  static void describe(auto& type) {
    Fields<&Shape::sides, &Shape::centre, &Shape::corners, &Shape::position>(type);
    type.prop("doubled", &Shape::Doubled, &Shape::SetDoubled);
    type.method("SetNote", &Shape::SetNote);
    type.method("Clear", &Shape::Clear);
  }
};

struct Interface {
  virtual ~Interface() = default;
  int padding = 7;
};

// Shape is the second base, so its members have other offsets in a Box than in a plain Shape.
struct Box : Interface, Shape {
  Ref<Shape> inner;
  static void describe(auto& type) { Fields<&Box::inner>(type); }
};

// Plain inherits Box's describe, which Registration recognizes and does not run again; its fields
// all come from the base.
struct Plain : Box {};

REGISTER_CLASS(Shape, NoBase);
REGISTER_CLASS(Box, Shape, "Test.Shapes.Box");
REGISTER_CLASS(Plain, Box);

TEST(Class, SetsInheritedFieldsOnlyToValuesThatFit) {
  const Class* type = Class::Find("Test.Shapes.Box");
  ASSERT_TRUE(type);
  EXPECT_EQ(type, Class::Find("Box"));
  EXPECT_EQ(Class::Of<Shape>()->Name(), "engine.Shape");
  EXPECT_TRUE(type->IsA(*Class::Of<Shape>()));
  EXPECT_EQ(type->Fields().front().name, "inner");
  EXPECT_EQ(Class::Of<Plain>()->Fields().size(), type->Fields().size());

  const auto object = type->CreateObject();
  auto& box = dynamic_cast<Box&>(*object);
  // Field offsets count from the start of the Box, which differs from the address of its Object
  // part.
  void* self = type->Self(object.get());
  EXPECT_TRUE(type->FindField("sides")->Set(self, 5));
  // Each element has only one of Corner's two keys, which is enough here.
  EXPECT_TRUE(type->FindField("corners")->Set(self, ReadJson("[{\"x\": 1.5}, {\"y\": 2}]").value));
  EXPECT_EQ(box.sides, 5);
  EXPECT_EQ(box.corners.at(1).y, 2);
  EXPECT_TRUE(type->FindField("position")->Set(self, ReadJson("[1, 2, 3]").value));
  EXPECT_EQ(type->FindField("position")->Get(self).ToText(), "[1,2,3]");
  EXPECT_TRUE(type->FindField("doubled")->Set(self, 8));
  // SetDoubled(8) stored 8 / 2 = 4 in sides.
  EXPECT_EQ(type->FindField("sides")->Get(self), Json(4));
  EXPECT_FALSE(type->FindField("sides")->Set(self, "many"));
  EXPECT_FALSE(type->FindField("corners")->Set(self, ReadJson("[{\"z\": 1}]").value));
  // The key x would fit, but the unknown z rejects the whole value, so x stays 0.
  EXPECT_FALSE(type->FindField("centre")->Set(self, ReadJson("{\"x\": 1, \"z\": 1}").value));
  EXPECT_EQ(box.centre.x, 0);
  EXPECT_TRUE(type->FindField("centre")->Set(self, 6));
  EXPECT_EQ(box.centre.x, 6);
  EXPECT_EQ(box.sides, 4);
}

TEST(Class, CallsMethodsWithMatchingArguments) {
  const Class* type = Class::Find("Box");
  Box box;
  (*type->FindMethod("SetNote"))(type->Self(&box), "word");
  EXPECT_EQ(box.note, "word");
  EXPECT_THROW((*type->FindMethod("SetNote"))(type->Self(&box), 5), Value::Mismatch);
  (*type->FindMethod("Clear"))(type->Self(&box), "dropped");
  // Clear takes no parameter, so its argument was ignored.
  EXPECT_EQ(box.note, "");
}

}  // namespace
}  // namespace engine
