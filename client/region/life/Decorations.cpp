/*
 * Two independent decorations that do their work and then disable themselves. TintHousingColor
 * colors a house once, when UpdateGameObject is called for its model; Rubble starts below the
 * ground and rises a little each frame until it reaches the surface.
 */
#include "client/region/life/Decorations.h"

#include <algorithm>

#include "client/core/runtime/Util.h"
#include "client/rules/CombatConfigManager.h"
#include "engine/core/Find.h"
#include "engine/core/Time.h"
#include "engine/render/Renderer.h"

REGISTER_CLASS(TintHousingColor, engine::Component);
REGISTER_CLASS(Rubble, engine::Component);

// ---- Houses

void TintHousingColor::UpdateGameObject(const engine::SceneObject& model, std::string_view buildingConfigId) {
  if (auto* tint = model.Get<TintHousingColor>()) tint->init(buildingConfigId);
}

void TintHousingColor::init(std::string_view buildingConfigId) {
  static constexpr std::pair<std::string_view, engine::Color> kColors[] = {
      {"tl_housingA", {0.156f, 0.854f, 0.854f, 1}},
      {"tl_housingB", {0.156f, 0.854f, 0.392f, 1}},
      {"tl_housingC", {0.854f, 0.854f, 0.156f, 1}},
      {"tl_housingD", {0.972f, 0.262f, 0.098f, 1}}};
  // Compares prefixes, so an id such as "tl_housingB_2" gets the color of "tl_housingB". Other ids
  // leave the materials as they are.
  const auto* color =
      engine::FindIf(kColors, [&](const auto& each) { return buildingConfigId.starts_with(each.first); });
  if (color) {
    for (auto* part : Hux::Util::FindAllComponents<engine::Renderer>(Owner().Find("GeoContainer"))) {
      for (const auto& material : part->OwnMaterials()) material->SetColor("_DiffuseColor", color->second);
    }
  }
  SetEnabled(false);
}

// ---- Rubble

void Rubble::OnStart() {
  constexpr float kDepth = 2;
  Owner().SetPosition(Owner().Position() - engine::Vector3(0, kDepth, 0));
}

void Rubble::OnUpdate() {
  constexpr float kSinkSpeedFactor = 0.5f, kDefaultSpeed = 1.5f;  // kDefaultSpeed: until a battle has loaded its config
  const auto* configs = config::CombatConfigManager::Instance();
  // Half the configured speed is used: a DeathSinkSpeed of 2 gives 1 unit per second. At the
  // default 1.5, rubble placed at height 0 starts at -2 and surfaces after about 1.3 seconds.
  const float speed = configs && configs->Data ? configs->Data->DeathSinkSpeed * kSinkSpeedFactor : kDefaultSpeed;
  engine::Vector3 position = Owner().Position();
  // The cap keeps a long frame from lifting the rubble above 0, and lets the test below end the
  // updates.
  position.y = std::min(0.f, position.y + engine::time::FrameTime() * speed);
  Owner().SetPosition(position);
  if (position.y >= 0) SetEnabled(false);
}
