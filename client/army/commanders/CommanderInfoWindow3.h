/*
 * Shows one commander in a popup and explains a commander class in a small modal. Both are opened
 * by id through a static Open, and their InitInfo holds that id. In the popup, the arrow handlers
 * go through StepCommander; the order comes from the static CommanderIds, which CommanderListPopup
 * fills and clears. Level, talent ranks, selected talent and view mode are plain members beside
 * the widget references, and describe registers those references and some of the tap handlers by
 * name.
 */
#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "client/army/commanders/CommanderExperienceRow.h"
#include "client/army/commanders/CommanderPicture.h"
#include "client/army/commanders/CommanderTalentCard.h"
#include "client/army/commanders/CommanderTokenProgressMeter.h"
#include "client/rules/data/CommanderData.h"
#include "client/ui/kit/CTAButton.h"
#include "client/ui/kit/NoxModal.h"
#include "client/ui/kit/NoxPopup.h"
#include "engine/anim/Curve.h"
#include "toolkit/sprites/Sprite.h"

class CostButton;
struct CommanderConfig;
struct CommanderTalentConfig;

// Shows one commander: story, talents, and the buttons to unlock and level up. Arrows switch to the other commanders of
// the list that the player came from.
class CommanderInfoWindow3 : public NoxPopup {
 public:
  // Owns a copy of the id, because Open receives only a string_view, whose text may be gone by the
  // time the window reads it.
  struct InitInfo {
    std::string commanderId;  // the commander to show
  };

  // CommanderListPopup rewrites this on commander changes even while another window covers it, so
  // a position in it does not last. For example, a commander that is ready to unlock stands in the
  // front group and moves among the owned ones once unlocked. Only the id identifies a commander
  // across such a change.
  static inline std::vector<std::string> CommanderIds;  // order of the open commander list; empty if none is open

  static Hux::WindowInfoPtr Open(std::string_view commanderId);
  // The view does not own its text. Copy it to keep it beyond the current call, since the arrows
  // can switch the commander.
  static std::string_view ShownCommander();  // empty if the window is not open

  void SetupWindow() override;
  void WindowReEntry() override;
  std::int32_t GetTalentRank(std::string_view talentId) const;  // throws if the commander has no such talent

  // The handlers for level-up, unlock, talent-up and deck editing are not registered here, so this
  // description does not offer them by name.
  static void describe(auto& type) {
    using Self = CommanderInfoWindow3;
    Fields<&Self::CommanderVistaViewButton, &Self::NavButtons, &Self::NavRight, &Self::NavLeft,
           &Self::NavLeftStoryAnchor, &Self::NavRightStoryAnchor, &Self::NavTransitionAlpha,
           &Self::StoryModeCloseButton, &Self::Picture, &Self::KeyArtFrame, &Self::LeftContainer,
           &Self::LeftContainerBg, &Self::CommanderLock, &Self::TagsContainer, &Self::TagsSection,
           &Self::LevelUpCtaContainer, &Self::EditDeck, &Self::CommanderNameLabel, &Self::CommanderLevelIndicator,
           &Self::CommanderLevelLabel, &Self::CommanderRarityLabel, &Self::CommanderInfoLabel,
           &Self::CommanderStoryLabel, &Self::CommanderClassContainer, &Self::CommanderClassIcon,
           &Self::CommanderClassLabel, &Self::CommanderLevelUpBadge, &Self::CommanderUnlockMeter,
           &Self::CommanderShardRarityBorder, &Self::RightContainer, &Self::TalentName, &Self::CurrentTalentDescription,
           &Self::TalentCards, &Self::TalentHighlights, &Self::TalentBadges, &Self::TalentCursor,
           &Self::TalentUpCtaContainer, &Self::TalentCostsRow, &Self::TalentUnlockDescription, &Self::TalentLock>(type);
    type.method("OnBackground", &Self::OnBackground);
    type.method("OnVista", &Self::OnVista);
    type.method("OnStory", &Self::OnStory);
    type.method("OnCloseStory", &Self::OnCloseStory);
    type.method("OnClass", &Self::OnClass);
    type.method("OnTalentInfo", &Self::OnTalentInfo);
    type.method("OnTags", &Self::OnTags);
    type.method("OnPrevious", &Self::OnPrevious);
    type.method("OnNext", &Self::OnNext);
  }

