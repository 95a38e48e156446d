/*
 * Runs AudioManager with a real component, channels and bundles, on small clips written to test
 * files and an output that opens no device. The fixture prepares the cogs by hand. Tests then
 * queue sounds and call Heard, which runs one frame and names the clips playing after it, in
 * channel order. Since OnLateUpdate hands out channels by priority, that order also shows which
 * sound was served first. Switch changes a setting and announces it, as tests of music, ambience
 * and positional sounds need.
 */
#include "client/fx/AudioManager.h"

#include <gmock/gmock.h>

#include "client/assets/BundleManager.h"
#include "client/assets/BundleTest.h"
#include "client/fx/AudioAmbience.h"
#include "client/fx/AudioCache.h"
#include "client/fx/AudioClick.h"
#include "client/fx/AudioCombatMusic.h"
#include "client/fx/AudioEventHandler.h"
#include "client/fx/AudioMusic.h"
#include "client/fx/PositionalAudio.h"
#include "client/kernel/ApparatusForTest.h"
#include "client/kernel/CogManager.h"
#include "client/rules/data/DataForTest.h"
#include "client/rules/data/EntityRows.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/view/Dispatcher.h"
#include "client/world/render/DeveloperSettings.h"
#include "engine/audio/AudioMixer.h"
#include "engine/audio/AudioSource.h"
#include "engine/audio/Output.h"

namespace WylGameplay {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// The rows differ in what the tests compare: step, shot and horn rise in priority from 1 to 3, and
// horn and slow allow one copy at a time. Most loop, so that they still sound in later frames.
// "silence" has no url, and "lost" names a clip that is never written.
constexpr std::string_view kSounds = R"({
  "ui_generic_click": {"id": "ui_generic_click", "url": ["Click"]},
  "step": {"id": "step", "url": ["Step"], "priority": 1, "loop": 1},
  "shot": {"id": "shot", "url": ["Shot"], "priority": 2, "loop": 1},
  "horn": {"id": "horn", "url": ["Horn"], "priority": 3, "loop": 1, "max": 1},
  "slow": {"id": "slow", "url": ["slow"], "loop": 1, "max": 1},
  "silence": {"id": "silence", "url": []},
  "lost": {"id": "lost", "url": ["Nowhere"]},
  "song": {"id": "song", "url": ["Song"], "music": 1},
  "song_Kovant": {"id": "song_Kovant", "url": ["Song"], "music": 1, "priority": 7},
  "night": {"id": "night", "url": ["Night"], "loop": 1}
})";
// The first music set is empty on purpose: MusicFollowsTheBattle hears sounds only if the last set
// is chosen.
constexpr std::string_view kBalance = R"({
  "TransitionOutMix": {"Snapshot": "Quiet", "Transition": 1}, "MixerUrl": "Mixer",
  "CombatMusicSets": [{}, {"Intro": "horn", "Shepard": "shot", "Main": "song", "BackgroundDay": "night"}]
})";

struct AudioManagerTest : Hux::BundleTest, WylCommon::ApparatusForTest {
  AudioManagerTest() {
    for (const char* clip : {"Click", "Step", "Shot", "Horn", "Tune", "Night"}) {
      Write(fmt::format("sounds/{}.json", clip), kTone);
    }
    // The song is a template whose clip is Tune, so Heard reports "Tune" for "song". The template
    // also brings its own loop, volume and group.
    Write("templates/Song.json", R"({"AudioSource": {"clip": "Tune", "loop": true, "volume": 0.5, "group": "Music"}})");
    Write("data/Mixer.json", R"({"AudioMixer": {"snapshots": {"Quiet": {"Music": 0}}}})");
    // This clip exists only inside a bundle, so it has to be loaded first and cannot start in the
    // frame that requests it.
    WriteBundle("assets/web.bundle", {{"sounds/slow.json", std::string(kTone)}});
    Write("assets/bundles.manifest",
          R"({"bundles": [{"name": "web", "location": "web.bundle", "addressables": ["slow"]}]})");
    auto* bundleManager = engine::SceneObject::Create("Bundles")->Add<BundleManager>();
    bundleManager->Begin();
    // Frames must run until the manifest is read; otherwise "slow" would not yet be known as an
    // address.
    EXPECT_TRUE(Until(world, [&] { return bundleManager->GetState() == BundleManager::State::Done; }));

    // Registered before AudioManager is prepared, because Cog_Prepare attaches itself to this
    // dispatcher.
    cogs.CogMgr_RegisterCog<SimEventDispatcher>(WylCommon::WANT_None);
    cogs.CogMgr_RegisterCog<AudioManager>(WylCommon::WANT_MainUpdates);
    cogs.CogMgr_GetCog<AudioManager>()->Cog_Prepare(cogs);
  }
  ~AudioManagerTest() override {
    audio().Cog_Finish(cogs);
    // The cache outlives the fixture, so it is emptied to keep clips from reaching the next test.
    audio::AudioCache::Clear();
  }

