#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "client/ui/view/ViewRoot.h"
#include "engine/core/CountAllocations.h"
#include "engine/physics/Collider.h"
#include "engine/scene/World.h"

namespace ReactiveViewLayer {
namespace {

std::string said;  // by components of their life

struct LeafProps : GameObjectProperties {
  int value = 0;
};
struct LeafState {
  int extra = 0;
};
struct Leaf : View<LeafProps, LeafState> {
  Leaf() { all.push_back(this); }
  ~Leaf() override { std::erase(all, this); }
  ElementPtr Render() override {
    said += fmt::format("{}:{}+{} ", id(), props->value, state->extra);
    auto root = GetComponentRoot();
    root->Add(Group("Part", GOP().SetLocalPosition({props->value, 0, 0})));
    return root;
  }
  void ComponentDidMount() override { said += "mount" + id() + " "; }
  void ComponentDidUpdate() override { said += "update" + id() + " "; }
  void ComponentWillUnmount() override { said += "unmount" + id() + " "; }
  bool ShouldComponentUpdate(const LeafProps& newProps, const LeafState& newState) override {
    return newProps.value != props->value || newState.extra != state->extra;
  }
  std::string id() const { return refGameObject ? refGameObject->Name() : "?"; }
  static inline std::vector<Leaf*> all;
};

struct BranchProps : GameObjectProperties {
  std::vector<std::pair<std::string, int>> leaves = {};
};
struct Branch : View<BranchProps> {
  ElementPtr Render() override {
    auto root = GetComponentRoot();
    for (const auto& [id, value] : props->leaves) root->Add(Element<Leaf>(id, {.value = value}));
    return root;
  }
  void ComponentDidMount() override { said += "branch "; }
  void OnFirst(SceneObject* object) { said += object ? "has " : "lost "; }
  Child<Leaf> first{this, "a"};
  Context<std::string> title{this, "title"};
};

struct ViewTest : testing::Test {
  ViewTest() { said.clear(); }
  void Show(std::vector<std::pair<std::string, int>> leaves) {
    ViewContext::RenderHierarchy(ViewContext::Element<Branch>("Branch", {.leaves = std::move(leaves)}), parent,
                                 {{"title", "Leaves"}});
  }
  std::string Children(const std::string& path) {
    std::string names;
    for (const auto& child : parent->Find(path)->Children()) names += child->Name() + " ";
    return names;
  }
  void Frames(int count) {
    for (int i = 0; i < count; ++i) world.RunFrame();
  }
  engine::World world;
  SceneObject* parent = SceneObject::Create("Parent");
};

TEST_F(ViewTest, KeepsWhatIsSimilarAndEndsWhatIsGone) {
  Show({{"a", 1}, {"b", 2}});
  EXPECT_EQ(said, "?:1+0 ?:2+0 mounta mountb branch ");
  SceneObject* b = parent->Find("Branch/b");
  EXPECT_EQ(b->Find("Part")->LocalPosition().x, 2);

  said.clear();
  Show({{"b", 3}, {"c", 4}});
  EXPECT_EQ(said, "unmounta b:3+0 ?:4+0 updateb mountc ");
  Frames(1);
  EXPECT_EQ(Children("Branch"), "b c ");
  EXPECT_EQ(parent->Find("Branch/b"), b);
  EXPECT_EQ(b->Find("Part")->LocalPosition().x, 3);

  said.clear();
  Show({{"b", 3}, {"c", 4}});
  EXPECT_EQ(said, "") << "no leaf would look different";
  engine::DestroyNow(parent);
  EXPECT_EQ(said, "unmountb unmountc ");
}

TEST_F(ViewTest, StateReachesTheNextFrameAndItsComponentAlone) {
  Show({{"a", 1}, {"b", 2}});
  Frames(1);
  said.clear();
  Leaf::all[1]->SetState({5});
  Leaf::all[1]->SetState({7});
  EXPECT_EQ(said, "");
  Frames(2);
  EXPECT_EQ(said, "b:2+7 updateb ");
  said.clear();
  Frames(2);
  EXPECT_EQ(said, "");
}

TEST_F(ViewTest, WhatLooksTheSameTouchesNothing) {
  const auto show = [&](const std::string& text) {
    auto root = ViewContext::Group("List");
    for (int i = 0; i < 20; ++i) {
      root->Add(ViewContext::Group(std::to_string(i), ViewContext::GOP().SetLocalPosition({0, i, 0}).SetLabelText(text)));
    }
    ViewContext::RenderHierarchy(root, parent);
  };
  show("a text that is longer than what a string holds in itself");
  SceneObject* last = parent->Find("List/19");
  const std::uint32_t placement = last->PlacementVersion();
  const std::string text = "a text that is longer than what a string holds in itself";
  show(text);
  const int allocations = engine::CountAllocations([&] { show(text); });
  EXPECT_EQ(allocations, 0);
  EXPECT_EQ(last->PlacementVersion(), placement);
}

TEST_F(ViewTest, PropertiesReachTheWidgetsOfTheirObject) {
  auto* label = SceneObject::Create("Label", parent)->Add<toolkit::Label>();
  auto* box = label->Owner().Add<engine::BoxCollider>();
  int clicks = 0;
  const auto show = [&](GameObjectProperties properties) {
    ViewContext::RenderHierarchy(ViewContext::Bind("Label", std::move(properties)), parent);
  };
  show(ViewContext::GOP().SetLabelText("Wood").SetWidgetSize(120, -1).SetColliderEnabled(false).SetLocalPosition({5, 5, 5})
           .SetYOffset(3).SetOnClick([&](SceneObject*) { ++clicks; }).SetSpriteName("there is no sprite"));
  EXPECT_EQ(label->Text(), "Wood");
  EXPECT_EQ(label->Width(), 120);
  EXPECT_FALSE(box->IsEnabled());
  EXPECT_EQ(label->Owner().LocalPosition(), Vector3(0, 3, 0));
  label->Owner().Send("OnClick");
  EXPECT_EQ(clicks, 1);
}

TEST_F(ViewTest, SiblingsOfOneNameAreAnError) {
  EXPECT_THAT([&] { Show({{"a", 1}, {"a", 2}}); },
              testing::ThrowsMessage<std::runtime_error>("Found multiple sibling nodes with same ID, path=Branch.a"));
}

}  // namespace
}  // namespace ReactiveViewLayer