 private:
  template <class T>
  using Ref = engine::Ref<T>;
  using Commander = std::shared_ptr<CommanderData>;
  enum class ViewMode { Info, Story, Vista };

  void SetDefaultHud();
  void OnCommandersChange(const std::vector<Commander>&);
  void AnimateIn();
  void LoadCommander();
  void LoadPicture();
  void RefreshData();

  void UpdateView();
  void ShowOwned();
  void ShowLocked();
  void ShowTalent(std::size_t slot);
  // Signed, unlike the slot of ShowTalent, to match m_selectedTalent, which starts at -1.
  // Converted to std::size_t, -1 becomes a huge index, so it must be ruled out first.
  void SelectTalent(std::int32_t slot);
  void ShowSelectedTalent();

  void OnLevelUp();
  void OnUnlock() { Unlock(false); }
  void Unlock(bool buyThrough);
  void OnUnlocked(bool hasSucceeded, const std::string& id);
  void OnTalentUp();
  void UpgradeTalent(bool buyThrough);
  void OnEditDeck();

  void OnBackground();
  void OnVista();
  void OnStory();
  void OnCloseStory();
  void ChangeView(ViewMode mode, bool movesArrows);
  void OnClass();
  void OnTalentInfo();
  void OnTags();
  void OnPrevious() { StepCommander(-1); }
  void OnNext() { StepCommander(1); }
  void StepCommander(int step);

  // The members from here to NavTransitionAlpha are registered in describe, so a new one needs an
  // entry there too. The members after them are plain state that only code sets.
  Ref<toolkit::Widget> CommanderVistaViewButton, NavButtons, NavRight, NavLeft, NavLeftStoryAnchor, NavRightStoryAnchor,
      StoryModeCloseButton, KeyArtFrame, LeftContainer, LeftContainerBg, CommanderLock, TagsContainer, TagsSection,
      LevelUpCtaContainer, EditDeck, CommanderLevelIndicator, CommanderClassContainer, CommanderLevelUpBadge,
      RightContainer, TalentCursor, TalentUpCtaContainer, TalentLock;
  Ref<toolkit::Label> CommanderNameLabel, CommanderLevelLabel, CommanderRarityLabel, CommanderInfoLabel,
      CommanderStoryLabel, CommanderClassLabel, TalentName, CurrentTalentDescription, TalentUnlockDescription;
  Ref<toolkit::Sprite> CommanderClassIcon, CommanderShardRarityBorder;
  Ref<CommanderPicture> Picture;
  Ref<CommanderTokenProgressMeter> CommanderUnlockMeter;
  Ref<CommanderExperienceRow> TalentCostsRow;
  std::vector<Ref<CommanderTalentCard>> TalentCards;
  std::vector<Ref<toolkit::Widget>> TalentHighlights, TalentBadges;
  engine::Curve NavTransitionAlpha = engine::Curve::Linear(0, 1, 1, 1);

  // Borrowed, not owned, and null in a new window, so it must be set before anything dereferences
  // it.
  const CommanderConfig* m_commanderConfig = nullptr;
  std::int32_t m_commanderLevel = 0;  // 0: not unlocked
  std::vector<std::int32_t> m_talentRanks;
  std::int32_t m_selectedTalent = -1;
  ViewMode m_viewMode = ViewMode::Info;
  engine::Vector3 m_leftButtonOrigPos{0}, m_rightButtonOrigPos{0};
  float m_leftPanelOrigAlpha = 1;
  bool isUnlocking = false;
  Ref<CTAButton> m_levelUpButton, m_talentUpButton, m_editDeckButton;
};

// Explains what a class of commanders is good at.
class CommanderClassModal : public NoxModal {
 public:
  struct InitInfo {
    std::string commanderClassId;
  };
  static Hux::WindowInfoPtr Open(const std::string& commanderClassId);
  void SetupWindow() override;

  // Registers three fields and no handlers.
  static void describe(auto& type) {
    Fields<&CommanderClassModal::Title, &CommanderClassModal::CommanderClassIcon, &CommanderClassModal::Description>(
        type);
  }

 private:
  engine::Ref<toolkit::Label> Title, Description;
  engine::Ref<toolkit::Sprite> CommanderClassIcon;
};
