/*
 * Gathers the sounds requested during a frame in m_events, then shares out a fixed set of channels
 * among them in OnLateUpdate, the most important first. Each request gets an id from one counter,
 * and Stop and SkipTo use it to find the sound whether it still waits in the queue or already has
 * a channel. The queue is emptied every time it is processed, so a sound that gets no channel is
 * dropped and not tried again later.
 */
#include "client/fx/AudioManagerBehavior.h"

#include <algorithm>

#include "client/fx/AudioManager.h"
#include "client/kernel/WylLogger.h"
#include "client/rules/data/AudioRows.h"
#include "client/rules/data/RulesFacade.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/view/Dispatcher.h"
#include "engine/core/Find.h"
#include "engine/scene/SceneObject.h"

namespace WylGameplay::audio {

REGISTER_CLASS(AudioManagerBehavior, engine::Component);

using ReactiveViewLayer::Dispatcher;

// Returns the sound's variant for the player's faction if there is one, otherwise the common sound.
static const AudioConfig* FindSound(std::string_view id) {
  const Rules* rules = RulesFacade::Instance().rules;
  if (!rules) return nullptr;  // the game is still starting
  const AudioConfig* factionConfig = rules->AudioConfig.Find(fmt::format("{}_{}", id, LocalPlayerUtils::Faction()));
  const AudioConfig* config = factionConfig ? factionConfig : rules->AudioConfig.Find(id);
  if (!config) {
    WylCommon::WylLogger::GetLogger<AudioManager>().Error(
        fmt::format("Audio: config id={} with and without _Tehlani or _Kovant not known", id));
  }
  return config;
}

void AudioManagerBehavior::OnCreate() {
  // All channels are made here and none are added later, so pointers into the vector stay valid.
  m_channels.reserve(MAX_CHANNELS);
  while (m_channels.size() < MAX_CHANNELS) m_channels.emplace_back(Owner().Add<engine::AudioSource>());
  Dispatcher::RegisterHandler(this, &AudioManagerBehavior::HandleSettingsChanged);
}

void AudioManagerBehavior::OnDestroy() {
  Dispatcher::UnregisterHandler(this, &AudioManagerBehavior::HandleSettingsChanged);
}

int AudioManagerBehavior::Queue(std::string_view configId, float stereoPan) {
  // Counting starts at 1, which keeps 0 free to mean "no sound". A rejected request uses up a
  // number too.
  const int id = ++m_eventId;
  const AudioConfig* config = FindSound(configId);
  if (!config) return 0;
  if (!(config->music == 1 ? SettingsUtils::IsMusicEnabled() : SettingsUtils::IsSoundFXEnabled())) return 0;
  m_events.push_back({id, config, stereoPan});
  return id;
}

void AudioManagerBehavior::OnLateUpdate() {
  if (m_events.empty()) return;
  // Highest priority first; the stable sort keeps requests of equal priority in the order they
  // came. With 9 sounds of priority 1 and 4 of priority 2 on ten free channels, all 4 play and 6
  // of the 9.
  std::ranges::stable_sort(m_events, std::greater(), [](const AudioEvent& event) { return event.config->priority; });
  for (const AudioEvent& event : m_events) {
    if (AudioChannel* channel = getFreeChannel(*event.config)) channel->playEvent(event);
  }
  m_events.clear();
}

// A sound at its own limit `max` replaces its oldest copy, even if other channels are free; below
// 1, `max` sets no limit. Otherwise it takes a free channel, or one whose sound matters less. The
// channel is stopped before it is returned, ready for playEvent.
AudioChannel* AudioManagerBehavior::getFreeChannel(const AudioConfig& config) {
  if (config.url.empty() || !config.willPlay()) return nullptr;
  AudioChannel* oldest = nullptr;
  int count = 0;
  for (AudioChannel& channel : m_channels) {
    if (config.max < 1 || !channel.isPlaying(config)) continue;
    ++count;
    // Starting from LOADING with a strict comparison means that a copy still loading is never
    // chosen. If all copies are loading, `oldest` stays null and the new request is dropped.
    const auto started = oldest ? oldest->Started() : AudioChannel::LOADING;
    if (channel.Started() < started) oldest = &channel;
  }
  const bool isFull = config.max >= 1 && count >= config.max;
  AudioChannel* free = engine::FindIf(m_channels, &AudioChannel::canPlay);
  if (!isFull && free) return free;
  AudioChannel* replacedChannel = isFull ? oldest : getChannelForStopping(config);
  if (replacedChannel) replacedChannel->stop();
  return replacedChannel;
}

// Picks the lowest priority and, among equals, the earliest start. The sound must be strictly more
// important to replace it: priority 2 displaces 1, but 1 does not displace 1.
AudioChannel* AudioManagerBehavior::getChannelForStopping(const AudioConfig& config) {
  const auto rank = [](const AudioChannel& channel) { return std::pair(channel.Priority(), channel.Started()); };
  const auto lowest = std::ranges::min_element(m_channels, {}, rank);
  return lowest != m_channels.end() && lowest->Priority() < config.priority ? &*lowest : nullptr;
}

AudioChannel* AudioManagerBehavior::FindChannel(int id) {
  return id == 0 ? nullptr : engine::Find(m_channels, id, &AudioChannel::Id);
}

void AudioManagerBehavior::Stop(int id) {
  // Removes a request that has no channel yet, or it would still start in this frame's
  // OnLateUpdate.
  std::erase_if(m_events, [id](const AudioEvent& event) { return event.id == id; });
  if (AudioChannel* channel = FindChannel(id)) channel->stop();
}

void AudioManagerBehavior::StopAll() {
  m_events.clear();
  for (AudioChannel& channel : m_channels) channel.stop();
}

void AudioManagerBehavior::SkipTo(int eventId, float time) {
  if (AudioChannel* channel = FindChannel(eventId)) channel->skipTo(time);
  // A sound that still waits has no channel to move, so the time is kept in its event.
  if (AudioEvent* event = engine::Find(m_events, eventId, &AudioEvent::id)) event->time = time;
}

int AudioManagerBehavior::GetSoundCount(std::string_view configId) const {
  return static_cast<int>(
      std::ranges::count_if(m_events, [&](const AudioEvent& event) { return event.config->id == configId; }));
}

void AudioManagerBehavior::HandleSettingsChanged(const SettingsUtils::SettingsChanged&) {
  const bool music = SettingsUtils::IsMusicEnabled();
  const bool sfx = SettingsUtils::IsSoundFXEnabled();
  for (AudioChannel& channel : m_channels) channel.settingsUpdated(music, sfx);
}

}  // namespace WylGameplay::audio
