#include "client/combat/view/HealthBarView.h"

#include "client/army/commanders/ClientCommanderUtils.h"
#include "client/ui/kit/StyleGuide.h"

using ReactiveViewLayer::ViewContext;

ReactiveViewLayer::ElementPtr HealthBarView::Element(std::string id, Type type, float health) {
  const bool isTurret = type == Type::Turret;
  auto bar = ViewContext::Prefab(
      std::move(id),
      isTurret ? "UI/SharedComponents/Widgets/TurretHealthWidget" : "UI/SharedComponents/Widgets/CommanderHealthWidget",
      ViewContext::GOP().SetIsRendering(isTurret || health < 1).SetProgressBar(health));
  const engine::Color color = health < 1 ? ClientCommanderUtils::HealthColor(health) : StyleGuide::green();
  bar->Add(ViewContext::Bind("Foreground", ViewContext::GOP().SetWidgetColor(color)));
  return bar;
}
