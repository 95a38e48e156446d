/*
 * Loads sounds through the BundleManager and sorts them into two maps, one for plain clips and one
 * for templates with an AudioSource. A sound passes through LoadAsset and CacheSound first; once
 * the callback has reported, PopulateSource can copy its settings into a channel's source. All
 * calls share one static store, which grows until Clear unloads the assets and empties it.
 */
#include "client/fx/AudioCache.h"

#include <unordered_map>

#include "client/assets/BundleManager.h"
#include "client/fx/AudioManager.h"
#include "client/kernel/WylLogger.h"
#include "engine/core/NeverDestroyed.h"
#include "engine/scene/SceneObject.h"

namespace WylGameplay::audio {
namespace {

// A cached template: its AudioSource holds the playback settings.
struct PMGAudioSource {
  engine::Ref<engine::AudioSource> AudioSource;
  engine::Ref<AudioClipList> ClipList;  // null if there is only the source's own clip
  AudioRandomIndices m_randomIndices;

  // Each call advances the random order, so repeated plays of one address can give different
  // clips. The index needs a list that is not empty, which CacheSound ensures by storing null for
  // an empty one.
  engine::AudioClip* GetClip() {
    if (!ClipList) return AudioSource->clip.Get();
    return ClipList->Clips[m_randomIndices.getNextIndex()].Get();
  }
};

struct CachedSounds {
  std::unordered_map<std::string, engine::Ref<engine::AudioClip>> m_clips;  // null for addresses that have no asset
  std::unordered_map<std::string, PMGAudioSource> m_sources;
  // Holds each asset that was loaded, even one without a usable sound, so that Clear can unload
  // it.
  std::vector<engine::Held<engine::Object>> m_assets;
};

CachedSounds& Sounds() {
  static engine::NeverDestroyed<CachedSounds> sounds;
  return *sounds;
}

WylCommon::WylLogger& SoundLog() { return WylCommon::WylLogger::GetLogger<AudioManager>(); }

bool CacheSound(const std::string& address, engine::Object* asset) {
  CachedSounds& sounds = Sounds();
  if (asset) sounds.m_assets.emplace_back(asset);
  if (auto* clip = dynamic_cast<engine::AudioClip*>(asset)) {
    sounds.m_clips[address] = clip;
    return true;
  }
  // What is not a clip must be an object with an AudioSource to count as a template.
  const auto* object = dynamic_cast<engine::SceneObject*>(asset);
  if (auto* source = object ? object->Get<engine::AudioSource>() : nullptr) {
    auto* list = object->Get<AudioClipList>();
    const int count = list ? static_cast<int>(list->Clips.size()) : 0;
    sounds.m_sources[address] = {source, count > 0 ? list : nullptr, AudioRandomIndices(count)};
    return true;
  }
  SoundLog().Error("Audio: asset at url=" + address + " not found");
  // The null entry makes LoadAsset find the address next time instead of loading it again.
  sounds.m_clips[address] = nullptr;
  return false;
}

}  // namespace

void AudioCache::LoadAsset(const std::string& address, const Hux::Action<bool>& callback) {
  // The callback runs before LoadAsset returns here, so callers must have their own state ready
  // before the call.
  if (Sounds().m_clips.contains(address) || Sounds().m_sources.contains(address)) return callback(true);
  const BundleManager* bundles = BundleManager::Instance();
  // This failure is not cached, so a later request for the same address tries again.
  if (!bundles || bundles->GetState() != BundleManager::State::Done) {
    SoundLog().Error("Audio: LoadAsset accessing BundleManager before done. url=" + address);
    return callback(false);
  }
  BundleManager::LoadAsync<engine::Object>(
      address, [address, callback](engine::Object* asset) { callback(CacheSound(address, asset)); });
}

void AudioCache::PopulateSource(const AudioConfig& config, const std::string& address, engine::AudioSource& source) {
  source.volume = config.getVolume();
  source.pitch = config.getPitch();
  source.loop = config.loop != 0;
  const auto found = Sounds().m_sources.find(address);
  if (found == Sounds().m_sources.end() || !found->second.AudioSource) {
    source.clip = Sounds().m_clips[address];
    // The source is reused for different sounds, so these settings must be reset, or those of an
    // earlier template would remain.
    source.group.clear();
    source.panStereo = 0;
    source.spatialBlend = 0;
    return;
  }
  const engine::AudioSource& model = *found->second.AudioSource;
  source.clip = found->second.GetClip();
  source.group = model.group;
  // The config and the template combine: volumes 0.5 and 0.8 give 0.4, pitches multiply likewise,
  // and the sound loops if either of them asks for it.
  source.volume *= model.volume;
  source.pitch *= model.pitch;
  source.loop |= model.loop;
  source.panStereo = model.panStereo;
  source.spatialBlend = model.spatialBlend;
}

void AudioCache::Clear() {
  // The list is emptied before the first asset is unloaded.
  for (const auto& asset : std::exchange(Sounds().m_assets, {})) Hux::Assets::Unload(asset.Get());
  Sounds().m_clips.clear();
  Sounds().m_sources.clear();
}

REGISTER_CLASS(AudioClipList, engine::Component);

}  // namespace WylGameplay::audio
