/*
 * Renders small views into a scene and checks the objects, the log and the order of lifecycle
 * calls that result. A typical test has RenderHierarchy build a tree below `parent`, then
 * describes it again with a change, so that the second render must reuse, move or remove what the
 * first one made. Leaf writes its steps to the global `report`, and `Leaf::all` gives access to
 * live components for SetState. State changes and renders over several frames need world.RunFrames
 * to complete.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <random>
#include <set>

#include "client/ui/view/Updaters.h"
#include "client/ui/view/ViewRoot.h"
#include "engine/assets/ContentTest.h"
#include "engine/core/CountAllocations.h"
#include "engine/core/LogForTest.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Layers.h"
#include "engine/scene/World.h"
#include "toolkit/controls/Button.h"
#include "toolkit/controls/TextInput.h"
#include "toolkit/controls/Toggle.h"
#include "toolkit/core/Panel.h"
#include "toolkit/input/Touch.h"
#include "toolkit/sprites/Sprite.h"
#include "toolkit/text/Label.h"

namespace ReactiveViewLayer {
namespace {

std::string report;  // what components report about their lifecycle

struct LeafProps : GameObjectProperties {
  int value = 0;
};
struct LeafState {
  int extra = 0;
};
// Reports each render as id:value+extra. Its root holds one group, Part, whose x is the value, so
// a test can read from the scene which properties were rendered last.
struct Leaf : View<LeafProps, LeafState> {
  // Instances are listed in the order of their construction. ViewHierarchyNode keeps a removed
  // component until the end of the frame, so it stays listed until then.
  Leaf() { all.push_back(this); }
  ~Leaf() override { std::erase(all, this); }
  ElementPtr Render() override {
    report += fmt::format("{}:{}+{} ", id(), props->value, state->extra);
    auto root = GetComponentRoot();
    root->Add(Group("Part", GOP().SetLocalPosition({props->value, 0, 0})));
    return root;
  }
  void ComponentDidMount() override { report += "mount" + id() + " "; }
  void ComponentDidUpdate() override { report += "update" + id() + " "; }
  void ComponentWillUnmount() override { report += "unmount" + id() + " "; }
  bool ShouldComponentUpdate(const LeafProps& newProps, const LeafState& newState) override {
    return newProps.value != props->value || newState.extra != state->extra;
  }
  // Returns ? while the component has no object. A new leaf below Branch is rendered before its
  // object is made, hence ?:1+0 at first, but mounta once it is mounted.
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
  void ComponentDidMount() override { report += "branch "; }
  Child<Leaf> first{this, "a"};
  Context<std::string> title{this, "title"};
};

// `report` is global and outlives a test, so it is cleared here. `world` must be declared before
// `parent`, because members are initialized in this order and the object needs a world.
struct ViewTest : testing::Test {
  ViewTest() { report.clear(); }
  void Show(std::vector<std::pair<std::string, int>> leaves) {
    ViewContext::RenderHierarchy(ViewContext::Element<Branch>("Branch", {.leaves = std::move(leaves)}), parent,
                                 {{"title", "Leaves"}});
  }
  std::string Children(const std::string& path) {
    std::string names;
    for (const auto& child : parent->Find(path)->Children()) names += child->Name() + " ";
    return names;
  }
  engine::World world;
  SceneObject* parent = SceneObject::Create("Parent");
};

TEST_F(ViewTest, KeepsSimilarElementsAndUnmountsMissingOnes) {
  Show({{"a", 1}, {"b", 2}});
  // Both leaves are rendered before the first is mounted, and Branch is mounted after the leaves
  // below it.
  EXPECT_EQ(report, "?:1+0 ?:2+0 mounta mountb branch ");
  SceneObject* b = parent->Find("Branch/b");
  EXPECT_EQ(b->Find("Part")->LocalPosition().x, 2);

  report.clear();
  Show({{"b", 3}, {"c", 4}});
  // The leaf a has no counterpart and goes first. b keeps its object, so it is rendered under its
  // name and updated; c is new and has no object yet, hence the question mark.
  EXPECT_EQ(report, "unmounta b:3+0 ?:4+0 updateb mountc ");
  world.RunFrames(1);
  EXPECT_EQ(Children("Branch"), "b c ");
  EXPECT_EQ(parent->Find("Branch/b"), b);
  EXPECT_EQ(b->Find("Part")->LocalPosition().x, 3);

  report.clear();
  Show({{"b", 3}, {"c", 4}});
  EXPECT_EQ(report, "") << "leaves that have not changed must not be rendered again";
  engine::DestroyNow(parent);
  EXPECT_EQ(report, "unmountb unmountc ");
}

TEST_F(ViewTest, StateIsAppliedInTheNextFrameToItsComponentOnly) {
  Show({{"a", 1}, {"b", 2}});
  world.RunFrames(1);
  report.clear();
  Leaf::all[1]->SetState({5});
  Leaf::all[1]->SetState({7});
  EXPECT_EQ(report, "");
  // Two frames, because ViewRoot::Update starts the pass for a dirty component after it has
  // advanced the running ones, so that pass is first advanced one frame later. The two states set
  // above lead to one render, with the last of them.
  world.RunFrames(2);
  EXPECT_EQ(report, "b:2+7 updateb ");
  report.clear();
  world.RunFrames(2);
  EXPECT_EQ(report, "");
}

TEST_F(ViewTest, RenderWithoutChangesAllocatesNothing) {
  const auto show = [&](const std::string& text) {
    auto root = ViewContext::Group("List");
    for (int i = 0; i < 20; ++i) {
      root->Add(
          ViewContext::Group(std::to_string(i), ViewContext::GOP().SetLocalPosition({0, i, 0}).SetLabelText(text)));
    }
    ViewContext::RenderHierarchy(root, parent);
  };
  show("a text that is longer than what a string holds in itself");
  SceneObject* last = parent->Find("List/19");
  const std::uint32_t placement = last->PlacementVersion();
  const std::string text = "a text that is longer than what a string holds in itself";
  // This render is the first to hold the old and the new description at once, so it makes the pool
  // grow to what the counted one needs. `text` is built outside the count for the same reason: its
  // own memory comes from the system.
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
  show(ViewContext::GOP()
           .SetLabelText("Wood")
           .SetWidgetSize(120, -1)
           .SetColliderEnabled(false)
           .SetLocalPosition({5, 5, 5})
           .SetYOffset(3)
           .SetOnClick([&] { ++clicks; })
           .SetSpriteName("there is no sprite"));
  EXPECT_EQ(label->Text(), "Wood");
  EXPECT_EQ(label->Width(), 120);
  EXPECT_FALSE(box->IsEnabled());
  // The offset replaces the position as a whole: (5, 5, 5) with an offset of 3 gives (0, 3, 0),
  // not (5, 8, 5).
  EXPECT_EQ(label->Owner().LocalPosition(), Vector3(0, 3, 0));
  label->Owner().Send("OnClick");
  EXPECT_EQ(clicks, 1);
}

// Throws if its value is negative.
struct Fragile : Leaf {
  ElementPtr Render() override {
    if (props->value < 0) throw std::runtime_error("below 0");
    return Leaf::Render();
  }
};

// The first render has a = 1, c = 1 and no b. In the second, a fails as an existing view and b as
// a new one, while c takes the value -2. The third, with 3 for all of them, must bring a and b
// back to normal.
TEST_F(ViewTest, ExceptionsInLaterRendersDoNotAffectSiblings) {
  const auto show = [&](int a, int b) {
    auto root = ViewContext::Group("List");
    root->Add(ViewContext::Element<Fragile>("a", {.value = a}));
    if (b != 0) root->Add(ViewContext::Element<Fragile>("b", {.value = b}));
    root->Add(ViewContext::Element<Leaf>("c", {.value = a}));
    ViewContext::RenderHierarchy(root, parent);
  };
  const auto position = [&](const char* path) { return parent->Find(path)->LocalPosition().x; };
  show(1, 0);
  engine::LogForTest log;
  show(-2, -2);
  EXPECT_THAT(log.TakeText(), testing::AllOf(testing::HasSubstr("List.a"), testing::HasSubstr("List.b")));
  EXPECT_EQ(position("List/a/Part"), 1) << "a view that fails must keep its previous content";
  EXPECT_FALSE(parent->Find("List/b"));
  EXPECT_EQ(position("List/c/Part"), -2);
  show(3, 3);
  EXPECT_EQ(position("List/a/Part"), 3);
  EXPECT_EQ(position("List/b/Part"), 3);
  EXPECT_EQ(parent->Find("List")->Children().size(), 3u);
}

// Asks for a missing template if its value is 2 or more.
struct Wishful : Leaf {
  ElementPtr Render() override {
    auto root = Leaf::Render();
    if (props->value > 1) root->Add(Prefab("Wish", "There/Is/None", {}, Flags::LoadPrefabSync));
    return root;
  }
};

TEST_F(ViewTest, ComponentWithMissingTemplateIsUnmountedOnlyIfItWasMounted) {
  const auto show = [&](int value) {
    report.clear();
    ViewContext::RenderHierarchy(ViewContext::Element<Wishful>("a", {.value = value}), parent);
  };
  show(1);
  show(2);
  // The view was mounted with value 1. The render with 2 ran but could not be completed, so there
  // is no updatea, and destroying the tree still has to unmount the view.
  EXPECT_EQ(report, "a:2+0 ");
  engine::DestroyNow(parent);
  EXPECT_EQ(report, "a:2+0 unmounta ");

  parent = SceneObject::Create("Parent");
  show(3);
  engine::DestroyNow(parent);
  // Here the first render already failed. Since mounta was never reported, no unmounta may follow.
  EXPECT_EQ(report, "?:3+0 ");
}

TEST_F(ViewTest, RunsOneRenderAtATime) {
  std::string complete;
  const auto show = [&](int value) {
    auto root = ViewContext::Group("List", {}, ViewElementFlags::AllowMultiFrameInstantiate);
    for (const char* id : {"a", "b", "c"}) root->Add(ViewContext::Element<Leaf>(id, {.value = value}));
    ViewContext::RenderHierarchy(root, parent, {}, [&, value] { complete += fmt::format("{} ", value); });
  };
  // This render takes several frames, so 2 and 3 arrive while it runs. In ViewRoot, 3 replaces 2
  // as the pending element, but the callbacks of both are collected: `complete` becomes 1 2 3,
  // although 2 is not rendered.
  show(1);
  world.RunFrames(1);
  for (Leaf* leaf : Leaf::all) leaf->SetState({9});  // also for components that have no object yet
  show(2);
  show(3);
  EXPECT_EQ(complete, "");
  world.RunFrames(20);
  EXPECT_EQ(complete, "1 2 3 ");
  EXPECT_EQ(Children("List"), "a b c ");
  for (const Leaf* leaf : Leaf::all) {
    EXPECT_EQ(leaf->props->value, 3);
    EXPECT_EQ(leaf->state->extra, 9);
    EXPECT_EQ(leaf->refGameObject->Find("Part")->LocalPosition().x, 3);
  }
}

// A tree of groups and components.
struct Plan {
  int id = 0, position = 0;
  bool isComponent = false, isSlow = false;
  std::vector<Plan> parts = {};
};
struct PlanProps : GameObjectProperties {
  Plan plan;
};
// Render does not read the int state, so SetState causes another render without changing what the
// result should be. The random test can therefore set states at will.
struct PlanView : View<PlanProps, int> {
  PlanView() { all.push_back(this); }
  ~PlanView() override { std::erase(all, this); }
  static ElementPtr Describe(const Plan& plan) {
    const Flags flags = plan.isSlow ? Flags::AllowMultiFrameInstantiate : Flags::None;
    PlanProps props{{}, plan};
    props.SetLocalPosition({plan.position, 0, 0});
    if (plan.isComponent) return Element<PlanView>(std::to_string(plan.id), props, flags);
    auto group = Group(std::to_string(plan.id), props, flags);
    for (const Plan& part : plan.parts) group->Add(Describe(part));
    return group;
  }
  ElementPtr Render() override {
    auto root = GetComponentRoot();
    for (const Plan& part : props->plan.parts) root->Add(Describe(part));
    return root;
  }
  static inline std::vector<PlanView*> all;
};

TEST_F(ViewTest, ResultDependsOnlyOnTheLastDescription) {
  // The fixed seed makes a failure repeatable: std::mt19937 is defined to give the same numbers
  // everywhere, and the braces in `draw` evaluate the rolls from left to right.
  std::mt19937 random(7);
  const auto roll = [&](std::size_t sides) { return static_cast<int>(random() % sides); };
  // Draws a node with up to four parts, each with a chance of one half, down to three levels below
  // the top. The index serves as ID, so siblings differ, and the same ID can return with another
  // type, position or flag.
  const std::function<Plan(int, int)> draw = [&](int id, int depth) {
    Plan plan{id, roll(9), roll(2) == 0, roll(6) == 0};
    for (int i = 0; depth > 0 && i < 4; ++i) {
      if (roll(2)) plan.parts.push_back(draw(i, depth - 1));
    }
    return plan;
  };
  // Sorts the parts by their text, so the order of siblings does not count here; names, x
  // positions and nesting do.
  const std::function<std::string(const SceneObject&)> describe = [&](const SceneObject& object) {
    std::multiset<std::string> parts;
    for (const auto& child : object.Children()) parts.insert(describe(*child));
    return fmt::format("{}@{}({})", object.Name(), object.LocalPosition().x, fmt::join(parts, " "));
  };
  for (int round = 0; round < 50; ++round) {
    Plan last;
    for (int step = 0; step < 8; ++step) {
      // `parent` is kept over all 50 rounds. With 0 to 3 frames between the 8 steps, a new
      // description can meet a render that is still running, or components that are still dirty.
      ViewContext::RenderHierarchy(PlanView::Describe(last = draw(0, 3)), parent);
      for (PlanView* view : PlanView::all) {
        if (roll(4) == 0) view->SetState(step);
      }
      world.RunFrames(roll(4));
    }
    world.RunFrames(200);
    // Also named Parent, since `describe` includes the name of the top object. It gets only the
    // last plan, in one render, and so shows what the long history above must have led to.
    SceneObject* fresh = SceneObject::Create("Parent");
    ViewContext::RenderHierarchy(PlanView::Describe(last), fresh);
    world.RunFrames(100);
    ASSERT_EQ(describe(*parent), describe(*fresh)) << "round " << round;
    engine::DestroyNow(fresh);
  }
}

// Elements that are siblings may be bound to nested objects.
TEST_F(ViewTest, DirtyComponentsAreRenderedInNestedObjects) {
  SceneObject::Create("Body", SceneObject::Create("Frame", SceneObject::Create("Box", parent)));
  auto root = ViewContext::Bind("Box");
  root->Add(ViewContext::Bind<Leaf>("Frame", {.value = 1}));
  root->Add(ViewContext::Bind<Leaf>("Frame/Body", {.value = 2}));
  ViewContext::RenderHierarchy(root, parent);
  world.RunFrames(1);
  report.clear();
  for (Leaf* leaf : Leaf::all) leaf->SetState({5});
  world.RunFrames(2);
  // Each leaf gets a pass of its own, so updateFrame comes before Body is rendered. The object
  // Body lies inside Frame, but its element does not, so the pass for Frame must not stand in for
  // it.
  EXPECT_EQ(report, "Frame:1+5 updateFrame Body:2+5 updateBody ");
}

TEST_F(ViewTest, ObjectsStandInTheOrderOfTheirElements) {
  const auto show = [&](std::vector<std::pair<std::string, int>> leaves) {
    Show(std::move(leaves));
    return Children("Branch");
  };
  EXPECT_EQ(show({{"a", 1}, {"b", 2}, {"c", 3}}), "a b c ");
  EXPECT_EQ(show({{"b", 2}, {"c", 3}}), "b c ");
  // a and d are new here and must go to the places that the description gives them, not to the
  // end.
  EXPECT_EQ(show({{"a", 1}, {"b", 2}, {"d", 4}, {"c", 3}}), "a b d c ");
  EXPECT_EQ(show({{"d", 4}, {"c", 3}, {"b", 2}, {"a", 1}}), "d c b a ");
}

// Two lists in one object, between objects of its template.
struct TwoListsProps : GameObjectProperties {
  int a = 0, b = 0;
};
struct TwoLists : View<TwoListsProps> {
  static ElementPtr Rows(const char* name, int count) {
    // The list has no object of its own: its rows a0, a1 and so on become direct children of the
    // component's object, next to those of the template.
    auto group = Group(name, {}, Flags::BorrowComponentGameObject);
    for (int i = 0; i < count; ++i) group->Add(Group(fmt::format("{}{}", name, i)));
    return group;
  }
  ElementPtr Render() override {
    auto root = GetComponentRoot();
    root->Add(Bind("Header"));
    root->Add(Rows("a", props->a));
    root->Add(Bind("Middle"));
    root->Add(Rows("b", props->b));
    return root;
  }
};

TEST_F(ViewTest, RowsStayBetweenTheBoundObjectsAroundThem) {
  SceneObject* box = SceneObject::Create("Box", parent);
  for (const char* name : {"Back", "Header", "Middle", "Footer"}) SceneObject::Create(name, box);
  const auto show = [&](int a, int b) {
    ViewContext::RenderHierarchy(ViewContext::Bind<TwoLists>("Box", {.a = a, .b = b}), parent);
    return Children("Box");
  };
  // Header and Middle are bound, so the rows of a stay between them. No bound element follows b,
  // so its rows stand at the end, even behind Footer, which the view does not mention.
  EXPECT_EQ(show(1, 1), "Back Header a0 Middle Footer b0 ");
  EXPECT_EQ(show(2, 2), "Back Header a0 a1 Middle Footer b0 b1 ");
  EXPECT_EQ(show(0, 1), "Back Header Middle Footer b0 ");
  EXPECT_EQ(show(1, 3), "Back Header a0 Middle Footer b0 b1 b2 ");
}

TEST_F(ViewTest, TwoViewsInOneObjectKeepTheirRowsTogether) {
  SceneObject::Create("Box", SceneObject::Create("Frame", parent));
  const auto show = [&](BranchProps first, BranchProps second) {
    auto root = ViewContext::Bind("Frame");
    root->Add(ViewContext::Bind<Branch>("Box", std::move(first)));
    ViewContext::RenderHierarchy(root, parent);
    // A second hierarchy, rendered from Frame, puts its leaves into the same Box as the first.
    // When the first one gains b, that new object must still come before x.
    ViewContext::RenderHierarchy(ViewContext::Bind<Branch>("Box", std::move(second)), parent->Find("Frame"));
    return Children("Frame/Box");
  };
  EXPECT_EQ(show({.leaves = {{"a", 1}}}, {.leaves = {{"x", 1}}}), "a x ");
  EXPECT_EQ(show({.leaves = {{"a", 1}, {"b", 1}}}, {.leaves = {{"x", 1}, {"y", 1}}}), "a b x y ");
  EXPECT_EQ(show({.leaves = {{"c", 1}, {"b", 1}}}, {.leaves = {{"z", 1}, {"y", 1}}}), "c b z y ");
}

struct LetterRow : View<> {
  ElementPtr Render() override {
    auto root = GetComponentRoot();
    root->Add(Bind("Delete", GOP().SetOnClick(this, &LetterRow::OnDelete, 7, std::string("Marta"))));
    root->Add(Bind("Open", GOP().SetOnClick([this] { report += "opens " + subject; })));
    return root;
  }
  void OnDelete(int id, const std::string& sender) { report += fmt::format("deletes {} of {} ", id, sender); }
  std::string subject = "a subject that is longer than what a string holds in itself ";
};

TEST_F(ViewTest, ClickHandlerIsRemovedWithItsElement) {
  SceneObject* row = SceneObject::Create("Row", parent);
  for (const char* name : {"Delete", "Open"}) SceneObject::Create(name, row);
  // Clicks both buttons whether or not they are still bound. Row and its children belong to the
  // scene, not to the view, so they remain when their elements are gone.
  const auto click = [&](const ElementPtr& element) {
    report.clear();
    ViewContext::RenderHierarchy(element, parent);
    world.RunFrames(2);
    for (const auto& button : row->Children()) button->Send("OnClick");
    return report;
  };
  EXPECT_EQ(click(ViewContext::Bind<LetterRow>("Row")),
            "deletes 7 of Marta opens a subject that is longer than what a string holds in itself ");
  // The plain element has no component type, so AreSimilar is false and LetterRow is unmounted.
  // Both of its handlers must go with it, as they point to it.
  EXPECT_EQ(click(ViewContext::Bind("Row")), "");
  const auto onClick = [] { report += "here "; };
  EXPECT_EQ(click(ViewContext::Bind("Row/Open", ViewContext::GOP().SetOnClick(onClick))), "here ");
  // The same ID as before, but without the handler: a node that is taken over must drop what its
  // new properties no longer contain.
  EXPECT_EQ(click(ViewContext::Bind("Row/Open")), "") << "a click handler must end with the element that set it";
}

TEST_F(ViewTest, BindsAgainWhenTheObjectAboveIsReplaced) {
  const auto show = [&](const char* kind) {
    auto root = ViewContext::Group("Place");
    root->Add(ViewContext::Prefab("Card", kind, {}, ViewElementFlags::LoadPrefabSync));
    // This element and its text are the same in all four renders. They still have to be bound and
    // applied again, because AreSimilar is false for a Card with another template, so a new object
    // stands there.
    root->Add(ViewContext::Bind("Card/Text", ViewContext::GOP().SetLabelText("Wood")));
    ViewContext::RenderHierarchy(root, parent);
    const SceneObject* text = parent->Find("Place/Card/Text");
    return text ? text->Get<toolkit::Label>() : nullptr;
  };
  const toolkit::Label* before = show("Kit/Button");
  const toolkit::Label* after = show("Kit/QuietButton");
  EXPECT_NE(after, before);
  EXPECT_EQ(after->Text(), "Wood");
  show("Kit/Toggle");  // has no Text to bind
  EXPECT_EQ(show("Kit/QuietButton")->Text(), "Wood");
}

constexpr auto kPooled = ViewElementFlags::PooledUI | ViewElementFlags::LoadPrefabSync;

TEST_F(ViewTest, NewPanelsAddDepthOfSurroundingPanel) {
  parent->Add<toolkit::Panel>()->depth = 60;
  const auto show = [&](const char* id) {
    auto root = ViewContext::Group("Place");
    root->Add(ViewContext::Prefab(id, "Kit/ScrollList", {}, kPooled));
    ViewContext::RenderHierarchy(root, parent);
    return parent->Find("Place")->Child(0)->Find("List")->Get<toolkit::Panel>()->depth;
  };
  EXPECT_EQ(show("a"), 60);
  // The new ID b gets the object that a used. If the surrounding 60 were added to its current
  // depth again, the result would be 120.
  EXPECT_EQ(show("b"), 60) << "the depths must not add up when a panel is reused";
}

TEST_F(ViewTest, PooledObjectsAreResetToTheirTemplate) {
  using GOP = GameObjectProperties;
  const auto show = [&](const char* id, GOP icon, GOP action, GOP text) {
    auto list = ViewContext::Group("List");
    auto row = list->Add(ViewContext::Prefab(id, "Kit/ListRow", {}, kPooled));
    row->Add(ViewContext::Bind("Icon", std::move(icon)));
    row->Add(ViewContext::Bind("Action", std::move(action)));
    row->Add(ViewContext::Bind("Action/Text", std::move(text)));
    ViewContext::RenderHierarchy(list, parent);
    SceneObject* rowObject = parent->Find("List")->Child(0);
    const auto& button = *rowObject->Find("Action")->Get<toolkit::Button>();
    const auto& label = *rowObject->Find("Action/Text")->Get<toolkit::Label>();
    report = fmt::format("{} {} {} {}", rowObject->Find("Icon")->IsActive(), button.IsEnabled(), label.Text(),
                         label.GetColor().g);
    rowObject->Find("Action")->Send("OnClick");
    return rowObject;
  };
  const SceneObject* row = show("a", {}, {}, {});
  const std::string appearance = report;
  const SceneObject* other =
      show("b", GOP().SetActive(false), GOP().SetButtonEnabled(false).SetOnClick([] { report += ", a click"; }),
           GOP().SetLabelText("Manage").SetWidgetColor({1, 0.5f, 0, 1}));
  EXPECT_EQ(other, row);
  EXPECT_EQ(report, "false false Manage 0.5, a click");
  // With empty properties, the four changes and the handler of b must be undone, not merely left
  // alone: the report equals that of the first render, without a click.
  EXPECT_EQ(show("c", {}, {}, {}), row);
  EXPECT_EQ(report, appearance);
}

// Lists the positions and sizes of all objects in a tree.
std::string PositionsIn(const SceneObject& object) {
  const auto& position = object.LocalPosition();
  const auto* widget = object.Get<toolkit::Widget>();
  std::string positions = fmt::format("{} {} {} {} x {}\n", object.Name(), position.x, position.y,
                                      widget ? widget->Width() : 0, widget ? widget->Height() : 0);
  for (const auto& child : object.Children()) positions += PositionsIn(*child);
  return positions;
}

TEST_F(ViewTest, PooledObjectsRegainTheirLayoutAndLoseAdditions) {
  const auto show = [&](bool isUsed) {
    auto list = ViewContext::Group("List");
    auto row = list->Add(ViewContext::Prefab(isUsed ? "used" : "new", "Kit/ListRow", {}, kPooled));
    if (isUsed) {
      row->Placement->SetWidgetSize(40, 40);
      row->Add(ViewContext::Bind("Icon", ViewContext::GOP().SetLocalPosition({7, 7, 0}).SetWidgetSize(9, 9)));
      row->Add(ViewContext::Bind("Action", ViewContext::GOP().SetWidgetWidth(300).SetLocalScale({2, 2, 2})));
    }
    ViewContext::RenderHierarchy(list, parent);
    // The copy carries the ID, used or new, as its name; a common name keeps the results of
    // PositionsIn comparable.
    parent->Find("List")->Child(0)->SetName("Row");
    world.RunFrames(1);
    return parent->Find("List")->Child(0);
  };
  SceneObject* row = show(false);
  const std::string positions = PositionsIn(*row);
  int follows = 0;
  EXPECT_EQ(show(true), row);
  EXPECT_NE(PositionsIn(*row), positions);
  // No element describes the updater and Badge, as they are added to the objects directly. Badge
  // would show as an extra line in PositionsIn, the updater as a count above 0 after the frame
  // that `show` runs.
  row->Find("Icon")->Add<GenericUpdater>()->onUpdate += [&] { ++follows; };
  SceneObject::Create("Badge", row->Find("Icon"));
  EXPECT_EQ(show(false), row);
  EXPECT_EQ(PositionsIn(*row), positions);
  // Checked separately, because PositionsIn does not list scales.
  EXPECT_EQ(row->Find("Action")->LocalScale(), Vector3(1));
  EXPECT_EQ(follows, 0) << "an updater that the previous user has added must be gone";
}

TEST_F(ViewTest, PooledWidgetsLoseTheirChanges) {
  auto* pool = SceneObject::Create("Pool")->Add<PrefabPool>();
  const auto acquire = [&] {
    return Ref<SceneObject>(pool->Acquire("Kit/ListRow", Vector3(0), parent, /*isUI=*/true));
  };
  const auto appearance = [](const Ref<SceneObject>& row) {
    const auto& title = *row->Find("Title")->Get<toolkit::Label>();
    const auto& icon = *row->Find("Icon")->Get<toolkit::Sprite>();
    return fmt::format("{} {} {} {} {} {} {} {}", title.FontSize(), static_cast<int>(title.GetOverflow()),
                       title.MaxLineCount(), title.Width(), static_cast<int>(icon.GetFlip()),
                       static_cast<int>(icon.GetPivot()), icon.Width(),
                       row->Find("Action")->Get<engine::BoxCollider>()->Size().x);
  };
  Ref<SceneObject> row = acquire();
  const SceneObject* first = row.Get();
  const std::string originalAppearance = appearance(row);
  int changes = 0;
  auto* title = row->Find("Title")->Get<toolkit::Label>();
  title->onChange += [&] { ++changes; };
  title->SetFontSize(55);
  title->SetMaxLineCount(3);
  title->SetOverflow(toolkit::Label::Overflow::ResizeFreely);
  title->SetText("A long title");
  row->Find("Icon")->Get<toolkit::Sprite>()->SetFlip(toolkit::Flip::Horizontally);
  row->Find("Icon")->Get<toolkit::Sprite>()->SetPivot(toolkit::Pivot::Top);
  row->Find("Action")->Get<engine::BoxCollider>()->SetSize({500, 500, 1});
  auto touch = std::make_shared<toolkit::Touch>();
  touch->pressed = row->Find("Action");
  toolkit::SetCurrentTouch(touch);
  pool->Release(row);
  EXPECT_FALSE(touch->pressed) << "a finger on a released widget must not click for its next user";
  // The listener has counted the changes made above; from here on, a count would mean that it
  // survived the release. `title` can still be used because the same object comes back.
  changes = 0;
  row = acquire();
  EXPECT_EQ(row, first);
  EXPECT_EQ(appearance(row), originalAppearance);
  title->SetWidth(17);
  EXPECT_EQ(changes, 0);
}

