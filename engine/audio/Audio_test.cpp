/*
 * Tests sources, groups and recipes by ear, without a device. Each test pulls samples from the
 * shared Mixer itself, so playback advances exactly by the sound it asks for, and then checks
 * peaks or steps in the samples. The clips are small recipes that the tests write as content
 * files.
 */
#include <gmock/gmock.h>

#include <cmath>

#include "engine/assets/ContentTest.h"
#include "engine/audio/AudioMixer.h"
#include "engine/audio/AudioSource.h"
#include "engine/audio/Output.h"

namespace engine {
namespace {

// Half a second of a 440 Hz sine at the default part volume of 0.5, then half a second of silence.
// Without attack and release, the clip lasts exactly 1 second and its peak is 0.5.
constexpr std::string_view kBeep = R"({"beat": 0.5, "parts": [{"notes": "A4 -", "attack": 0, "release": 0}]})";

struct AudioTest : ContentTest {
  AudioTest() { Write("sounds/Beep.json", kBeep); }

  // Returns the peak volume of the next seconds, left and right.
  std::pair<float, float> PlayAndMeasure(float seconds) {
    std::vector<float> mix(static_cast<std::size_t>(seconds * audio::kSampleRate) * 2);
    audio::Mixer::Instance().Mix(mix);
    std::pair<float, float> loudest;
    for (std::size_t i = 0; i < mix.size(); i += 2) {
      loudest.first = std::max(loudest.first, std::abs(mix[i]));
      loudest.second = std::max(loudest.second, std::abs(mix[i + 1]));
    }
    return loudest;
  }