  WylCommon::ICog* Apparatus_FindModule(Wyl::CCDT::CogId id) override { return cogs.CogMgr_FindCog(id); }

  AudioManager& audio() { return *AudioManager::GetInstance(); }
  // Runs a frame, and returns the clips that play after it.
  std::vector<std::string> Heard(float seconds = 0.01f) {
    // The order matters: the tick may stop faded music, the frame then gives channels to queued
    // sounds, and the output finally advances them by `seconds`. A clip that does not loop and
    // ends within that time is no longer listed.
    audio().Cog_UpdateTickMain(cogs, seconds);
    world.RunFrame();
    output.Update(seconds);
    std::vector<std::string> names;
    for (const auto* source : Sources()) {
      if (source->IsPlaying()) names.push_back(source->clip->Name());
    }
    return names;
  }
  // All sources sit on the one object made by Cog_Prepare, one for each channel, so an index here
  // is a channel's index.
  static std::vector<engine::AudioSource*> Sources() {
    std::vector<engine::AudioSource*> sources;
    engine::World::Instance().Find("AudioManager")->AppendAll(sources);
    return sources;
  }
  // A positive id proves only that the request was accepted; whether it is heard is decided in the
  // next frame.
  void Queue(std::string_view id, int times) {
    for (int i = 0; i < times; ++i) EXPECT_GT(audio().Queue(id), 0);
  }
  void Switch(std::string_view setting, bool isOn) {
    // The preference has to change before the message goes out, since handlers read the settings
    // while it is dispatched.
    PlayerProfileManager::SetPreference(setting, isOn);
    ReactiveViewLayer::Dispatcher::Dispatch(SettingsUtils::SettingsChanged());
  }

  static constexpr std::string_view kTone = R"({"beat": 1, "parts": [{"notes": "A4*2"}]})";
  // The raider has a sound for dying only, and the wall has no AudioSet, which covers both quiet
  // ways to get 0.
  const DataForTest data{{"AudioConfig.json", kSounds},
                         {"audio.json", kBalance},
                         {"EntitySetupConfigs.json", R"({"raider": {"AudioSet": "raider"}, "wall": {}})"},
                         {"AudioSetConfig.json", R"({"raider": {"id": "raider", "die": "shot"}})"},
                         {"CombatStateConfig.json", R"({"usual": {"id": "usual", "PreviewSeconds": 10}})"}};
  engine::audio::Output output{/*opensDevice=*/false, {}};
  PlayerProfileManager profile;
  // Declared last, so the cogs are destroyed before the data, output and profile.
  WylCommon::CogManager cogs{*this};
};

TEST_F(AudioManagerTest, GivesTheChannelsToTheMostImportantSounds) {
  Queue("step", 9);
  Queue("shot", 4);
  EXPECT_EQ(audio().GetSoundCount("step"), 9);
  const auto count = [](const std::vector<std::string>& names, std::string_view name) {
    return std::ranges::count(names, name);
  };
  // 13 requests compete for 10 channels: the 4 shots go first, and 6 of the 9 steps fill the rest.
  auto heard = Heard();
  EXPECT_EQ(heard.size(), 10u);
  EXPECT_EQ(count(heard, "Shot"), 4);
  EXPECT_EQ(audio().GetSoundCount("step"), 0);

  Queue("step", 1);  // does not replace a sound of the same priority
  Queue("shot", 1);
  const int first = audio().Queue("horn");
  Queue("horn", 1);  // only one may play at a time
  // All channels are busy, so the horn and the shot each take one from a step, which leaves 6 - 2
  // = 4. The second horn takes the first one's channel.
  heard = Heard();
  EXPECT_EQ(count(heard, "Step"), 4);
  EXPECT_EQ(count(heard, "Horn"), 1);
  // The second horn has replaced this one, so the old id matches no channel and the horn goes on.
  audio().Stop(first);
  EXPECT_EQ(count(Heard(), "Horn"), 1);
  audio().StopAll();
  EXPECT_THAT(Heard(), IsEmpty());
}

