#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "client/rules/data/CommanderData.h"
#include "client/army/commanders/CommanderExperienceRow.h"
#include "client/army/commanders/CommanderPicture.h"
#include "client/army/commanders/CommanderTalentCard.h"
#include "client/army/commanders/CommanderTokenProgressMeter.h"
#include "client/ui/kit/CTAButton.h"
#include "client/ui/kit/NoxModal.h"
#include "client/ui/kit/NoxPopup.h"
#include "engine/anim/Curve.h"
#include "toolkit/sprites/Sprite.h"

class CostButton;
struct CommanderConfig;
struct CommanderTalentConfig;

// All about one commander: who he is, what his talents do, and the ways to unlock and raise him. Arrows lead to the
// others of the list that the player came from.
class CommanderInfoWindow3 : public NoxPopup {
 public:
  struct InitInfo {
    std::string commanderId;  // of the one who is shown
  };

  static inline std::vector<std::string> CommanderIds;  // in the order of the list; empty while there is none

  static Hux::WindowInfoPtr Open(std::string_view commanderId);

  void SetupWindow() override;
  void TeardownWindow() override;
  void WindowReEntry() override;
  std::int32_t GetTalentRank(std::string_view talentId) const;  // throws for one that he does not have

  static void describe(auto& type) {
    using Self = CommanderInfoWindow3;
    type.field("CommanderVistaViewButton", &Self::CommanderVistaViewButton);
    type.field("NavButtons", &Self::NavButtons);
    type.field("NavRight", &Self::NavRight);
    type.field("NavLeft", &Self::NavLeft);
    type.field("NavLeftStoryAnchor", &Self::NavLeftStoryAnchor);
    type.field("NavRightStoryAnchor", &Self::NavRightStoryAnchor);
    type.field("NavTransitionAlpha", &Self::NavTransitionAlpha);
    type.field("StoryModeCloseButton", &Self::StoryModeCloseButton);
    type.field("Picture", &Self::Picture);
    type.field("KeyArtFrame", &Self::KeyArtFrame);
    type.field("LeftContainer", &Self::LeftContainer);
    type.field("LeftContainerBg", &Self::LeftContainerBg);
    type.field("CommanderLock", &Self::CommanderLock);
    type.field("TagsContainer", &Self::TagsContainer);
    type.field("TagsSection", &Self::TagsSection);
    type.field("LevelUpCtaContainer", &Self::LevelUpCtaContainer);
    type.field("EditDeck", &Self::EditDeck);
    type.field("CommanderNameLabel", &Self::CommanderNameLabel);
    type.field("CommanderLevelIndicator", &Self::CommanderLevelIndicator);
    type.field("CommanderLevelLabel", &Self::CommanderLevelLabel);
    type.field("CommanderRarityLabel", &Self::CommanderRarityLabel);
    type.field("CommanderInfoLabel", &Self::CommanderInfoLabel);
    type.field("CommanderStoryLabel", &Self::CommanderStoryLabel);
    type.field("CommanderClassContainer", &Self::CommanderClassContainer);
    type.field("CommanderClassIcon", &Self::CommanderClassIcon);
    type.field("CommanderClassLabel", &Self::CommanderClassLabel);
    type.field("CommanderLevelUpBadge", &Self::CommanderLevelUpBadge);
    type.field("CommanderUnlockMeter", &Self::CommanderUnlockMeter);
    type.field("CommanderShardRarityBorder", &Self::CommanderShardRarityBorder);
    type.field("RightContainer", &Self::RightContainer);
    type.field("TalentName", &Self::TalentName);
    type.field("CurrentTalentDescription", &Self::CurrentTalentDescription);
    type.field("TalentCards", &Self::TalentCards);
    type.field("TalentHighlights", &Self::TalentHighlights);
    type.field("TalentBadges", &Self::TalentBadges);
    type.field("TalentCursor", &Self::TalentCursor);
    type.field("TalentUpCtaContainer", &Self::TalentUpCtaContainer);
    type.field("TalentCostsRow", &Self::TalentCostsRow);
    type.field("TalentUnlockDescription", &Self::TalentUnlockDescription);
    type.field("TalentLock", &Self::TalentLock);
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
  void SelectTalent(std::int32_t slot);
  void ShowSelectedTalent();

  void OnLevelUp();
  void OnUnlock() { Unlock(false); }
  void Unlock(bool buyThrough);
  void OnUnlocked(bool isDone);
  void OnTalentUp();
  void RaiseTalent(bool buyThrough);
  void OnEditDeck();

  void OnBackground();
  void OnVista();
  void OnStory();
  void OnCloseStory();
  void ChangeView(ViewMode mode, bool movesArrows);
  void OnClass();
  void OnTalentInfo();
  void OnTags();
  void OnPrevious() { Step(-1); }
  void OnNext() { Step(1); }
  void Step(int by);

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

  const CommanderConfig* m_commanderConfig = nullptr;
  std::int32_t m_commanderLevel = 0;  // 0: the player does not have him
  std::vector<std::int32_t> m_talentRanks;
  std::int32_t m_selectedTalent = -1;
  ViewMode m_viewMode = ViewMode::Info;
  engine::Vector3 m_leftButtonOrigPos{0}, m_rightButtonOrigPos{0};
  float m_leftPanelOrigAlpha = 1;
  bool isUnlocking = false;
  Ref<CTAButton> m_levelUpButton, m_talentUpButton, m_editDeckButton;
};

// What a class of commanders is good at.
class CommanderClassModal : public NoxModal {
 public:
  struct InitInfo {
    std::string commanderClassId;
  };
  static Hux::WindowInfoPtr Open(const std::string& commanderClassId);
  void SetupWindow() override;

  static void describe(auto& type) {
    type.field("Title", &CommanderClassModal::Title);
    type.field("CommanderClassIcon", &CommanderClassModal::CommanderClassIcon);
    type.field("Description", &CommanderClassModal::Description);
  }

 private:
  engine::Ref<toolkit::Label> Title, Description;
  engine::Ref<toolkit::Sprite> CommanderClassIcon;
};
