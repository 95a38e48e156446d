/*
 * Builds the bar as a prefab whose progress shows the health and tints its "Foreground" child by
 * the same value.
 */
#include "client/combat/view/HealthBarView.h"

#include "client/army/commanders/ClientCommanderUtils.h"

using ReactiveViewLayer::ViewContext;

ReactiveViewLayer::ElementPtr HealthBarView::Element(std::string id, Type type, float health) {
  const bool isTurret = type == Type::Turret;
  // A commander's bar at health 1 is built but not rendered.
  auto bar = ViewContext::Prefab(
      std::move(id),
      isTurret ? "UI/SharedComponents/Widgets/TurretHealthWidget" : "UI/SharedComponents/Widgets/CommanderHealthWidget",
      ViewContext::GOP().SetIsRendering(isTurret || health < 1).SetProgressBar(health));
  bar->Add(
      ViewContext::Bind("Foreground", ViewContext::GOP().SetWidgetColor(ClientCommanderUtils::HealthColor(health))));
  return bar;
}
