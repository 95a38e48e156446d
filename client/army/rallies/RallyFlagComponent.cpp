/*
 * Places a flag model in the world and gives it the material named in its alliance's data. Each
 * mount and update sets position and scale directly, while the material follows when the alliance
 * lookup answers.
 */
#include "client/army/rallies/RallyFlagComponent.h"

#include "client/assets/BundleManager.h"
#include "client/sdk/social/Alliance.h"
#include "client/social/AllianceUtils.h"
#include "engine/render/Renderer.h"

static void SetFlagMaterial(engine::SceneObject& flag, const Hux::Zentro::Alliance& alliance) {
  const std::string materialPath(alliance.data["tex"].Text());
  engine::Held<engine::Material> material =
      materialPath.empty() ? nullptr : BundleManager::Load<engine::Material>(materialPath);
  // Without a path or a loaded material the flag keeps the materials it has.
  if (!material) return;
  std::vector<engine::Renderer*> parts;
  flag.GetAllInChildren(parts);
  for (engine::Renderer* part : parts) part->SetSharedMaterials({material});
}

void RallyFlagComponent::UpdateFromProps() {
  refGameObject->SetPosition(props->worldPos);
  refGameObject->SetLocalScale(engine::Vector3(2));
  AllianceUtils::GetAlliance(props->aid,
                             [flag = refGameObject](const std::shared_ptr<Hux::Zentro::Alliance>& alliance) {
                               // Either may be null when the answer arrives.
                               if (flag && alliance) SetFlagMaterial(*flag, *alliance);
                             });
}
