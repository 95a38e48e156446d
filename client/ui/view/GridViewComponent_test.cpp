/*
 * Checks the positions that the grid gives to its children, and which listeners a broadcast
 * reaches. Each test builds its objects in a world of its own.
 */
#include "client/ui/view/GridViewComponent.h"

#include <gtest/gtest.h>

#include "client/ui/view/GenericMessageListener.h"
#include "engine/scene/World.h"

namespace ReactiveViewLayer {
namespace {

TEST(GridViewComponentTest, PlacesItsChildrenInCells) {
  engine::World world;
  SceneObject* parent = SceneObject::Create("Parent");
  auto grid =
      ViewContext::Element<GridViewComponent>("Grid", {.maxPerLine = 2, .elementWidth = 100, .elementHeight = 50});
  const auto elsewhere = ViewContext::GOP().SetLocalPosition({9, 9, 9});
  for (const char* id : {"a", "b", "c"}) grid->Add(ViewContext::Group(id, elsewhere));
  ViewContext::RenderHierarchy(grid, parent);
  // Two cells of width 100 are centered around x = 0, so their middles are at -50 and 50. The
  // third child starts a second line, 50 lower, from the left again.
  EXPECT_EQ(parent->Find("Grid/a")->LocalPosition(), Vector3(-50, 0, 0));
  EXPECT_EQ(parent->Find("Grid/b")->LocalPosition(), Vector3(50, 0, 0));
  EXPECT_EQ(parent->Find("Grid/c")->LocalPosition(), Vector3(-50, -50, 0));
}

TEST(GenericMessageListenerTest, ReceivesMessagesSentToAParent) {
  engine::World world;
  SceneObject* top = SceneObject::Create("Top");
  std::string received;
  for (const char* name : {"a", "b", "c"}) {
    SceneObject* child = SceneObject::Create(name, top);
    GenericMessageListener::Get(*child).onMessage = [&received, name](const std::string& text) {
      received += name + text;
    };
  }
  // Inactive objects get no messages, so "b" is missing from the result.
  top->Find("b")->SetActive(false);
  GenericMessageListener::SendMessage(*top, "!");
  EXPECT_EQ(received, "a!c!");
}

}  // namespace
}  // namespace ReactiveViewLayer
