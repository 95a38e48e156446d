#pragma once

#include <cstdint>
#include <string>

#include "engine/scene/SceneObject.h"
#include "toolkit/controls/ProgressBar.h"
#include "toolkit/sprites/Sprite.h"
#include "toolkit/text/Label.h"

// A toast that shows progress: its bar fills from the old value to the new one.
class QuestProgressItem : public engine::Component {
 public:
  static constexpr float kMaxTime = 0.8f;  // seconds that the bar takes to fill

  // Shows a toast for a moment.
  static void Spawn(const std::string& type, const std::string& questName, std::int32_t cur, std::int32_t max,
                    std::int32_t delta, bool isComplete);

  // `type` is "Challenge" for challenges, anything else is for quests. `questName` may be a localization id. `cur` of
  // `max` are done, and `delta` of them are new.
  void Init(const std::string& type, const std::string& questName, std::int32_t cur, std::int32_t max,
            std::int32_t delta);
  void InitClickHandler(const std::string& newGiverId);  // makes a tap lead to the quest giver

  static void describe(auto& type) {
    using Item = QuestProgressItem;
    type.field("progressBar", &Item::progressBar).ref("ProgressBar_Widget");
    type.field("progressCompleteSprite", &Item::progressCompleteSprite).ref("ProgressCompleteWidget");
    type.field("progressLbl", &Item::progressLbl).ref("Progress");
    type.field("title", &Item::title).ref("Title");
  }

 protected:
  void OnUpdate() override;

 private:
  template <class T>
  using Ref = engine::Ref<T>;

  void ShowNumber(std::int32_t number);
  void HandleClick(engine::SceneObject*);

  Ref<toolkit::ProgressBar> progressBar;
  Ref<toolkit::Sprite> progressCompleteSprite;
  Ref<toolkit::Label> progressLbl, title;
  std::int32_t maxProgress = 0, startVal = 0, additionalVal = 0, displayVal = 0;
  float progressTime = 0;  // seconds left
  std::string giverId;
};