// Components below an inactive object have not started, so their initial state is unknown.
TEST_F(ViewTest, CopiesCreatedBelowInactiveObjectsAreNotReused) {
  auto* pool = SceneObject::Create("Pool")->Add<PrefabPool>();
  parent->SetActive(false);
  Ref<SceneObject> row = pool->Acquire("Kit/Toggle", Vector3(0), parent, /*isUI=*/true);
  const Ref<SceneObject> first = row;
  parent->SetActive(true);
  // Activating the parent first does not help: what counts is that the copy was created while it
  // was inactive. The pool has to give it up, and after one frame the Ref `first` is null.
  pool->Release(row);
  world.RunFrames(1);
  EXPECT_FALSE(first);
  EXPECT_TRUE(pool->Acquire("Kit/Toggle", Vector3(0), parent, true));
}

TEST_F(ViewTest, ModelsStayOnTheirLayerInAWindow) {
  engine::OwnContentForTest content;
  // Ship names no layer and takes GUI from the parent; Hull names GUI3D in the template and must
  // keep it, although it lies below Ship.
  content.Write("templates/Ship.json", R"({"kids": {"Hull": {"layer": "GUI3D"}}})");
  const int gui = engine::layers::Find("GUI");
  const int models = engine::layers::Find("GUI3D");
  parent->SetLayer(gui);
  auto root = ViewContext::Group("Place");
  root->Add(ViewContext::Prefab("Ship", "Ship", {}, ViewElementFlags::LoadPrefabSync));
  ViewContext::RenderHierarchy(root, parent);
  EXPECT_EQ(parent->Find("Place/Ship")->Layer(), gui);
  EXPECT_EQ(parent->Find("Place/Ship/Hull")->Layer(), models);
}