TEST_F(AudioManagerTest, StaysSilentIfThereIsNothingToPlay) {
  EXPECT_EQ(audio().Queue("unheard of"), 0);
  EXPECT_THAT(log.TakeText(),
              testing::HasSubstr("Audio: config id=unheard of with and without _Tehlani or _Kovant not known"));
  // Both ids are valid, because Queue checks the row and not its clip. The empty url is turned
  // away when channels are given out, the missing clip when it is loaded.
  Queue("silence", 1);
  Queue("lost", 1);
  EXPECT_THAT(Heard(), IsEmpty());
  EXPECT_THAT(log.TakeText(), testing::HasSubstr("Audio: asset at url=Nowhere not found"));
  // A missing clip is reported only the first time, so repeated requests do not flood the log.
  Queue("lost", 1);
  EXPECT_THAT(Heard(), IsEmpty());
  EXPECT_EQ(log.TakeText(), "");

  const auto setUp = [](std::string id) {
    EntityConfig entity;
    entity.id = std::move(id);
    return entity;
  };
  EXPECT_GT(audio().Queue(setUp("raider"), AudioSetConfig::EVENT_DIE), 0);
  EXPECT_EQ(audio().Queue(setUp("raider"), AudioSetConfig::EVENT_HIT), 0);
  EXPECT_EQ(audio().Queue(setUp("wall"), AudioSetConfig::EVENT_HIT), 0);
  EXPECT_EQ(log.TakeText(), "");
  EXPECT_EQ(audio().Queue(setUp("ghost"), AudioSetConfig::EVENT_HIT), 0);
  EXPECT_THAT(log.TakeText(), testing::HasSubstr("Audio: can't find EntitySetupConfig=ghost"));

  DeveloperSettings::Instance().disableAudio = true;
  EXPECT_EQ(audio().Queue("step"), 0);
  // The settings object is shared by the whole process, so leaving this on would silence later
  // tests.
  DeveloperSettings::Instance().disableAudio = false;
}

TEST_F(AudioManagerTest, LateClipPlaysOnlyIfStillWanted) {
  const int stopped = audio().Queue("slow");
  ASSERT_THAT(Heard(), IsEmpty()) << "a clip from a bundle must not play before it has loaded";
  Queue("slow", 1);  // only one may play at a time, and the first is still loading
  Heard();
  // Stopping during the load must also cancel the start that would follow it, and must free the
  // single place that "slow" allows.
  audio().Stop(stopped);
  Queue("slow", 1);
  EXPECT_TRUE(Until(world, [&] { return !Heard().empty(); }));
  // Exactly one copy may sound: a second would mean that the stopped request started after all.
  for (int frames = 0; frames < 20; ++frames) ASSERT_THAT(Heard(), ElementsAre("slow"));
}

TEST_F(AudioManagerTest, PlaysFromGivenTimeAndSide) {
  const int id = audio().Queue("step");
  audio().SkipTo(id, 2.5f);  // wraps around, because the clip lasts for 2.1 seconds
  audio().Queue("shot", -0.5f);
  // The shot has the higher priority, so it gets the first channel although the step was queued
  // earlier.
  EXPECT_THAT(Heard(), ElementsAre("Shot", "Step"));
  EXPECT_EQ(Sources()[0]->panStereo, -0.5f);
  // 2.5 - 2.1 = 0.4, plus the 0.01 seconds that Heard has played.
  EXPECT_NEAR(Sources()[1]->Time(), 0.41f, 0.001f);
  audio().SkipTo(id, 1);
  // A playing sound jumps at once, without waiting for a frame.
  EXPECT_NEAR(Sources()[1]->Time(), 1, 0.001f);
  EXPECT_THAT(Heard(2.2f), ElementsAre("Step")) << "a sound panned to one side must not loop";
}

