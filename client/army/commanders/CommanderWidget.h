#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "client/rules/data/CommanderData.h"
#include "client/army/commanders/CommanderTalentCard.h"
#include "client/army/CommanderManager.h"
#include "engine/scene/Routine.h"
#include "toolkit/controls/ProgressBar.h"
#include "toolkit/sprites/Sprite.h"

class CommanderTalentUpgradeWidget;
class CommanderTokenProgressMeter;
class RecoveryProgressWidget;

// The card of a commander: his picture, name, class, rarity and level, and one thing more that its screen wants to tell.
// One that shows a commander of the player follows him.
class CommanderWidget : public engine::Component {
 public:
  using Commander = std::shared_ptr<CommanderData>;
  enum class DetailMode {
    None,  // for one whom the player has: his shards for the next rank
    UnlockProgress,
    RecoveryProgress,
    ShowHealth,
    ShowHealthAndHealButton,
    ShowTalents
  };

  std::string CommanderId;  // the row of the rules
  std::int32_t Level = 0;
  std::int32_t SortIndex = 0;  // where it stands in a list
  Hux::Action<> onClick;

  // Of somebody whom the player does not have. The modes for that are None, UnlockProgress and ShowHealth.
  void SetCommander(const std::string& commanderId, std::int32_t level, DetailMode mode, bool isEnabled);
  void SetCommander(const Commander& commander, DetailMode mode, bool isEnabled, bool canShowUpgradeIndicator);
  void RefreshFromCommanderData();
  bool HasCommanderData() const { return commanderData != nullptr; }
  void SetUndefended();  // there is nobody
  void SetHealth(float health);
  void SetPower(std::int32_t power);  // of his army; nothing is seen of it before
  void AnimateHealthDelta(float from, float to, float duration);
  void OnHealComplete();
  void DisableZentroEvent();  // from now on it does not follow him
  void ShowTalentInfo(std::int32_t talentIndex);

  static void describe(auto& type) {
    Fields<&CommanderWidget::TalentCards, &CommanderWidget::NameLabel, &CommanderWidget::PortraitIcon,
           &CommanderWidget::ClassIcon, &CommanderWidget::LevelBadgeAnchor, &CommanderWidget::Frame,
           &CommanderWidget::DimRect, &CommanderWidget::PowerRoot, &CommanderWidget::PowerLabel,
           &CommanderWidget::TalentsWidget, &CommanderWidget::HealthWidget,
           &CommanderWidget::UnlockProgressAnchor, &CommanderWidget::HealthSlider, &CommanderWidget::HealButton,
           &CommanderWidget::RecoverButton, &CommanderWidget::DefaultPortraitShader,
           &CommanderWidget::DisabledPortraitShader, &CommanderWidget::UnlockProgressPrefab,
           &CommanderWidget::RecoveryProgressPrefab, &CommanderWidget::KnockedOutIcon,
           &CommanderWidget::LockIcon, &CommanderWidget::ReadyToUnlockLabel, &CommanderWidget::UpgradeIndicator,
           &CommanderWidget::Sparkler, &CommanderWidget::SparklerStart, &CommanderWidget::SparklerEnd,
           &CommanderWidget::GlowBorderVfx>(type);
  }

 protected:
  void OnCreate() override;
  void OnDestroy() override { DisableZentroEvent(); }

 private:
  template <class T>
  using Ref = engine::Ref<T>;
  using SceneObject = engine::SceneObject;
  using Shader = engine::Held<engine::Shader>;

  void HideDetails();
  void ShowOwnedDetails();
  void ShowUnlockProgress();
  void ShowRecovery();
  void ShowHealthBar(float health);
  void ShowTalents();
  void ShowUpgradeIndicator();
  void ShowPortrait(bool isEnabled);
  void ShowPortraitParts(bool isShown);  // all that only a commander has
  toolkit::Label& LevelLabel();
  void OnClick(SceneObject*);
  void OnRecover(SceneObject*);
  void OnCommandersChange(const CommanderManager::CommanderList& commanders);
  engine::Routine AnimateHealthCor(engine::Vector3 start, float from, float to, float duration);

  std::vector<Ref<CommanderTalentCard>> TalentCards;
  Ref<toolkit::Label> NameLabel, PowerLabel, ReadyToUnlockLabel;
  Ref<Hux::UITextureRef> PortraitIcon;
  Ref<toolkit::Sprite> ClassIcon, Frame, DimRect, KnockedOutIcon, LockIcon;
  Ref<toolkit::Widget> LevelBadgeAnchor, TalentsWidget, HealthWidget, UnlockProgressAnchor;
  Ref<toolkit::ProgressBar> HealthSlider;
  Ref<SceneObject> PowerRoot, HealButton, RecoverButton, UpgradeIndicator, Sparkler, SparklerStart, SparklerEnd,
      GlowBorderVfx;
  Shader DefaultPortraitShader, DisabledPortraitShader;
  Ref<SceneObject> UnlockProgressPrefab, RecoveryProgressPrefab;

  Ref<CommanderTalentUpgradeWidget> talentUpgradeWidget;  // these are made when they are first needed
  Ref<CommanderTokenProgressMeter> unlockProgressWidget;
  Ref<RecoveryProgressWidget> recoveryProgressWidget;
  Ref<toolkit::Label> levelLabel;
  Commander commanderData;  // null: the player does not have him
  DetailMode mode = DetailMode::None;
  bool isEnabled_ = false, canShowUpgradeIndicator = false;
};
