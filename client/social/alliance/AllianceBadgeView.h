#pragma once

#include <cstdint>
#include <optional>

#include "client/social/alliance/AllianceStore.h"
#include "client/ui/view/ViewComponent.h"

struct AllianceBadgeViewProps : ReactiveViewLayer::GameObjectProperties {
  std::optional<std::int64_t> aid;      // the alliance whose badge is shown, or ...
  std::optional<std::int32_t> badgeId;  // ... the badge itself
  int width = 0;                        // 0: as wide as the parent widget
};

// The badge of an alliance, for use in views. An alliance that is not known yet is fetched:
//
//   root->Add(Bind("Icon"))->Add(AllianceBadgeView::Element({.aid = aid}));
class AllianceBadgeView : public ReactiveViewLayer::View<AllianceBadgeViewProps> {
 public:
  static ReactiveViewLayer::ElementPtr Element(Properties props);

  ReactiveViewLayer::ElementPtr Render() override { return GetComponentRoot(); }
  void ComponentDidMount() override { Show(); }
  void ComponentDidUpdate() override { Show(); }

 private:
  void Show();

  ReactiveViewLayer::FromStore<AllianceStore> alliances{this};
};
