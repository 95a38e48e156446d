#pragma once

#include <cstdint>
#include <string>

#include "client/progression/events/ChallengeManager.h"
#include "client/ui/kit/NoxModal.h"
#include "toolkit/text/Label.h"

// Explains how to earn points in a challenge: in short, with buttons that lead to each place, or in detail.
class ChallengeInfoModal : public NoxModal {
 public:
  enum class Mode { Detailed, GoThere };
  struct InitInfo {
    ChallengeManager::Event evt;
    Mode mode = Mode::Detailed;
  };
  static Hux::WindowInfoPtr Open(const ChallengeManager::Event& evt, Mode mode) {
    return Show<ChallengeInfoModal>(InitInfo{evt, mode});
  }

  void SetupWindow() override;

  static void describe(auto& type) {
    using Modal = ChallengeInfoModal;
    Fields<&Modal::Title, &Modal::ContentTable, &Modal::InfoButton, &Modal::ScoringWidgetTemplate,
           &Modal::ScoringDetailedWidgetTemplate>(type);
    type.method("OnClickInfoButton", &Modal::OnClickInfoButton);
  }

 private:
  void InitForMode(Mode mode);
  void OnClickInfoButton() { InitForMode(Mode::Detailed); }

  engine::Ref<toolkit::Label> Title;
  engine::Ref<SceneObject> ContentTable, InfoButton;
  engine::Held<SceneObject> ScoringWidgetTemplate, ScoringDetailedWidgetTemplate;
  ChallengeManager::Event evt;
};

// Shows a way to earn points. If possible, a button leads to where the player can do so.
class EventCenterScoringWidget : public engine::Component {
 public:
  void Initialize(const std::string& tag, const std::string& description);

  static void describe(auto& type) {
    Fields<&EventCenterScoringWidget::DescriptionLabel, &EventCenterScoringWidget::ButtonContainer>(type);
  }

 private:
  void OnGoto();

  engine::Ref<toolkit::Label> DescriptionLabel;
  engine::Ref<toolkit::Widget> ButtonContainer;
  std::string gotoToken;  // empty: no button
};

// Shows all details of a way to earn points: its description, its points and its categories.
class EventCenterScoringDetailedWidget : public engine::Component {
 public:
  void Initialize(const ChallengesConfig& config, std::int32_t tagIndex);

  static void describe(auto& type) {
    using Widget = EventCenterScoringDetailedWidget;
    Fields<&Widget::DescriptionLabel, &Widget::OptionalDescriptionLabel, &Widget::OptionalCategoryGrid,
           &Widget::OptionalCategoryTemplate>(type);
  }

 private:
  engine::Ref<toolkit::Label> DescriptionLabel, OptionalDescriptionLabel;
  engine::Ref<engine::SceneObject> OptionalCategoryGrid;
  engine::Held<engine::SceneObject> OptionalCategoryTemplate;
};
