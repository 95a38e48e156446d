#pragma once

#include <cstdint>
#include <string>

#include "client/ui/view/ViewComponent.h"
#include "toolkit/text/Label.h"

struct SacredSiteNodeProperties : ReactiveViewLayer::GameObjectProperties {
  bool isLarge = false;
  int cpIndex = -1;  // the outpost, from 0 to 5; -1: the site
  bool isRendering = true;
};

// A sacred site and its outposts as a small picture, in which one of them shines.
class SacredSiteNodeLocaitonView : public ReactiveViewLayer::View<SacredSiteNodeProperties> {
 public:
  static constexpr int kMaxControlPoints = 6;

  ReactiveViewLayer::ElementPtr Render() override;
};

struct GotoSacredSiteProperties : ReactiveViewLayer::GameObjectProperties {
  std::string description;     // the id of a text
  std::int64_t opensInTs = 0;  // when the next one opens, in milliseconds; 0: nobody knows
};

// Tells, in a dialog, that there is no sacred site to go to now.
class GotoSacredSiteView : public ReactiveViewLayer::View<GotoSacredSiteProperties> {
 public:
  static void Open(const std::string& item, std::int64_t opensInTs);  // for which the player wants to go there

  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;

 private:
  void Tick();

  ReactiveViewLayer::Child<toolkit::Label> timer{this, "TimingLabel"};
};
