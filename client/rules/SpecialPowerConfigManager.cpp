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
