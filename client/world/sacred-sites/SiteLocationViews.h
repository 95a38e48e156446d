#pragma once

#include <cstdint>
#include <string>

#include "client/ui/view/ViewComponent.h"
#include "toolkit/text/Label.h"

struct SacredSiteNodeProperties : ReactiveViewLayer::GameObjectProperties {
  bool isLarge = false;
  int cpIndex = -1;  // control point, from 0 to 5; -1: the site itself
  bool isRendering = true;
};

// A small picture of a sacred site and its control points, which highlights the site or one of the points.
class SacredSiteNodeLocaitonView : public ReactiveViewLayer::View<SacredSiteNodeProperties> {
 public:
  static constexpr int kMaxControlPoints = 6;

  ReactiveViewLayer::ElementPtr Render() override;
};

struct GotoSacredSiteProperties : ReactiveViewLayer::GameObjectProperties {
  std::string description;     // localization id
  std::int64_t opensInTs = 0;  // time when the next site opens, in milliseconds; 0: unknown
};

// A dialog that says that there is no sacred site to go to at the moment.
class GotoSacredSiteView : public ReactiveViewLayer::View<GotoSacredSiteProperties> {
 public:
  static void Open(const std::string& item, std::int64_t opensInTs);  // `item`: what the player was looking for

  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;

 private:
  void Tick();

  ReactiveViewLayer::Child<toolkit::Label> timer{this, "TimingLabel"};
};
