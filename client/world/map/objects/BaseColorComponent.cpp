#include "client/world/map/objects/BaseColorComponent.h"

#include "client/region/data/BaseData.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/world/map/objects/ColorLookup.h"
#include "client/world/map/objects/WorldViewUtils.h"
#include "engine/core/Log.h"
#include "engine/render/Renderer.h"

void WMColorComponent::UpdateColor(ColorState state) {
  if (state == colorState) return;
  colorState = state;
  if (!localColorGO) {
    return engine::log::Error(
        "BaseColorComponent on GO={} has no localColorGO: its template must say which part has the house's colour",
        ObjectName());
  }
  auto* renderer = localColorGO->Get<engine::Renderer>();
  if (!renderer) return engine::log::Error("renderer == null go={}", localColorGO->Name());
  if (renderer->OwnMaterials().empty()) return;
  engine::Material& material = *renderer->OwnMaterials().back();
  if (state == ColorState::Enemy) return material.DisableKeyword("_ENABLE_HOUSE_COLOR");
  const ColorLookup& colors = ColorLookup::Instance();
  material.EnableKeyword("_ENABLE_HOUSE_COLOR");
  material.SetColor("_HouseColor", state == ColorState::Player ? colors.HPlayerColour : colors.HAllyColour);
}

WMColorComponent::ColorState WMColorComponent::FriendOrEnemy(std::int64_t allianceId) {
  return WorldViewUtils::IsAlly(allianceId) ? ColorState::Friend : ColorState::Enemy;
}

WMColorComponent::ColorState WMColorComponent::StateOf(std::int64_t uid, std::int64_t allianceId) {
  return uid == LocalPlayerUtils::uid() ? ColorState::Player : FriendOrEnemy(allianceId);
}

void WMColorComponent::Remember(engine::MadeState& made) {
  Component::Remember(made);
  made.Add([this, state = colorState] { UpdateColor(state); });
}

void BaseColorComponent::SetState(std::string_view baseId, std::int64_t allianceId) {
  const bool isHome = LocalPlayerUtils::HasBase() && LocalPlayerUtils::HomeBase()->baseId == baseId;
  UpdateColor(isHome ? ColorState::Player : FriendOrEnemy(allianceId));
}

REGISTER_CLASS(WMColorComponent, engine::Component);
REGISTER_CLASS(BaseColorComponent, WMColorComponent);
