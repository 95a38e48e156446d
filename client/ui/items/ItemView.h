#pragma once

#include <string>
#include <vector>

#include "client/ui/items/CostButton.h"
#include "client/ui/view/ViewComponent.h"
#include "toolkit/core/Widget.h"

struct ItemViewProperties : ReactiveViewLayer::GameObjectProperties {
  using Selected = Hux::Action<const ItemViewProperties&>;

  CostButton::InitData initData;
  Hux::Action<const engine::Vector3&> onPositionChanged;  // called every frame with the world position
  Selected OverrideOnSelected;                            // replaces the explanation that a tap opens
  bool hideCTA = false;                                   // the explanation has no buttons
  bool disableFinder = false;                             // the explanation has no link to more of the good
};

// Shows a good within a view: root->Add(ItemView::ElementAsReward("Reward", reward)).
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
  void ComponentWillUpdate(const Properties& newProps) override { ApplyProperties(newProps); }

 private:
  void ApplyProperties(const Properties& newProps);
  void OnCostItemChanged(CostButton* item);
  void InitializeItem();
  void ListenToTaps();
  void NotifyPosition();
  void OnSelected(engine::SceneObject*);
  void OnGoto(CostButton* item);

  ReactiveViewLayer::Child<CostButton> costItem{this, "CostItem", &ItemView::OnCostItemChanged};
  CostButton::InitData data_;  // `props->initData`, completed by CostItemFactory
  CostButton::ResourceType resourceType = CostButton::ResourceType::None;
};

// Creates a grid of rewards or costs.
struct CostItemGridView {
  struct Properties {
    int maxPerRow = 0;  // 0: a single row
    toolkit::Pivot pivot = toolkit::Pivot::Top;
    std::vector<RedeemerObject> lootList = {};
    CostButton::LabelStyle style = CostButton::LabelStyle::None;
    bool hideCTA = false;
  };
  static ReactiveViewLayer::ElementPtr CreateElement(const Properties& properties);
};

struct DisplayableGoodGridView {
  struct Properties {
    int maxPerRow = 0;
    toolkit::Pivot pivot = toolkit::Pivot::Top;
    std::vector<DisplayableGoodObject> goods = {};
    CostButton::LabelStyle style = CostButton::LabelStyle::None;
  };
  static ReactiveViewLayer::ElementPtr CreateElement(const Properties& properties);
};
