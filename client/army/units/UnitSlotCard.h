#pragma once

#include <cstdint>
#include <string>
#include <utility>
#include <vector>

#include "client/army/units/UnitSlotInfo.h"
#include "client/ui/widgets/UITextureRef.h"
#include "toolkit/controls/ProgressBar.h"
#include "toolkit/sprites/Sprite.h"
#include "toolkit/text/Label.h"

// A unit's card in the deck editor, in a slot or in the list. The unit is owned, locked, or ready to be unlocked. While
// the card is inactive, no animations start.
class UnitSlotCard : public engine::Component {
 public:
  using State = UnitSlotInfo::State;
  using UnitInfo = UnitSlotInfo;
  struct UnitSlotCardData {
    std::string Texture;
    State ActiveState = State::Enabled;
    std::int32_t Level = 0;
    bool IsLevelBuffed = false;
    std::string ItemId;
  };

  // The current contents. Read-only except for `ItemId`, which the deck editor sets before the card shows the new unit.
  State ActiveState = State::Enabled;
  std::string ItemId;  // unit id; empty: no unit
  std::int32_t Level = 0;
  bool IsLevelBuffed = false;

  // Public, because the deck editor reads and highlights them.
  engine::Ref<Hux::UITextureRef> IconAlive;
  engine::Ref<toolkit::Sprite> Border, SelectedBackSplash, UpgradeIcon, UnlockIcon;

  void Initialize();  // shows no unit, but leaves the badges as they are
  void Initialize(const std::string& texturePath, const std::string& unitId, std::int32_t level, bool isLevelBuffed,
                  State state);
  void Initialize(const UnitSlotCard& other) { Initialize(other.GetData()); }
  void Initialize(const UnitSlotCardData& data);
  void InitializeAsEmpty();  // shows no unit and no badges
  UnitSlotCardData GetData() const;

  void UpdateSlotBorder();
  void RefreshProgressBar();  // shows the shards for the next rank
  void InitProgressBar(std::int64_t held, std::int64_t needed);
  void updateLevel(std::int32_t level, bool isLevelBuffed);
  void updateUpgradeBadge();
  void updateUnlockBadge();

  // ---- Animations
  void AnimateAlpha(float targetAlpha);
  void AnimateScale(float targetScale);
  void AnimateFlash(const engine::Color& color);
  void ResetAnimations();  // stops all animations and resets alpha, scale and selection
  void SetDepthOffset(std::int32_t offset);
  bool Active() const { return Owner().IsActive(); }
  toolkit::Widget* Widget() const;

  static void describe(auto& type) {
    Fields<&UnitSlotCard::IconAlive, &UnitSlotCard::IconLocked, &UnitSlotCard::IconPending, &UnitSlotCard::LevelLabel,
           &UnitSlotCard::EnergyLabel, &UnitSlotCard::AliveContainer, &UnitSlotCard::LockedContainer,
           &UnitSlotCard::PendingContainer, &UnitSlotCard::EnergyContainer, &UnitSlotCard::LockIcon,
           &UnitSlotCard::Border, &UnitSlotCard::SelectedBackSplash, &UnitSlotCard::Background, &UnitSlotCard::Flash,
           &UnitSlotCard::UpgradeIcon, &UnitSlotCard::UnlockIcon, &UnitSlotCard::ProgressBar,
           &UnitSlotCard::ProgressLabel, &UnitSlotCard::ProgressBarSprite, &UnitSlotCard::LockedColor,
           &UnitSlotCard::PrimaryColor, &UnitSlotCard::PendingColor, &UnitSlotCard::ProgressBarLabelColor,
           &UnitSlotCard::ProgressBarLabelPendingColor, &UnitSlotCard::ProgressBarBlue,
           &UnitSlotCard::ProgressBarGreen>(type);
  }

 protected:
  void OnCreate() override;

 private:
  template <class T>
  using Ref = engine::Ref<T>;

  void ShowContainer(const engine::SceneObject* container);  // shows one of the three containers; null: none
  engine::Routine AnimateAlphaCor();
  engine::Routine AnimateScaleCor();
  engine::Routine AnimateFlashCor(engine::Color color);

  Ref<Hux::UITextureRef> IconLocked, IconPending;
  Ref<toolkit::Label> LevelLabel, EnergyLabel, ProgressLabel;
  Ref<engine::SceneObject> AliveContainer, LockedContainer, PendingContainer, EnergyContainer;
  Ref<toolkit::Widget> LockIcon;
  Ref<toolkit::Sprite> Background, Flash, ProgressBarSprite;
  Ref<toolkit::ProgressBar> ProgressBar;
  engine::Color LockedColor{1}, PrimaryColor{1}, PendingColor{1};
  engine::Color ProgressBarLabelColor{1}, ProgressBarLabelPendingColor{0, 0, 0, 1};
  std::string ProgressBarBlue = "ui_01_progressBarFg_01", ProgressBarGreen = "ui_01_progressBarComplete_01";

  std::vector<std::pair<Ref<toolkit::Widget>, std::int32_t>> m_depths;  // original depths
  float m_targetAlpha = 1, m_targetScale = 1;
};
