#pragma once

#include <vector>

#include "client/ui/widgets/layout/SceneObjectItemPool.h"
#include "client/ui/window/focus/ControllerInputHandler.h"
#include "client/ui/window/focus/UICenterOnInputHandler.h"
#include "toolkit/scroll/ScrollView.h"

namespace Hux {

// Shows long lists in the scroll view on its object, with scene objects only for the entries in view. Entries fill a
// grid of equal cells, line by line: lines are rows if the view scrolls vertically, and columns if it scrolls
// horizontally. Set `itemData`, `assignItemData` and the fields that the template does not set, then call Initialize.
//
// The first and the last entry always have an object, so that the scroll view can measure the whole list.
class DynamicScrollView : public engine::Component, public ControllerInputHandler {
 public:
  using SceneObject = engine::SceneObject;
  using UIInput = FocusManager::UIInput;
  using Item = SceneObjectItemPool::Item;

  struct AlignmentInfo {
    int itemWidth = 0, itemHeight = 0;  // size of a cell
    int maxItemsPerLine = 1;
    static void describe(auto& type) {
      Fields<&AlignmentInfo::itemWidth, &AlignmentInfo::itemHeight, &AlignmentInfo::maxItemsPerLine>(type);
    }
  };
  struct DynamicScrollViewConfig {
    bool CustomizeOnItemReleasedBehaviour = false;  // true: the owner shows and hides items; see `onItemReleased`
  };
  static DynamicScrollViewConfig Config;
  enum class State { Uninitialized, Initializing, WaitingForScrollViewDimensions, FinalizingInitialization, Ready };
  static constexpr int NumBufferLines = 1;  // lines beyond each end of the view whose entries also have objects

  AlignmentInfo scrollViewAlignmentInfo;
  engine::Ref<SceneObject> scrollItemTemplate;
  std::vector<engine::Value> itemData;  // an entry may be empty
  Action<Item&> assignItemData;         // fills the widgets of an item from its data
  Action<Item&> onItemReleased;
  bool itemPoolSkipGameActiveToggle = false;

  void Initialize(const Action<>& scrollViewReadyCallback = {});
  void RecreateScrollView(bool keepPosition);  // call this after changing `itemData`
  void ScrollToIndex(int index);

  State GetState() const { return state_; }
  bool isInitialized() const { return state_ == State::Ready; }
  int lastIndex() const { return static_cast<int>(itemData.size()) - 1; }
  int GetMaxPoolSize() const;
  engine::Vector3 GetPositionForIndex(int index) const;
  int CalculateItemsPerScreen() const;
  const SceneObjectItemPool& itemPool() const { return itemPool_; }

  // ---- Controller focus, which is on the centered item
  void SetFocus(bool isFocused) override;
  bool HandleInput(UIInput input) override;
  bool IsEnabled() const override { return isEnabled_; }
  void SetEnabled(bool isEnabled) override { isEnabled_ = isEnabled; }
  SceneObject* sceneObject() const override { return &Owner(); }
  std::vector<SceneObject*> GetActivePoolItems() const;
  std::vector<SceneObject*> GetActivePoolItemsInDirection(const SceneObject& startFrom, UIInput input) const;
  static bool IsInDirection(const engine::Vector3& start, const engine::Vector3& end, UIInput input);
  ControllerInputHandler* GetNextInDirection(const ControllerInputHandler& handler, UIInput input) const;
  static bool focusManagerControllerEnabled();

  static void describe(auto& type) {
    Fields<&DynamicScrollView::scrollViewAlignmentInfo, &DynamicScrollView::scrollItemTemplate,
           &DynamicScrollView::itemPoolSkipGameActiveToggle>(type);
  }

 protected:
  void OnUpdate() override;
  void OnDestroy() override;

 private:
  using Movement = toolkit::ScrollView::Movement;

  void CreateItemPool(const Action<>& creationCompleteCb);
  void NotifyReleased(Item& item);
  void CreateItem();
  void CreateRemainingPoolItems();
  void BindEnds();
  void Bind(int index);
  bool CacheScrollViewDimensions();
  void CheckScrollViewNeedsUpdate(bool forceUpdate);
  void UpdateDisplayedScrollViewItems(int startIndex, int endIndex, bool reset);
  void OnControllerEnabledChanged();

  SceneObjectItemPool itemPool_;
  engine::Ref<toolkit::ScrollView> uiScrollView_;
  engine::Ref<toolkit::Panel> scrollViewPanel_;
  engine::Ref<UICenterOnInputHandler> centerOnInputHandler_;
  // Position of the view's center at both ends of the list: x and y at the start, then at the end.
  engine::Vector4 scrollViewArea_{0};
  int itemsPerScreen_ = 0;
  int prevStartIndex_ = 0, prevEndIndex_ = 0, prevScrollVal_ = 0;  // entries with objects, and the first visible one
  bool isEnabled_ = true;
  State state_ = State::Uninitialized;
  Action<> creationCallback_;
  Action<> controllerEnabledChangeHandler_;
  engine::Vector3 initialPosition_{0};
  engine::Vector2 initialClipOffset_{0};
};

}  // namespace Hux
