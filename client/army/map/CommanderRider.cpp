/*
 * Shows a commander on a mount by setting the mesh on its saddle, which is searched for among
 * inactive parts too. A mount without a saddle stays as it is.
 */
#include "client/army/map/CommanderRider.h"

#include <string>

#include "engine/assets/Resources.h"
#include "engine/render/MeshFilter.h"

REGISTER_CLASS(CommanderRider, engine::Component);

void CommanderRider::SetRider(const engine::SceneObject& mount, std::string_view commanderId) {
  const auto* saddle = mount.GetInChildren<CommanderRider>(engine::Inactive::Included);
  if (!saddle) return;
  saddle->Owner().GetOrAdd<engine::MeshFilter>().mesh =
      commanderId.empty() ? nullptr : engine::resources::Find<engine::Mesh>("Riders/" + std::string(commanderId));
}
