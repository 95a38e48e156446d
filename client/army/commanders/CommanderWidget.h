#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "client/army/CommanderManager.h"
#include "client/army/commanders/CommanderTalentCard.h"
#include "client/rules/data/CommanderData.h"
#include "engine/scene/Routine.h"
#include "toolkit/controls/ProgressBar.h"
#include "toolkit/sprites/Sprite.h"

class CommanderTalentUpgradeWidget;
class CommanderTokenProgressMeter;
class RecoveryProgressWidget;

// A commander's card: picture, name, class, rarity, level, and one more detail that the screen chooses. A card for one
// of the player's commanders updates itself.
class CommanderWidget : public engine::Component {
 public:
  using Commander = std::shared_ptr<CommanderData>;
  enum class DetailMode {
    None,  // no details; for an unlocked commander, the shards for the next rank
    UnlockProgress,
    RecoveryProgress,
    ShowHealth,
    ShowHealthAndHealButton,
    ShowTalents
  };

  std::string CommanderId;  // id in the rules
  std::int32_t Level = 0;
  std::int32_t SortIndex = 0;  // position in a list
  Hux::Action<> onClick;

  // Shows a commander that the player does not own. Allowed modes: None, UnlockProgress and ShowHealth.
  void SetCommander(const std::string& commanderId, std::int32_t level, DetailMode mode, bool isEnabled);
  void SetCommander(const Commander& commander, DetailMode mode, bool isEnabled, bool canShowUpgradeIndicator);
  void RefreshFromCommanderData();
  bool HasCommanderData() const { return commanderData != nullptr; }
  void SetUndefended();  // shows that there is no commander
  void SetHealth(float health);
  void SetPower(std::int32_t power);  // the army's power; hidden until this is called
  void AnimateHealthDelta(float from, float to, float duration);
  void OnHealComplete();
  void DisableZentroEvent();  // stops the card from updating itself
  void ShowTalentInfo(std::int32_t talentIndex);

  static void describe(auto& type) {
    Fields<&CommanderWidget::TalentCards, &CommanderWidget::NameLabel, &CommanderWidget::PortraitIcon,
           &CommanderWidget::ClassIcon, &CommanderWidget::LevelBadgeAnchor, &CommanderWidget::Frame,
           &CommanderWidget::DimRect, &CommanderWidget::PowerRoot, &CommanderWidget::PowerLabel,
           &CommanderWidget::TalentsWidget, &CommanderWidget::HealthWidget, &CommanderWidget::UnlockProgressAnchor,
           &CommanderWidget::HealthSlider, &CommanderWidget::HealButton, &CommanderWidget::RecoverButton,
           &CommanderWidget::DefaultPortraitShader, &CommanderWidget::DisabledPortraitShader,
           &CommanderWidget::UnlockProgressPrefab, &CommanderWidget::RecoveryProgressPrefab,
           &CommanderWidget::KnockedOutIcon, &CommanderWidget::LockIcon, &CommanderWidget::ReadyToUnlockLabel,
           &CommanderWidget::UpgradeIndicator, &CommanderWidget::Sparkler, &CommanderWidget::SparklerStart,
           &CommanderWidget::SparklerEnd, &CommanderWidget::GlowBorderVfx>(type);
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
  void ShowPortraitParts(bool isShown);  // the parts that an undefended card hides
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

  Ref<CommanderTalentUpgradeWidget> talentUpgradeWidget;  // created on first use
  Ref<CommanderTokenProgressMeter> unlockProgressWidget;  // created on first use
  Ref<RecoveryProgressWidget> recoveryProgressWidget;     // created on first use
  Ref<toolkit::Label> levelLabel;                         // created on first use
  Commander commanderData;                                // null if the player does not own the commander
  DetailMode mode = DetailMode::None;
  bool isEnabled_ = false, canShowUpgradeIndicator = false;
};
