#include "client/rules/SpecialPowerConfigManager.h"

#include "client/assets/Assets.h"
#include "client/rules/data/EntityRows.h"
#include "engine/scene/SceneObject.h"

void SpecialPowerConfigManager::CreateFlyThrough(const FlyThroughData& data, const EntityConfig& unit,
                                                 const engine::Vector3& position) const {
  const std::string name(getClientData(unit.id)["FlyThroughPrefab"].Text());
  const auto* prefab = name.empty() ? nullptr : Hux::Assets::Load<engine::SceneObject>(name);
  if (prefab) prefab->Instantiate(position, engine::kNoRotation)->Send("InitFlyThrough", data);
}

engine::SceneObject* SpecialPowerConfigManager::CreateCursor(const EntityConfig& unit) const {
  const engine::Json data = getClientData(unit.id);
  const std::string name(data["CursorPrefab"].Text());
  const auto* prefab = name.empty() ? nullptr : Hux::Assets::Load<engine::SceneObject>(name);
  if (!prefab) return nullptr;
  engine::SceneObject* cursor = prefab->Instantiate();
  const auto edge = [&data](const char* name) { return static_cast<float>(data[name].Number(1)); };
  cursor->SetLocalScale({edge("CursorWidth"), 1, edge("CursorLength")});
  return cursor;
}