TEST_F(ViewTest, PooledControlsLoseListenersAndValues) {
  const auto show = [&]<class Control>(const char* id, const char* prefab, Control*& control) {
    auto list = ViewContext::Group("List");
    list->Add(ViewContext::Prefab(id, prefab, {}, kPooled));
    ViewContext::RenderHierarchy(list, parent);
    control = parent->Find("List")->Child(0)->Get<Control>();
  };
  int changes = 0;
  toolkit::Toggle *toggle = nullptr, *sameToggle = nullptr;
  show("a", "Kit/Toggle", toggle);
  toggle->onChange += [&] { ++changes; };
  toggle->SetValue(true);
  show("b", "Kit/Toggle", sameToggle);
  EXPECT_EQ(sameToggle, toggle);
  EXPECT_FALSE(toggle->Value());
  toggle->SetValue(true);
  // The 1 comes from the first user's SetValue. Neither the reset to false nor the second
  // SetValue(true) may reach the old listener.
  EXPECT_EQ(changes, 1);

  toolkit::TextInput *input = nullptr, *sameInput = nullptr;
  show("c", "Kit/TextInput", input);
  input->SetValue("secret words");
  show("d", "Kit/TextInput", sameInput);
  EXPECT_EQ(sameInput, input);
  EXPECT_EQ(input->Value(), "");
}

