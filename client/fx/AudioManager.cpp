#include "client/fx/AudioManager.h"

namespace WylGameplay {

void AudioManager::Cog_Prepare(WylCommon::CogManager&) { instance_ = this; }
void AudioManager::Cog_Finish(WylCommon::CogManager&) { instance_ = nullptr; }

int AudioManager::Queue(std::string_view, float) { return 0; }
int AudioManager::Queue(const EntityConfig&, std::string_view) { return 0; }
void AudioManager::Stop(int) {}
void AudioManager::StopAll() {}
void AudioManager::SkipTo(int, float) {}
int AudioManager::GetSoundCount(std::string_view) const { return 0; }
void AudioManager::DisableVFXAudio(engine::SceneObject&) {}
void AudioManager::TransitionOut(int) {}
void AudioManager::TransitionIn(const Audio::SnapshotInfo&) {}
void AudioManager::SimEvent_Hear(WylCombatSim::SimContextKnob&, const SimEvent&) {}

}  // namespace WylGameplay
