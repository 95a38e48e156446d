#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "toolkit/sprites/TextureWidget.h"
#include "toolkit/text/Label.h"

struct AchievementBundleConfig;
struct ChallengesConfig;

// Describes a challenge or a bundle of goals: its key art, its quest giver, the time left, and the player's progress.
class EventAbout : public engine::Component {
 public:
  void Show(const ChallengesConfig& config);
  void Show(const AchievementBundleConfig& config);
  void ShowTime(std::string_view captionId, std::int64_t timestamp);  // counts down to `timestamp`; 0: hides the time
  void ShowEnded();                                                   // says that it has ended, but not when
  void ShowCount(std::string_view caption, const std::string& count);

  static void describe(auto& type) {
    using About = EventAbout;
    Fields<&About::KeyArt, &About::QuestGiverContainer, &About::QuestGiverNameLabel, &About::EventDescLabel,
           &About::TimerArea, &About::TimerContextLabel, &About::EndTimerLabel, &About::CountTitleLabel,
           &About::CountLabel>(type);
  }

 protected:
  void OnUpdate() override;
  void OnDestroy() override;

 private:
  template <class T>
  using Ref = engine::Ref<T>;
  void ShowConfig(const auto& config);
  void BorrowQuestGiver();
  bool HasQuestGiver() const;
  void OnQuestGiver(engine::SceneObject* model);
  void SetListening(bool isListening);

  Ref<toolkit::TextureWidget> KeyArt;
  Ref<toolkit::Label> QuestGiverNameLabel, EventDescLabel, TimerContextLabel, EndTimerLabel, CountTitleLabel,
      CountLabel;
  Ref<engine::SceneObject> TimerArea, QuestGiverContainer;
  std::string giverId;
  Ref<engine::SceneObject> questGiver;  // borrowed; may be on another card by now
  int modelQueue = -1;                  // render queue of the model; -1: not set yet
};
