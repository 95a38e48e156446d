#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "client/rules/data/RedeemerObject.h"
#include "client/ui/view/ViewComponent.h"
#include "client/ui/widgets/UITextureRef.h"
#include "toolkit/controls/ProgressBar.h"
#include "toolkit/sprites/Sprite.h"
#include "toolkit/text/Label.h"

struct CommanderConfig;

struct HeroIconProperties : ReactiveViewLayer::GameObjectProperties {
  std::string commanderId;  // empty: undefended
  std::int32_t level = 0;
  float health = 1;
};

// A commander's icon in lists of battles and rallies. It fills its parent.
struct HeroIconView : ReactiveViewLayer::View<HeroIconProperties> {
  static ReactiveViewLayer::ElementPtr Element(std::string id, Properties properties);
  static ReactiveViewLayer::ElementPtr Element(std::string id, std::string commanderId, std::int32_t level,
                                               float health);

  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;
};

struct CommanderLevelBadgeView {
  static ReactiveViewLayer::ElementPtr CreateElement(std::int32_t level);
};

// Progress toward a number, as a bar and a text.
class ProgressBarAndLabel : public engine::Component {
 public:
  void SetName(std::string name) override {
    if (Label) Label->SetText(name);
  }
  virtual void SetState(const std::string& name, std::int32_t current, std::int32_t maximum);
  virtual void SetProgress(std::int32_t current, std::int32_t maximum);

  static void describe(auto& type) {
    Fields<&ProgressBarAndLabel::Label, &ProgressBarAndLabel::ProgressLabel, &ProgressBarAndLabel::ProgressBar>(type);
  }

 protected:
  engine::Ref<toolkit::Label> Label, ProgressLabel;  // any part may be absent
  engine::Ref<toolkit::ProgressBar> ProgressBar;
};

// Shows how many of a required item the player has.
class CommanderRequirementRow : public ProgressBarAndLabel {
 public:
  void SetState(const std::string& name, std::int32_t current, std::int32_t maximum) override;
  virtual void HideRequirements(bool hide);
  virtual void Refresh(const std::string& itemId, std::int32_t needed);

  void SetStateActive();
  void SetStateInactive();
  void SetActive(bool isActive) {
    if (isActive) {
      SetStateActive();
    } else {
      SetStateInactive();
    }
  }
  void SetVisible(bool isVisible);
  void SetRequirementCost(const RedeemerObject& cost, std::int32_t level);  // shows the cost of a later level, dimmed

  static void describe(auto& type) { Fields<&CommanderRequirementRow::RequirementLabel>(type); }

 private:
  engine::Ref<toolkit::Label> RequirementLabel;
};

// A commander's shard, framed in the color of the commander's rarity.
class CommanderShardWidget : public engine::Component {
 public:
  void SetCommander(std::string_view commanderId);
  void SetCommander(const CommanderConfig& config);
  void SetIconAndTier(const std::string& iconPath, std::int32_t tier);

  static void describe(auto& type) { Fields<&CommanderShardWidget::Icon, &CommanderShardWidget::Frame>(type); }

 private:
  engine::Ref<Hux::UITextureRef> Icon;
  engine::Ref<toolkit::Sprite> Frame;
};

// A requirement row with the commander's shard.
class CommanderShardsRow : public CommanderRequirementRow {
 public:
  void SetCommander(const CommanderConfig& config, const std::string& title);
  void SetLevel(std::int32_t level);
  void HideRequirements(bool hide) override;

  static void describe(auto& type) {
    type.field("ShardContainer", &CommanderShardsRow::shard);
    Fields<&CommanderShardsRow::Type, &CommanderShardsRow::Level>(type);
  }

 private:
  engine::Ref<CommanderShardWidget> shard;
  engine::Ref<toolkit::Label> Type, Level;
};
