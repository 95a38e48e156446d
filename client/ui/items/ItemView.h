#pragma once

#include <string>
#include <vector>

#include "client/ui/items/CostButton.h"
#include "client/ui/view/ViewComponent.h"
#include "toolkit/core/Widget.h"

struct ItemViewProperties : ReactiveViewLayer::GameObjectProperties {
  using Selected = Hux::Action<const ItemViewProperties&>;

  CostButton::InitData initData;
  Hux::Action<const engine::Vector3&> onPositionChanged;  // in the world, each frame
  Selected OverrideOnSelected;                            // takes the place of what a tap does
  bool hideCTA = false;                                   // the good is explained without ways to get more ...
  bool disableFinder = false;                             // ... or without the way to where there is more
};

// A good on a screen that a view describes: root->Add(ItemView::ElementAsReward("Reward", reward)).
class ItemView : public ReactiveViewLayer::View<ItemViewProperties> {
 public:
  using ElementPtr = ReactiveViewLayer::ElementPtr;
  enum class BannerStyle { None, FirstTimeReward, Completed, UnclaimedReward };

  explicit ItemView(const Properties& props);

  static ElementPtr Element(std::string id, CostButton::InitData data);
  static ElementPtr ElementAsReward(std::string id, const RedeemerObject& reward);
  static ElementPtr ElementWithBanner(std::string id, const RedeemerObject& reward, BannerStyle bannerStyle);

  ElementPtr Render() override;
  void ComponentDidMount() override { ListenToTaps(); }
  void ComponentWillUnmount() override;
  void ComponentDidUpdate() override;

 protected:
  void ComponentWillUpdate(const Properties& newProps) override { Take(newProps); }

 private:
  void Take(const Properties& newProps);
  void OnCostItemChanged(CostButton* item);
  void InitializeItem();
  void ListenToTaps();
  void TellPosition();
  void OnSelected(engine::SceneObject*);
  void OnGoto(CostButton* item);

  ReactiveViewLayer::Child<CostButton> costItem{this, "CostItem", &ItemView::OnCostItemChanged};
  CostButton::InitData data_;  // with all that was found out about the good
  CostButton::ResourceType resourceType = CostButton::ResourceType::None;
};

// Rewards or costs in rows.
struct CostItemGridView {
  struct Properties {
    int maxPerRow = 0;  // 0: all in one
    toolkit::Pivot pivot = toolkit::Pivot::Top;
    std::vector<RedeemerObject> lootList = {};
    CostButton::LabelStyle style = CostButton::LabelStyle::None;
    bool hideCTA = false;
  };
  static ReactiveViewLayer::ElementPtr CreateElement(const Properties& properties);
};

// The same of goods.
struct DisplayableGoodGridView {
  struct Properties {
    int maxPerRow = 0;
    toolkit::Pivot pivot = toolkit::Pivot::Top;
    std::vector<DisplayableGoodObject> goods = {};
    CostButton::LabelStyle style = CostButton::LabelStyle::None;
  };
  static ReactiveViewLayer::ElementPtr CreateElement(const Properties& properties);
};
