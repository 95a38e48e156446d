#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "toolkit/sprites/Sprite.h"
#include "toolkit/sprites/TextureWidget.h"
#include "toolkit/text/Label.h"

struct AchievementBundleConfig;
struct ChallengesConfig;

// What a challenge or a bundle of goals is about: its picture, who calls it out, how long it lasts, and what the player
// has made of it so far.
class EventAbout : public engine::Component {
 public:
  void Show(const ChallengesConfig& config);
  void Show(const AchievementBundleConfig& config);
  void ShowTime(std::string_view captionId, std::int64_t moment);  // until then; 0: there is none
  void ShowCount(std::string_view what, const std::string& count);

  static void describe(auto& type) {
    using About = EventAbout;
    Fields<&About::KeyArt, &About::QuestGiverIcon, &About::QuestGiverNameLabel, &About::EventDescLabel,
           &About::TimerArea, &About::TimerContextLabel, &About::EndTimerLabel, &About::CountTitleLabel,
           &About::CountLabel>(type);
  }

 private:
  template <class T>
  using Ref = engine::Ref<T>;
  void ShowConfig(const auto& config);

  Ref<toolkit::TextureWidget> KeyArt;
  Ref<toolkit::Sprite> QuestGiverIcon;
  Ref<toolkit::Label> QuestGiverNameLabel, EventDescLabel, TimerContextLabel, EndTimerLabel, CountTitleLabel,
      CountLabel;
  Ref<engine::SceneObject> TimerArea;
};
