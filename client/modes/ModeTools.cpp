#include "client/modes-extra/ave/data/AvEManager.h"
#include "client/modes-extra/ave/rules/AvEUtils.h"
#include "client/modes/ave/AvEModeInitData.h"
#include "client/modes/GameModeCog.h"
#include "client/progression/campaign/CampaignManager.h"
#include "client/sdk/hub/Hub.h"
#include "engine/core/Log.h"
#include "engine/gui/DevMenu.h"
#include "engine/platform/Platform.h"
#include "engine/render/Device.h"
#include "engine/scene/World.h"

// Shortcuts to game modes, for developers.
namespace WylGameplay {

using engine::DevMenu;

const DevMenu campaign("Modes/Campaign", [] { CampaignManager::OpenCampaign(); });
const DevMenu islands("Modes/Islands", [] {
  const auto* runs = Hux::Zentro::Hub::Find<AvEManager>();
  if (!runs) return;
  const auto run = runs->GetNextEndingAvEData();
  const bool isGuest = run && !AvEUtils::IsLocalPlayerParticipating(*run);  // guests see the map of the first squad
  GameModeCog::TransitionIfPossible(
      GameModeCog::MODE_AVE, isGuest ? engine::Value(AvEModeInitData{run->instanceIds.at(0), {}}) : engine::Value());
});
const DevMenu players("Modes/Players of this device",
                      [] { GameModeCog::TransitionIfPossible(GameModeCog::MODE_USER_SELECT); });
const DevMenu town("Modes/Town", [] { GameModeCog::TransitionIfPossible(GameModeCog::MODE_REGION); });

// Logs what is in memory. To find leaks, compare it before and after entering and leaving a mode a few times.
const DevMenu objects("Log/Objects", [] {
  const auto* device = engine::render::Device::Current();
  engine::log::Info("There are {} objects and {} textures, and {} bytes on the heap",
                    engine::World::Instance().AllObjects(engine::Inactive::Included).size(),
                    device ? device->CountTextures() : 0, engine::platform::GetMemory().allocated);
});

}  // namespace WylGameplay
