/*
 * Creates the effects of special powers from prefabs that a unit's client data name. Both methods
 * look up the prefab through PrefabIn and do nothing more if there is none.
 */
#include "client/rules/SpecialPowerConfigManager.h"

#include "client/assets/Assets.h"
#include "client/rules/data/EntityRows.h"
#include "engine/scene/SceneObject.h"

static const engine::SceneObject* PrefabIn(const engine::Json& clientData, std::string_view member) {
  // An empty name means that the power has no such prefab, so nothing is loaded.
  const std::string name(clientData[member].Text());
  return name.empty() ? nullptr : Hux::Assets::Load<engine::SceneObject>(name);
}

void SpecialPowerConfigManager::CreateFlyThrough(const FlyThroughData& data, const EntityConfig& unit,
                                                 const engine::Vector3& position) const {
  const auto* prefab = PrefabIn(getClientData(unit.id), "FlyThroughPrefab");
  if (prefab) prefab->Instantiate(position, engine::kNoRotation)->Send("InitFlyThrough", data);
}

engine::SceneObject* SpecialPowerConfigManager::CreateCursor(const EntityConfig& unit) const {
  const engine::Json data = getClientData(unit.id);
  const auto* prefab = PrefabIn(data, "CursorPrefab");
  if (!prefab) return nullptr;
  engine::SceneObject* cursor = prefab->Instantiate();
  // A missing edge counts as 1. The height is 1 in any case.
  const auto edge = [&data](const char* name) { return static_cast<float>(data[name].Number(1)); };
  cursor->SetLocalScale({edge("CursorWidth"), 1, edge("CursorLength")});
  return cursor;
}