  // Its destructor clears the shared mixer, so no voice or group volume leaks into the next test.
  audio::Output output{/*opensDevice=*/false, {}};
};

TEST_F(AudioTest, PlaysClipsOnceOrInALoop) {
  auto* source = SceneObject::Create("Bell")->Add<AudioSource>();
  source->clip = resources::Load<AudioClip>("Beep");
  EXPECT_NEAR(source->clip->Length(), 1, 0.001);
  source->Play(0.25f);
  EXPECT_NEAR(PlayAndMeasure(0.2f).first, 0.5, 0.01);
  EXPECT_NEAR(source->Time(), 0.45, 0.001);
  // Plays from 0.45 to 0.55, across the tone's end at 0.5; the next 0.4 seconds lie within the
  // silence.
  PlayAndMeasure(0.1f);
  EXPECT_EQ(PlayAndMeasure(0.4f).first, 0);
  output.Update(0.1f);  // without a device, the game's clock advances the sounds
  EXPECT_FALSE(source->IsPlaying());

  source->loop = true;
  source->Play(0.9f);
  // Plays from 0.9 past the end at 1 to 0.05, so the next measurement hears the tone again.
  PlayAndMeasure(0.15f);
  EXPECT_GT(PlayAndMeasure(0.1f).first, 0.4);
  source->PlayOneShot(*source->clip);
  source->SetEnabled(false);
  EXPECT_FALSE(source->IsPlaying());
  // The fade lasts one mixer block of 256 sample frames, about 6 ms, which fits into these 10 ms.
  PlayAndMeasure(0.01f);  // the sound fades out
  EXPECT_EQ(PlayAndMeasure(0.1f).first, 0);
}

TEST_F(AudioTest, SpatialSoundDependsOnPosition) {
  SceneObject::Create("Ear")->Add<AudioListener>();
  auto* source = SceneObject::Create("Bell")->Add<AudioSource>();
  source->clip = resources::Load<AudioClip>("Beep");
  source->spatialBlend = 1;
  // The position must be set before Play, which computes the settings, because no frame runs here.
  // Four units to the right give a pan of 1, so the left is silent, and a quarter of the volume.
  source->Owner().SetPosition({4, 0, 0});
  source->Play();
  const auto [left, right] = PlayAndMeasure(0.1f);
  EXPECT_NEAR(left, 0, 0.001);
  EXPECT_NEAR(right, 0.5 / 4, 0.01);
}

TEST_F(AudioTest, GroupsFadeToASnapshot) {
  Write("data/Mixer.json", R"({"AudioMixer": {"snapshots": {"Quiet": {"Music": 0}, "Usual": {}}}})");
  resources::Reload();
  const auto* mixer = resources::Load<AudioMixer>("Mixer");
  auto* source = SceneObject::Create("Band")->Add<AudioSource>();
  source->clip = resources::Load<AudioClip>("Beep");
  source->group = "Music";
  source->loop = true;
  source->Play();
  mixer->TransitionTo("Quiet", 0.2f);
  EXPECT_GT(PlayAndMeasure(0.1f).first, 0.2);
  PlayAndMeasure(0.2f);
  // Back to the start, so that the remaining 0.21 seconds all fall into the tone; a peak of 0 then
  // comes from the group's volume and not from the clip's silent half.
  source->SetTime(0);
  EXPECT_EQ(PlayAndMeasure(0.1f).first, 0);
  mixer->TransitionTo("Usual", 0);
  PlayAndMeasure(0.01f);
  EXPECT_NEAR(PlayAndMeasure(0.1f).first, 0.5, 0.01);
}

TEST_F(AudioTest, ChangesDuringPlaybackCauseNoClicks) {
  // 1.001 seconds hold 440.44 periods, so the loop's ends do not match in phase; the release
  // continuing at the beginning and the attack must hide the seam.
  Write("sounds/Tone.json",
        R"({"beat": 1.001, "loop": true, "parts": [{"notes": "440", "release": 0.02, "attack": 0.02}]})");
  resources::Reload();
  auto* source = SceneObject::Create("Bell")->Add<AudioSource>();
  source->clip = resources::Load<AudioClip>("Tone");
  source->loop = true;
  source->Play(0.9f);
  // 700 values are 350 sample frames, which the mixer splits into blocks of 256 and 94, so fades
  // of unequal length are covered too.
  std::vector<float> samples, mix(700);
  const auto play = [&](int times) {
    for (; times > 0; --times) {
      audio::Mixer::Instance().Mix(mix);
      samples.insert(samples.end(), mix.begin(), mix.end());
    }
  };
  play(20);  // past the end of the loop
  source->SetTime(0.3f);
  play(2);
  source->volume = 0.1f;
  // Runs OnLateUpdate, which passes the new volume to the mixer.
  world.RunFrame();
  play(2);
  source->Play(0.5003f);
  play(2);
  source->Stop();
  play(2);
  EXPECT_EQ(samples.back(), 0);
  float jump = 0;
  // Left and right alternate, so the previous value of the same channel is two places back.
  for (std::size_t i = 2; i < samples.size(); ++i) jump = std::max(jump, std::abs(samples[i] - samples[i - 2]));
  // The steepest step of a sine is its amplitude times 2 pi times frequency over sample rate. A
  // much smaller result fails too, as the tone would not have played at full volume.
  EXPECT_NEAR(jump, 0.5f * 2 * 3.14f * 440 / audio::kSampleRate, 0.003f)
      << "no step may be steeper than the tone itself";
}

TEST_F(AudioTest, ReadsWrittenSoundsAndRejectsBrokenFiles) {
  const audio::Sound beep = audio::SynthesizeSound(kBeep);
  const audio::Sound read = audio::ReadSound(audio::WriteWav(beep));
  EXPECT_EQ(read.samples, beep.samples);
  EXPECT_EQ(read.sampleRate, beep.sampleRate);
  // In order: two bare file signatures, no notes at all, an unknown note, a sound that is too
  // long, a note of no beats, a beat below a millisecond, and a release that is too long, which a
  // loop's length does not include.
  for (const std::string_view broken :
       {"RIFF", "OggS", "{}", R"({"parts": [{"notes": "H4"}]})", R"({"beat": 1e9, "parts": [{"notes": "A4"}]})",
        R"({"parts": [{"notes": "A4*0"}]})", R"({"beat": 0, "parts": [{"notes": "A4"}]})",
        R"({"loop": true, "parts": [{"notes": "A4", "release": 1e9}]})"}) {
    EXPECT_ANY_THROW(audio::ReadSound(AsBytes(broken))) << broken;
  }
}

}  // namespace
}  // namespace engine
