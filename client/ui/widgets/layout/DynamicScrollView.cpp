/*
 * Shows a long list with a small pool of items that are bound to the data near the visible part
 * and released when they leave it. Initialize first binds just the two ends of the list, so that
 * its full extent can be measured. Once the sizes are known, at once or in a later OnUpdate, the
 * rest of the pool is created and the view is rebuilt. From then on, OnUpdate turns the scroll
 * position into a start index and exchanges items when that index changes. Controller input moves
 * the focus between the active items by their positions.
 */
#include "client/ui/widgets/layout/DynamicScrollView.h"

#include <algorithm>
#include <cmath>

#include "client/core/runtime/Debug.h"
#include "client/core/runtime/SafeAction.h"
#include "client/core/runtime/Util.h"
#include "client/core/runtime/ValueUtil.h"
#include "engine/core/Enum.h"
#include "engine/core/NotifyAll.h"

namespace Hux {

using engine::Vector2;
using engine::Vector3;
using engine::Vector4;

REGISTER_CLASS(DynamicScrollView, engine::Component);

DynamicScrollView::DynamicScrollViewConfig DynamicScrollView::Config;

// ---- Cells

int DynamicScrollView::GetMaxPoolSize() const {
  // Must match what is created: two items in CreateItemPool, the others in
  // CreateRemainingPoolItems. With 12 items per screen and 3 per line, that is 12 + 9 + 2 = 23.
  return itemsPerScreen_ + 3 * scrollViewAlignmentInfo.maxItemsPerLine + 2;
}

Vector3 DynamicScrollView::GetPositionForIndex(int index) const {
  const auto& [width, height, perLine] = scrollViewAlignmentInfo;
  const int line = index / perLine, indexInLine = index % perLine;
  const float halfLine = static_cast<float>(perLine - 1) * 0.5f;  // lines are centered
  // Without a scroll view, the movement counts as Custom, which ends in the error below.
  switch (uiScrollView_ ? uiScrollView_->movement : Movement::Custom) {
    case Movement::Horizontal:
      return {line * width, halfLine * static_cast<float>(height) - static_cast<float>(indexInLine * height), 0};
    case Movement::Vertical:
      return {static_cast<float>(indexInLine * width) - halfLine * static_cast<float>(width), -line * height, 0};
    default: Debug::LogError("Movement type is not handled!"); return Vector3(0);
  }
}

// Returns the size of the panel's clip region, in whole units.
static Vector2 RegionSize(const toolkit::Panel& panel) {
  const Vector4 region = panel.FinalClipRegion();
  return {std::nearbyint(region.z), std::nearbyint(region.w)};
}

int DynamicScrollView::CalculateItemsPerScreen() const {
  if (!uiScrollView_ || !scrollViewPanel_) return 0;
  const Vector2 size = RegionSize(*scrollViewPanel_);
  const auto count = [this](float length, int cell) {
    // Only whole cells count: a length of 470 with cells of 100 and 3 items per line gives 4 * 3 =
    // 12. A cell without a size gives 0 instead of a division by zero.
    return cell > 0 ? static_cast<int>(length / static_cast<float>(cell)) * scrollViewAlignmentInfo.maxItemsPerLine : 0;
  };
  switch (uiScrollView_->movement) {
    case Movement::Horizontal: return count(size.x, scrollViewAlignmentInfo.itemWidth);
    case Movement::Vertical: return count(size.y, scrollViewAlignmentInfo.itemHeight);
    default: return 0;
  }
}

// Returns false if the items have no size yet.
bool DynamicScrollView::CacheScrollViewDimensions() {
  uiScrollView_->InvalidateBounds();
  const Vector4 bounds = uiScrollView_->Bounds();
  if (bounds.x == bounds.z || bounds.y == bounds.w) {
    // Empty bounds mean one of two things. If items are in use, their sizes are still to come and
    // the caller must try again. If none is in use, waiting would never end, so this succeeds, but
    // keeps the old scroll area and start position.
    if (itemPool_.useCount() > 0) return false;
    itemsPerScreen_ = CalculateItemsPerScreen();
    return true;
  }
  const Vector2 halfSize = RegionSize(*scrollViewPanel_) / 2.0f;
  // Takes half the region off both ends, which leaves the range that the negated scroll position
  // is compared with. If y and w are -950 and 50 and the region is 400 high, it runs from -150 to
  // -750.
  scrollViewArea_ = {bounds.x + halfSize.x, bounds.w - halfSize.y, bounds.z - halfSize.x, bounds.y + halfSize.y};
  if (scrollViewPanel_->clipping == toolkit::Panel::Clipping::SoftClip) {
    const Vector2 border = scrollViewPanel_->clipSoftness;
    // Soft edges make the range longer at both ends. With a softness of 20, -150 to -750 becomes
    // -130 to -770.
    scrollViewArea_ += Vector4(-border.x, border.y, border.x, -border.y);
  }
  itemsPerScreen_ = CalculateItemsPerScreen();
  // ScrollToIndex measures its offsets from these two values, so they have to be taken while the
  // list is at its start.
  initialPosition_ = Owner().LocalPosition();
  initialClipOffset_ = scrollViewPanel_->clipOffset;
  return true;
}

// ---- Making the items

void DynamicScrollView::Initialize(const Action<>& scrollViewReadyCallback) {
  state_ = State::Initializing;
  uiScrollView_ = Util::FindComponent<toolkit::ScrollView>(&Owner());
  if (!uiScrollView_) Debug::LogError("DynamicScrollView: the scroll view is missing");
  scrollViewPanel_ = uiScrollView_ ? Util::FindComponent<toolkit::Panel>(&uiScrollView_->Owner()) : nullptr;
  if (!scrollViewPanel_) Debug::LogError("DynamicScrollView: the scroll view has no panel");
  centerOnInputHandler_ = Util::FindComponent<UICenterOnInputHandler>(&Owner());
  if (!centerOnInputHandler_) Debug::LogError("DynamicScrollView: the UICenterOnInputHandler is missing");
  if (centerOnInputHandler_) centerOnInputHandler_->SetEnabled(focusManagerControllerEnabled());

  // Initialize may run again, so the items of an earlier run are removed first. If a component is
  // missing, the state stays at Initializing, in which OnUpdate does nothing and focus and input
  // are refused.
  itemPool_.DestroyAll();
  if (!uiScrollView_ || !scrollViewPanel_) return;
  CreateItemPool(SafeAction::Wrap(this, [this, scrollViewReadyCallback] {
    // Runs before the state becomes Ready and before the caller is told, so both find a view whose
    // items are bound.
    RecreateScrollView(false);
    state_ = State::Ready;
    if (scrollViewReadyCallback) scrollViewReadyCallback();
  }));
  // The stored handler also marks that this part has run, so a repeated Initialize doesn't
  // subscribe twice.
  if (controllerEnabledChangeHandler_) return;
  controllerEnabledChangeHandler_ = Action<>(this, &DynamicScrollView::OnControllerEnabledChanged);
  if (auto* manager = FocusManager::Instance()) manager->OnControllerEnabledChange += controllerEnabledChangeHandler_;
}

void DynamicScrollView::CreateItemPool(const Action<>& creationCompleteCb) {
  itemPool_.skipSceneObjectActiveToggle = Config.CustomizeOnItemReleasedBehaviour || itemPoolSkipGameActiveToggle;
  // Two items are enough to measure the list, one for each end. How many more are needed is known
  // only after CacheScrollViewDimensions.
  CreateItem();
  CreateItem();
  BindEnds();
  creationCallback_ = SafeAction::Wrap(this, [this, creationCompleteCb] {
    // The remaining items must exist before the callback, because it rebuilds the view and binds
    // everything near the visible part.
    CreateRemainingPoolItems();
    if (creationCompleteCb) creationCompleteCb();
    creationCallback_ = {};
  });
  if (CacheScrollViewDimensions()) {
    creationCallback_();
  } else {
    // OnUpdate now repeats the measurement until it succeeds and runs creationCallback_ in the
    // update after that.
    state_ = State::WaitingForScrollViewDimensions;
  }
}

void DynamicScrollView::NotifyReleased(Item& item) {
  if (Config.CustomizeOnItemReleasedBehaviour)
    engine::NotifyAll("DynamicScrollView.onItemReleased", onItemReleased, item);
}

void DynamicScrollView::CreateItem() {
  SceneObject* object = Util::AddChild(&Owner(), scrollItemTemplate);
  object->SetName(scrollItemTemplate->Name());
  Item& item = itemPool_.AddResource(*object);
  // A new item is reported like one that returns to the pool, so listeners can treat both the same
  // way.
  NotifyReleased(item);
}

void DynamicScrollView::CreateRemainingPoolItems() {
  const int count = itemsPerScreen_ + 3 * scrollViewAlignmentInfo.maxItemsPerLine;
  for (int i = 0; i < count; ++i) CreateItem();
}

void DynamicScrollView::Bind(int index) {
  // The index into the data is also the key under which the pool finds the item again in
  // ReleaseItem. If the pool has no item to give, the entry stays unbound.
  Item* item = itemPool_.UseItem(index);
  if (!item) {
    Debug::LogError("insufficient pool items!");
    return;
  }
  item->data = itemData[index];
  // The item is moved before the listeners fill it, so they see it in its final place.
  if (item->sceneObject) item->sceneObject->SetLocalPosition(GetPositionForIndex(index));
  engine::NotifyAll("DynamicScrollView.assignItemData", assignItemData, *item);
}

void DynamicScrollView::BindEnds() {
  const int lastItemIndex = lastIndex();
  if (lastItemIndex >= 0 && !itemData[0].IsEmpty()) Bind(0);
  // In a list of one, the first item is also the last and must not be bound twice. With both ends
  // bound, the bounds cover the whole list although the items between them are missing.
  if (lastItemIndex > 0 && !itemData[lastItemIndex].IsEmpty()) Bind(lastItemIndex);
}

void DynamicScrollView::RecreateScrollView(bool keepPosition) {
  if (!uiScrollView_ || !scrollViewPanel_) return;
  // Everything is released, because the data behind any index may have changed. The ends are then
  // bound again, since the measurement below needs them.
  itemPool_.ReleaseAll(onItemReleased);
  BindEnds();
  SceneObject& view = uiScrollView_->Owner();
  const Vector3 position = view.LocalPosition();
  const Vector2 clipOffset = scrollViewPanel_->clipOffset;
  // The order matters: the old position is saved above, the measurement has to see the list at its
  // start, and only then may the old position return.
  uiScrollView_->ResetPosition();
  CacheScrollViewDimensions();
  if (keepPosition) {
    view.SetLocalPosition(position);
    scrollViewPanel_->clipOffset = clipOffset;
    // The list may have become shorter, which can leave the old position beyond its end.
    uiScrollView_->RestrictWithinBounds(true);
  }
  // Forced, because the items were released and must be bound again even if the start index is the
  // same.
  CheckScrollViewNeedsUpdate(true);
}

// ---- Scrolling

void DynamicScrollView::OnUpdate() {
  if (!uiScrollView_) return;
  switch (state_) {
    case State::Ready: CheckScrollViewNeedsUpdate(false); break;
    case State::FinalizingInitialization:
      state_ = State::Ready;
      if (creationCallback_) creationCallback_();
      break;
    case State::WaitingForScrollViewDimensions:
      if (!CacheScrollViewDimensions()) break;
      state_ = State::FinalizingInitialization;
      // The view returns to its start now, and the pool is completed in the next update.
      uiScrollView_->ResetPosition();
      break;
    default: break;
  }
}

// Returns how far `value` is on the way from `from` to `to`, from 0 to 1.
static float InverseLerp(float from, float to, float value) {
  // Also works if `from` is the larger one: from -150 to -750, a value of -450 gives 0.5. An empty
  // range gives 0 rather than a division by zero.
  return from == to ? 0 : engine::Clamp01((value - from) / (to - from));
}

void DynamicScrollView::CheckScrollViewNeedsUpdate(bool forceUpdate) {
  const Vector3& position = uiScrollView_->Owner().LocalPosition();
  const float progress = uiScrollView_->movement == Movement::Horizontal
                             ? InverseLerp(scrollViewArea_.x, scrollViewArea_.z, -position.x)
                             : InverseLerp(scrollViewArea_.y, scrollViewArea_.w, -position.y);
  const int perLine = scrollViewAlignmentInfo.maxItemsPerLine;
  // At least 1, so that a list that fits on the screen still gets a range of one line.
  const int itemsBeyondScreen = std::max(itemData.empty() ? 0 : lastIndex() + 1 - itemsPerScreen_, 1);
  // Rounds up to whole lines. For 50 items with 12 per screen and 3 per line, 38 are beyond the
  // screen, which gives 39; halfway through the list, the start index is 19.
  const int maxStartIndex = (itemsBeyondScreen + perLine - 1) / perLine * perLine;
  const int startIndex = static_cast<int>(progress * static_cast<float>(maxStartIndex));
  if (!forceUpdate && startIndex == prevScrollVal_) return;
  prevScrollVal_ = startIndex;
  UpdateDisplayedScrollViewItems(startIndex, startIndex + itemsPerScreen_, forceUpdate);
}

void DynamicScrollView::UpdateDisplayedScrollViewItems(int startIndex, int endIndex, bool reset) {
  // Treats the previous range as item 0 alone, which forEach skips. That fits the state after
  // RecreateScrollView, where just the two ends are bound.
  if (reset) prevStartIndex_ = prevEndIndex_ = 0;
  const int perLine = scrollViewAlignmentInfo.maxItemsPerLine;
  const int buffer = NumBufferLines * perLine;
  const int lastItemIndex = lastIndex();
  // Both limits are widened to whole lines and then by the buffer. With 3 items per line, 19 to 31
  // becomes 18 to 32 before the buffer is added.
  const int newStart = std::max(startIndex - startIndex % perLine - buffer, 0);
  const int newEnd = std::min(endIndex - endIndex % perLine + perLine + buffer - 1, lastItemIndex);
  const auto forEach = [lastItemIndex](int from, int to, const auto& act) {
    for (int index = from; index <= to; ++index) {
      if (index != 0 && index != lastItemIndex) act(index);  // BindEnds keeps the first and last items bound
    }
  };
  const auto release = [this](int index) {
    Item* item = itemPool_.ReleaseItem(index);
    if (item) NotifyReleased(*item);
  };
  const auto bind = [this](int index) { Bind(index); };
  // Releases come before binds, because the new items are taken from the same limited pool. If the
  // range moves from 0-20 to 6-26, this releases 1 to 5 and the last step binds 21 to 26. The
  // limits also hold for ranges that don't overlap: from 0-20 to 40-60, everything old is released
  // and everything new is bound once.
  forEach(prevStartIndex_, std::min(newStart - 1, prevEndIndex_), release);
  forEach(std::max(newEnd + 1, prevStartIndex_), prevEndIndex_, release);
  forEach(newStart, std::min(prevStartIndex_ - 1, newEnd), bind);
  forEach(std::max(prevEndIndex_ + 1, newStart), newEnd, bind);
  itemPool_.UpdateActiveResources();
  prevStartIndex_ = newStart;
  prevEndIndex_ = newEnd;
}

void DynamicScrollView::ScrollToIndex(int index) {
  if (!uiScrollView_ || !scrollViewPanel_) return;
  const auto& [width, height, perLine] = scrollViewAlignmentInfo;
  const int lastLine = static_cast<int>(itemData.size()) / perLine - itemsPerScreen_ / perLine - 1;
  // The lower limit is applied last, so a list shorter than the screen stays at its start.
  const int line = std::max(std::min(index / perLine, lastLine), 0);
  Vector2 offset(0);
  switch (uiScrollView_->movement) {
    case Movement::Vertical: offset.y = static_cast<float>(line * height); break;
    case Movement::Horizontal: offset.x = static_cast<float>(-line * width); break;
    default:
      Debug::LogWarning("Unsupported for movement " + std::string(engine::EnumName(uiScrollView_->movement)));
      return;
  }
  Owner().SetLocalPosition(initialPosition_ + Vector3(offset, 0));
  // The clip offset changes by the opposite amount, so its sum with the position stays the same.
  // Items aren't exchanged here; that is left to OnUpdate.
  scrollViewPanel_->clipOffset = initialClipOffset_ - offset;
}

// ---- The controller's focus

bool DynamicScrollView::focusManagerControllerEnabled() {
  const auto* manager = FocusManager::Instance();
  return manager && manager->ControllerEnabled();
}

void DynamicScrollView::OnControllerEnabledChanged() {
  if (!centerOnInputHandler_) return;
  centerOnInputHandler_->SetEnabled(focusManagerControllerEnabled());
  if (focusManagerControllerEnabled()) centerOnInputHandler_->Recenter();
}

void DynamicScrollView::OnDestroy() {
  // The manager may already be gone when the view is destroyed. Removal needs the same action that
  // was added, which is why it is stored.
  if (auto* manager = FocusManager::Instance()) manager->OnControllerEnabledChange -= controllerEnabledChangeHandler_;
}

void DynamicScrollView::SetFocus(bool isFocused) {
  if (state_ != State::Ready) {
    Debug::LogWarning("Tried to SetFocus on an uninitalized scrollview (state={0})", engine::EnumName(state_));
    return;
  }
  SceneObject* centered = centerOnInputHandler_ ? centerOnInputHandler_->CenteredObject() : nullptr;
  if (auto* handler = Util::FindComponent<ControllerInputHandler>(centered)) handler->SetFocus(isFocused);
}

// Returns true if the input was used. Action goes to the centered item itself, while directions
// move the focus to a neighbor.
bool DynamicScrollView::HandleInput(UIInput input) {
  if (!isEnabled_ || state_ != State::Ready) {
    Debug::LogWarning("Tried to SetFocus on an invalid scrollview (state={0},isEnabled={1})", engine::EnumName(state_),
                      isEnabled_ ? "True" : "False");
    return false;
  }
  if (!centerOnInputHandler_) return false;
  SceneObject* centered = centerOnInputHandler_->CenteredObject();
  if (!centered) {
    const auto items = itemPool_.GetResources();
    if (!items.empty()) centerOnInputHandler_->CenterOn(items.front());
    return false;
  }
  auto* handler = Util::FindComponent<ControllerInputHandler>(centered);
  if (!handler) return false;
  if (input == UIInput::Action) return handler->HandleInput(input);
  auto* nextHandler = GetNextInDirection(*handler, input);
  // At the edge of the list, the focus stays where it is and the caller may use the input.
  if (!nextHandler) return false;
  // The old item loses the focus first, so that two items don't have it at once.
  handler->SetFocus(false);
  nextHandler->SetFocus(true);
  centerOnInputHandler_->CenterOn(nextHandler->sceneObject());
  return true;
}

std::vector<engine::SceneObject*> DynamicScrollView::GetActivePoolItems() const {
  auto items = itemPool_.GetResources();
  // Removes entries from a copy; the pool itself doesn't change.
  std::erase_if(items, [](const SceneObject* item) { return !item->IsActive(); });
  return items;
}

bool DynamicScrollView::IsInDirection(const Vector3& start, const Vector3& end, UIInput input) {
  constexpr float kTolerance = 0.01f;
  // Only items in exactly the same row or column count, apart from small float errors. The strict
  // comparisons below exclude the item at the start position itself.
  const bool isSameColumn = Util::FloatEquals(start.x, end.x, kTolerance);
  const bool isSameRow = Util::FloatEquals(start.y, end.y, kTolerance);
  switch (input) {
    case UIInput::Up: return isSameColumn && end.y > start.y;
    case UIInput::Down: return isSameColumn && end.y < start.y;
    case UIInput::Left: return isSameRow && end.x < start.x;
    case UIInput::Right: return isSameRow && end.x > start.x;
    default: return false;
  }
}

std::vector<engine::SceneObject*> DynamicScrollView::GetActivePoolItemsInDirection(const SceneObject& startFrom,
                                                                                   UIInput input) const {
  auto items = GetActivePoolItems();
  std::erase_if(items, [&](const SceneObject* item) {
    return !IsInDirection(startFrom.LocalPosition(), item->LocalPosition(), input);
  });
  return items;
}

ControllerInputHandler* DynamicScrollView::GetNextInDirection(const ControllerInputHandler& handler,
                                                              UIInput input) const {
  const Vector3 start = handler.sceneObject()->LocalPosition();
  const auto items = GetActivePoolItemsInDirection(*handler.sceneObject(), input);
  // The candidates include items farther along the same line, even the permanently bound ends of
  // the list, so the smallest distance along the direction decides. Without candidates, the result
  // is null.
  const auto nearest = std::ranges::min_element(items, {}, [&](const SceneObject* item) {
    const Vector3 offset = glm::abs(item->LocalPosition() - start);
    return input == UIInput::Up || input == UIInput::Down ? offset.y : offset.x;
  });
  return nearest == items.end() ? nullptr : Util::FindComponent<ControllerInputHandler>(*nearest);
}

}  // namespace Hux