TEST_F(ViewTest, SiblingsWithSameIdAreAnError) {
  const std::string error =
      "Found multiple sibling nodes with same ID, path=Branch.a \notherPath=Branch.a\n debugInfo= Element: "
      "{\"ID\":\"a\"";
  // The first render of a tree throws to its caller. There is no old tree yet, so the text ends
  // with an empty oldObjInfo.
  EXPECT_THAT(
      [&] {
        Show({{"a", 1}, {"a", 2}});
      },
      testing::ThrowsMessage<std::runtime_error>(
          testing::AllOf(testing::StartsWith(error), testing::EndsWith("}\n\noldObjInfo: "))));
  Show({{"a", 1}});
  engine::LogForTest log;
  // Once a tree exists, the same mistake is only logged, as exactly one entry. It also lists the
  // sibling b, and the element a of the tree before.
  Show({{"a", 1}, {"b", 2}, {"a", 3}});
  EXPECT_THAT(log.Take(), testing::ElementsAre(testing::AllOf(
                              testing::StartsWith(error), testing::HasSubstr("\n Element: {\"ID\":\"b\""),
                              testing::HasSubstr("\noldObjInfo: oldPath: Branch.a\n OldElement: {\"ID\":\"a\""))));
  EXPECT_EQ(Children("Branch"), "a b ") << "a duplicate must not remove its siblings";
}

}  // namespace
}  // namespace ReactiveViewLayer
