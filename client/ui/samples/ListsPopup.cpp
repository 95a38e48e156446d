// A long list, a row that scrolls, pages, and messages that float.
#include "client/fx/FloatingTextManager.h"
#include "client/ui/kit/PaginationView.h"
#include "client/ui/kit/ScrollViewComponent.h"
#include "client/ui/kit/SimpleScrollViewComponent.h"
#include "client/ui/window/Window.h"

namespace Hux::Samples {

using namespace ReactiveViewLayer;

// Counted from 0.
struct ListsState {
  int page = 0;
};

struct ListsView : View<GameObjectProperties, ListsState> {
  static constexpr int kPages = 5, kMembersOfPage = 200;

  ElementPtr Render() override {
    auto root = GetComponentRoot();
    AddMembers(*root->Add(Bind("Members")));
    AddGoods(root->Add(Bind("Goods")));
    AddPages(*root->Add(Bind("Pages")));
    return root;
  }

  void AddMembers(ViewElement& container) {
    // Serves as the list's content ID: it changes when the player turns the page, and stays the
    // same when the same page is rendered again.
    const std::string page = std::to_string(state->page);
    auto list = container.Add(
        Element<ScrollViewComponent>("List", {.contentID = page, .elementSize = 96, .width = 560, .height = 368}));
    for (int i = 1; i <= kMembersOfPage; ++i) {
      // Numbers run on across pages: page 0 has 1 to 200, and page 1 starts at 1 * 200 + 1 = 201.
      const int number = state->page * kMembersOfPage + i;
      auto row =
          list->Add(Prefab(fmt::format("Member{}", number), "UI/SharedComponents/MemberRow", GOP(), Flags::PooledUI));
      row->Add(Bind("Row/Title", GOP().SetLabelText(fmt::format("Member {}", number))));
      // Levels go from 1 to 30 and then start over: member 29 has level 30, member 30 has level 1.
      row->Add(Bind("Row/Note", GOP().SetLabelText(fmt::format("Level {}", number % 30 + 1))));
      row->Add(Bind("Row/Action/Text", GOP().SetLabelText("Greet")));
      row->Add(Bind("Row/Action", GOP().SetOnClick(this, &ListsView::OnGreet, number)));
    }
  }

  // Static, because the goods don't depend on the page.
  static void AddGoods(const ElementPtr& container) {
    auto grid = SimpleScrollViewComponent::AddHorizontalScrollingGrid(container, 560, 96, 96);
    constexpr const char* kGoods[] = {"icn_food_01", "icn_wood_01", "icn_stone_01", "icn_metal_01", "icn_crystal_01"};
    for (int i = 0; i < 12; ++i) {
      auto card = grid->Add(Prefab(fmt::format("Good{}", i), "Kit/IconButton"));
      // Five icons for twelve cards, so card 5 shows the first icon again.
      card->Add(Bind("Face/Icon", GOP().SetSpriteName(kGoods[i % 5])));
    }
  }

  void AddPages(ViewElement& container) {
    // Makes the click handler for a step of -1 or 1. It holds a Ref and checks it, so a click that
    // comes after the view is gone does nothing.
    const auto makeOnClick = [this](int by) {
      return [view = Ref<ListsView>(this), by](SceneObject*) {
        // Uses the page at the time of the click. Adding kPages keeps the sum from going below 0:
        // from page 0 back gives (0 - 1 + 5) % 5 = 4, and from page 4 on gives 10 % 5 = 0.
        if (view) view->SetState({(view->state->page + by + kPages) % kPages});
      };
    };
    container.Add(Group("Before", GOP().SetLocalPosition({-100, 0, 0})))
        ->Add(PageButtonView::Element("Button", PageButtonView::Direction::Left, makeOnClick(-1)));
    container.Add(PaginationListView::Element({kPages, state->page}));
    container.Add(Group("Next", GOP().SetLocalPosition({100, 0, 0})))
        ->Add(PageButtonView::Element("Button", PageButtonView::Direction::Right, makeOnClick(1)));
  }

  void OnGreet(int number) { FloatingTextManager::SpawnTextUI(fmt::format("Member {} waves back", number)); }
};

class ListsPopup : public Window {
  void SetupWindow() override {
    Window::SetupWindow();
    // Comes before the view is rendered, so that it is done before a tap can reach OnGreet.
    FloatingTextManager::Initialize();
    ViewContext::RenderHierarchy(ViewContext::Bind<ListsView>("Body"), &Owner());
  }
};
REGISTER_CLASS(ListsPopup, Window);

}  // namespace Hux::Samples