TEST_F(AudioManagerTest, FollowsTheSettings) {
  AudioMusic music("song");
  music.start();
  Queue("step", 1);
  EXPECT_THAT(Heard(), ElementsAre("Step", "Tune"));
  EXPECT_EQ(Sources()[1]->group, "Music");
  EXPECT_EQ(Sources()[1]->volume, 0.5f);

  Switch(SettingsUtils::kSoundMusicPrefID, /*isOn=*/false);
  EXPECT_FALSE(Sources()[1]->IsPlaying()) << "music must stop immediately when it is switched off";
  EXPECT_THAT(Heard(), ElementsAre("Step"));
  EXPECT_EQ(audio().Queue("song"), 0);
  Switch(SettingsUtils::kSoundMusicPrefID, /*isOn=*/true);
  Switch(SettingsUtils::kSoundFXPrefID, /*isOn=*/false);
  // Each message makes AudioMusic stop and start again, yet the clip is heard once, because
  // stopping also removes a request that is still queued.
  EXPECT_THAT(Heard(), ElementsAre("Tune"));
  EXPECT_EQ(audio().Queue("step"), 0);
}

TEST_F(AudioManagerTest, MusicFadesFromOneModeToTheNext) {
  AudioMusic music("song");
  music.start();
  Heard();
  // Taken before dispose, which sets the music's own id to 0.
  const int id = music.AudioID();
  audio().TransitionOut(id);
  music.dispose();
  audio().TransitionIn({"Quiet", 2});  // the old music now stops when this fade has ended
  // The fade out set 1 + 0.5 seconds, and the fade in replaced that with 2 + 0.3. After 2.2
  // seconds 0.1 remain, and the next 0.2 use them up.
  EXPECT_THAT(Heard(2.2f), ElementsAre("Tune"));
  EXPECT_THAT(Heard(0.2f), IsEmpty());
  audio().TransitionIn({"Nobody", 1});
  EXPECT_THAT(log.TakeText(), testing::HasSubstr("On TransitionIn: snapshot= Nobody not found mixer=Mixer"));
}

TEST_F(AudioManagerTest, AmbienceFollowsTheDay) {
  auto* clock = engine::SceneObject::Create("Clock")->Add<VerdanceClock>();
  Table<std::string> day, night;
  day.Add(LocalPlayerUtils::Faction(), "step");
  night.Add(LocalPlayerUtils::Faction(), "night");
  AudioAmbience ambience(day, night);
  const auto heardByDay = [&](bool isSunny) {
    clock->IsAlwaysSunny = isSunny;
    clock->IsAlwaysNight = !isSunny;
    // The clock must take over the new flags before the ambience asks for the time of day.
    world.Update();
    ambience.update();
    return Heard();
  };
  EXPECT_THAT(heardByDay(false), ElementsAre("Night"));
  EXPECT_THAT(heardByDay(true), ElementsAre("Step"));
  Switch(SettingsUtils::kSoundFXPrefID, /*isOn=*/false);
  EXPECT_THAT(heardByDay(true), IsEmpty());
  Switch(SettingsUtils::kSoundFXPrefID, /*isOn=*/true);
  EXPECT_THAT(heardByDay(true), ElementsAre("Step"));
  // Drops earlier messages, so that the last check sees only what the two stops write.
  log.Take();
  ambience.stop();
  EXPECT_THAT(Heard(), IsEmpty());
  ambience.stop();
  EXPECT_EQ(log.TakeText(), "");
}

TEST_F(AudioManagerTest, PositionalSoundsFollowTheSoundSetting) {
  auto* shore = engine::SceneObject::Create("Shore");
  auto* surf = shore->Add<engine::AudioSource>();
  surf->clip = engine::resources::Load<engine::AudioClip>("Step");
  shore->Add<PositionalAmbientAudio>();
  Heard();
  EXPECT_TRUE(surf->IsPlaying() && !surf->isMuted);
  Switch(SettingsUtils::kSoundFXPrefID, /*isOn=*/false);
  // This source is not one of AudioManager's channels; the setting is expected to mute it.
  EXPECT_TRUE(surf->isMuted);
  Switch(SettingsUtils::kSoundFXPrefID, /*isOn=*/true);
  EXPECT_FALSE(surf->isMuted);
  engine::DestroyNow(shore);
  log.Take();
  // Announces a change after the component is gone, to check that no handler of it is left behind.
  Switch(SettingsUtils::kSoundFXPrefID, /*isOn=*/false);
  EXPECT_EQ(log.TakeText(), "");
}

