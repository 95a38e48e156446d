/*
 * Checks the flat-colored shapes through one off-center quad: how materials are shared and freed,
 * how corners follow the size, and how the object moves to the middle of its shape.
 */
#include "client/ui/widgets/UIVectorArt.h"

#include "toolkit/core/WidgetTest.h"

namespace {

using engine::Vector3;

struct VectorArtTest : toolkit::WidgetTest {
  UIVectorArt* Shape(const char* name) {
    auto* shape = Make<UIVectorArt>(name, {0, 0}, {100, 50});
    // Spans 10 to 30 by 0 to 10, apart from the object's origin, so that centering has something
    // to move.
    shape->vertData = {{10, 0, 0}, {10, 10, 0}, {30, 10, 0}, {30, 0, 0}};
    return shape;
  }
  static std::size_t DrawnVertices(UIVectorArt& shape) {
    toolkit::Geometry drawn;
    shape.Fill(drawn);
    return drawn.vertices.size();
  }
};

TEST_F(VectorArtTest, ShapesOfOneShaderAreDrawnTogether) {
  UIVectorArt* a = Shape("a");
  UIVectorArt* b = Shape("b");
  game.RunFrames(1);
  EXPECT_TRUE(a->GetMaterial());
  EXPECT_EQ(a->GetMaterial(), b->GetMaterial());
  b->SetIgnoreAlpha(true);
  EXPECT_NE(a->GetMaterial(), b->GetMaterial());
  b->SetIgnoreAlpha(false);
  EXPECT_EQ(a->GetMaterial(), b->GetMaterial());
  EXPECT_EQ(DrawnVertices(*a), 4u);
  a->vertData.resize(6);
  EXPECT_EQ(DrawnVertices(*a), 0u);

  // This reference does not keep the material alive, so it shows when the last user has released
  // it.
  const engine::Ref<engine::Material> shared = a->GetMaterial();
  a->SetEnabled(false);
  game.RunFrames(1);
  EXPECT_TRUE(shared);
  b->SetEnabled(false);
  game.RunFrames(1);
  EXPECT_FALSE(shared);
}

TEST_F(VectorArtTest, GrowsWithItsCorners) {
  UIVectorArt* shape = Shape("a");
  shape->ScaleDimensions(200, 50);
  EXPECT_EQ(shape->vertData[2], Vector3(60, 10, 0));
  EXPECT_EQ(shape->aspectRatio, 4);
  // From a size of zero no scale factor can be computed, so the next call may change just the
  // dimensions.
  shape->SetDimensions(0, 0);
  shape->ScaleDimensions(10, 10);
  EXPECT_EQ(shape->Width(), 10);
  EXPECT_EQ(shape->vertData[2], Vector3(60, 10, 0)) << "a shape without a size must keep its corners";
}

TEST_F(VectorArtTest, CentersItselfOnItsShapes) {
  UIVectorArt* shape = Shape("a");
  shape->CenterOnQuads();
  // The middle of 10 to 30 is 20 and that of 0 to 10 is 5, so the corner at (10, 0) becomes (-10,
  // -5).
  EXPECT_EQ(shape->Owner().LocalPosition(), Vector3(20, 5, 0));
  EXPECT_EQ(shape->vertData[0], Vector3(-10, -5, 0));
  EXPECT_EQ(shape->Width(), 20);
  EXPECT_EQ(shape->Height(), 10);
}

}  // namespace
