/*
 * Shows the owner's color by swapping the last material of a part and setting the color on its
 * renderer. SetState turns ids into a ColorState, and UpdateColor applies it if it differs from
 * the current one. The materials stay shared between objects, as the color itself lies in each
 * renderer's property block.
 */
#include "client/world/map/objects/BaseColorComponent.h"

#include <unordered_map>

#include "client/region/data/BaseData.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/world/map/objects/ColorLookup.h"
#include "client/world/map/objects/WorldViewUtils.h"
#include "engine/core/Log.h"
#include "engine/core/NeverDestroyed.h"
#include "engine/render/Renderer.h"

// Returns a copy of the material that shows the owner's color. All objects with that material share the copy, whatever
// their color, so that they can be drawn together.
static const engine::Held<engine::Material>& WithHouseColor(const engine::Held<engine::Material>& plain) {
  // By the instance id of the plain material.
  static engine::NeverDestroyed<std::unordered_map<int, engine::Held<engine::Material>>> versions;
  // A new key gets an empty entry, which is filled once and then kept. References into an
  // unordered_map survive later insertions, so the entry can be returned by reference.
  auto& version = (*versions)[plain->InstanceId()];
  if (!version) {
    version = engine::MakeAsset<engine::Material>(*plain);
    version->EnableKeyword("_ENABLE_HOUSE_COLOR");
    version->enableInstancing = true;
  }
  return version;
}

void WMColorComponent::UpdateColor(ColorState state) {
  // The state starts as Enemy by default, so a first call with Enemy leaves the template's
  // material untouched.
  if (state == colorState) return;
  colorState = state;
  if (!localColorGO) {
    return engine::log::Error(
        "BaseColorComponent on GO={} has no localColorGO: its template must say which part shows the owner's color",
        ObjectName());
  }
  auto* renderer = localColorGO->Get<engine::Renderer>();
  if (!renderer) return engine::log::Error("renderer == null go={}", localColorGO->Name());
  std::vector<engine::Held<engine::Material>> materials = renderer->SharedMaterials();
  if (materials.empty()) return;
  // Taken once, before the first swap: afterwards the last material may be the colored copy, which
  // must not be mistaken for the plain one.
  if (!originalMaterial_) originalMaterial_ = materials.back();
  const bool isPlain = state == ColorState::Enemy;
  materials.back() = isPlain ? originalMaterial_ : WithHouseColor(originalMaterial_);
  renderer->SetSharedMaterials(std::move(materials));
  const ColorLookup& colors = ColorLookup::Instance();
  engine::PropertyBlock color;
  color.SetColor("_HouseColor", state == ColorState::Player ? colors.HPlayerColour : colors.HAllyColour);
  // An enemy gets no block, so the color chosen above has no effect then.
  renderer->SetPropertyBlock(isPlain ? nullptr : &color);
}

WMColorComponent::ColorState WMColorComponent::FriendOrEnemy(std::int64_t allianceId) {
  return WorldViewUtils::IsAlly(allianceId) ? ColorState::Friend : ColorState::Enemy;
}

WMColorComponent::ColorState WMColorComponent::GetColorState(std::int64_t uid, std::int64_t allianceId) {
  return uid == LocalPlayerUtils::uid() ? ColorState::Player : FriendOrEnemy(allianceId);
}

void WMColorComponent::Remember(engine::InitialState& initialState) {
  Component::Remember(initialState);
  // Goes through UpdateColor, so that the material returns along with the state.
  initialState.Add([this, state = colorState] { UpdateColor(state); });
}

void BaseColorComponent::SetState(std::string_view baseId, std::int64_t allianceId) {
  // HasBase is asked first, so that HomeBase is read only for a player who has one.
  const bool isHome = LocalPlayerUtils::HasBase() && LocalPlayerUtils::HomeBase()->baseId == baseId;
  UpdateColor(isHome ? ColorState::Player : FriendOrEnemy(allianceId));
}

REGISTER_CLASS(WMColorComponent, engine::Component);
REGISTER_CLASS(BaseColorComponent, WMColorComponent);