TEST(PositionalAmbientAudio, ControlsTheSoundsOfBattlefieldsAndTheFerry) {
  const engine::World world;
  const std::string packageData = engine::directories::PackageData();
  // Reads the game's own content in place of test files. The directory is shared by the process,
  // so it is restored and reloaded at the end.
  engine::directories::SetPackageData("content");
  engine::resources::Reload();
  for (const char* address : {"Props/FerryRings", "Prefabs/Battle/Field"}) {
    std::vector<engine::AudioSource*> sources;
    engine::resources::LoadTemplate(address)->GetAllInChildren(sources, engine::Inactive::Included);
    EXPECT_FALSE(sources.empty()) << address;
    // Inactive children count too, since a source without the component would ignore the sound
    // setting once it is shown.
    for (const auto* source : sources) EXPECT_TRUE(source->Owner().Get<PositionalAmbientAudio>()) << address;
  }
  engine::directories::SetPackageData(packageData);
  engine::resources::Reload();
}

TEST_F(AudioManagerTest, MusicFollowsTheBattle) {
  const auto battle = std::make_shared<CombatInstanceData>();
  battle->StartTimestamp = -1;  // a negative time must select the last set of music
  WylCombatSim::DepotFramePool pool;
  WylCombatSim::SimContextKnob knob(nullptr, pool, 0, battle, SimBridge::SIMCTXT_Combat_Local, nullptr);
  AudioCombatMusic music(knob);
  const auto heardIn = [&](SimBridge::eCombatPhase phase, int second) {
    knob.userData.combatState.phase = phase;
    // The simulation runs 30 frames per second, so second 17 is frame 510.
    knob.frameInfoGameplay.frameNumber = second * 30;
    music.update("usual");
    auto heard = Heard();
    std::ranges::sort(heard);
    return heard;
  };
  EXPECT_THAT(heardIn(SimBridge::kCP_Preview, 0), ElementsAre("Horn", "Night", "Shot"));
  EXPECT_THAT(heardIn(SimBridge::kCP_Combat1, 17), ElementsAre("Night", "Tune"));
  const auto sources = Sources();
  const auto tune =
      std::ranges::find_if(sources, [](auto* source) { return source->IsPlaying() && source->clip->Name() == "Tune"; });
  // The preview takes 10 of the 17 seconds, so the main music is 7 seconds in. Three full rounds
  // of 2.1 seconds leave 0.7, plus the 0.01 of this frame.
  EXPECT_NEAR((*tune)->Time(), 7 - 3 * (*tune)->clip->Length() + 0.01f, 0.01f)
      << "a player who joins late must hear the same part of the music as everybody else";
  const int id = music.MusicId();
  heardIn(SimBridge::kCP_Combat2, 30);
  // The same id shows that the music played on into the next phase and was not started again.
  EXPECT_EQ(music.MusicId(), id);
  music.halt();
  // After halt the main music is left playing, and further updates start nothing new.
  EXPECT_THAT(heardIn(SimBridge::kCP_Overtime, 60), ElementsAre("Tune"));
}

TEST_F(AudioManagerTest, EffectsArePannedByTheirPosition) {
  const auto make = [](float x) {
    auto* object = engine::SceneObject::Create("Blast");
    object->SetPosition({x, 0, 0});
    // Inactive until its sound id is set, so the handler does not ask for a sound without one.
    object->SetActive(false);
    auto* handler = object->Add<AudioEventHandler>();
    handler->m_audioId = "shot";
    return object;
  };
  engine::SceneObject* right = make(20.005f);
  AudioManager::DisableVFXAudio(*make(0));
  right->SetActive(true);
  EXPECT_THAT(Heard(), ElementsAre("Shot"));
  EXPECT_EQ(Sources()[0]->panStereo, 0.5f);
  right->SetActive(false);  // as when the pool reuses the effect
  right->SetActive(true);
  // The first shot is still sounding, so the second activation adds another copy.
  EXPECT_THAT(Heard(), ElementsAre("Shot", "Shot"));
}

TEST_F(AudioManagerTest, ClicksSoundOnceAfterTheirHandler) {
  std::vector<int> before;
  const AudioClick::OnClick handler = [&](engine::SceneObject*) {
    before.push_back(audio().GetSoundCount(AudioClick::id));
  };
  // Wrapped twice on purpose: the click must still be queued once, and only after the inner
  // handler, which therefore counts 0.
  AudioClick::Add(AudioClick::Add(handler))(nullptr);
  EXPECT_THAT(before, ElementsAre(0));
  EXPECT_EQ(audio().GetSoundCount(AudioClick::id), 1);
  AudioClick::AddOnPress()(nullptr, true);
  EXPECT_EQ(audio().GetSoundCount(AudioClick::id), 2);
}

}  // namespace
}  // namespace WylGameplay
