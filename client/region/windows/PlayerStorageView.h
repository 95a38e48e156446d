/*
 * Declares the storage view, which derives what it draws from a list of tabs, the type of the
 * selected tab and a flag for a changed inventory. The tabs are rebuilt only when that flag is
 * set, so switching between them costs no new search through the items.
 */
#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "client/region/windows/StorageGroupView.h"
#include "client/rules/data/DisplayableGood.h"
#include "client/ui/view/ViewComponent.h"

namespace Hux {
struct WindowLayer;
}

// Shows everything that the player owns, by category. Packs can be opened here.
class PlayerStorageView : public ReactiveViewLayer::View<> {
 public:
  using ElementPtr = ReactiveViewLayer::ElementPtr;

  // A tab.
  struct State {
    enum class StateType { Resources, Loot, Crafts, Boosts, Packs };
    StateType Type;
    const char* TabLoca;
    // Both texts are localization keys; TabLoca also serves as the id of the tab.
    const char* Description;
    Item::ItemType ItemType;  // None: the first tab, which lists currencies and harvested goods
    bool HideIfEmpty = false, IsPack = false;
    // Filled by CreateStates with pointers to item configs, which the tab does not own.
    std::vector<const Item*> Items = {};
  };

  ElementPtr Render() override;
  void ComponentDidMount() override;
  void ComponentWillUnmount() override;

 private:
  // Half the width and half the height of the scroll view below, so groups start at its upper left
  // corner as seen from its centre.
  static constexpr float kContentXOffset = -432, kContentYOffset = 222;
  static constexpr int kStorageScrollViewWidth = 864, kStorageScrollViewHeight = 444;

  void CreateStates();
  const State& CurrentState() const;
  void AddTabs(const ElementPtr& container);
  void AddResources(const ElementPtr& list);
  void AddByRarity(const ElementPtr& list, const std::vector<const Item*>& items);
  void AddGroup(const ElementPtr& list, std::string_view id, StorageGroupViewProps group);

  void OnTabTapped(int index);
  void OnInfoTapped();
  void OnItemPackSelected(const ItemViewProperties& cell);
  void OnInventoryChange(std::string_view, std::int32_t) { m_inventoryChanged = true; }
  void OnStackChange(const Hux::WindowLayer*);

  std::vector<State> m_availableStates;  // visible tabs; empty ones are hidden if `HideIfEmpty`
  State::StateType m_currentState = State::StateType::Resources;
  // Where AddGroup puts the next group; reset at the start of each list.
  engine::Vector3 m_nextGroup{0};
  // True at first, so that the first Render builds the tabs.
  bool m_inventoryChanged = true;
};
