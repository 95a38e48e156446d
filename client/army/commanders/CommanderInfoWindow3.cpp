/*
 * Shows one commander with level, class, tags, talents and story, and lets the player browse to
 * others, unlock the commander, raise talents or go on to the level-up window. LoadCommander takes
 * the id from the window's init data and resets the per-commander state, RefreshData copies the
 * player's level and talent ranks into members, and UpdateView draws from those according to the
 * view mode. That order matters, since drawing relies on the stored values. Requests answer
 * through callbacks that check whether the window still exists before they touch it. A small modal
 * at the end explains a commander class.
 */
#include "client/army/commanders/CommanderInfoWindow3.h"

#include <algorithm>

#include "client/army/CommanderManager.h"
#include "client/army/commanders/ClientCommanderUtils.h"
#include "client/army/commanders/CommanderActions.h"
#include "client/army/commanders/CommanderInfoWindow2.h"
#include "client/army/commanders/CommanderUtils.h"
#include "client/army/units/ArmyLoadoutUI.h"
#include "client/core/text/Localizer.h"
#include "client/fx/AudioClick.h"
#include "client/fx/AudioManager.h"
#include "client/fx/FloatingTextManager.h"
#include "client/kernel/WylLogger.h"
#include "client/progression/tours/BT_CommanderUnlockTour.h"
#include "client/progression/tours/TourManager.h"
#include "client/progression/tutorial/rules/NUEStatus.h"
#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/goods/RedeemerUtil.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/items/CraftDeficitPopup.h"
#include "client/ui/items/LocalItemUtils.h"
#include "client/ui/kit/NoxRowListModal.h"
#include "client/ui/kit/NoxTag.h"
#include "client/ui/kit/NoxTagsModal.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/kit/StyleGuide.h"
#include "client/ui/kit/UIHelper.h"
#include "client/ui/view/Dispatcher.h"
#include "client/ui/window/WindowManager.h"
#include "toolkit/motion/Tweens.h"

// Open, ShownCommander and the WindowSubject refer to this window by the same name as a string, so
// a rename must change them all.
REGISTER_CLASS(CommanderInfoWindow3, NoxPopup);
REGISTER_CLASS(CommanderClassModal, NoxModal);

// The word "Unlocked" asks whether the player owns the shown commander; other data is compared
// with its id. Without a loaded window the id is empty, so a specific commander id doesn't match.
bool NUEUtils::ValidateCommanderInfoWindow3(std::string_view data) {
  const std::string_view commanderId = CommanderInfoWindow3::ShownCommander();
  return data == "Unlocked" ? LocalPlayerUtils::GetCommanderById(commanderId) != nullptr : commanderId == data;
}

// Lets tutorial conditions check which commander this window shows.
static const WindowSubject shownCommander("CommanderInfoWindow3", [](const Hux::WindowInfo&, const std::string& id) {
  // An empty id accepts whichever commander is shown, without looking it up.
  return id.empty() || NUEUtils::ValidateCommanderInfoWindow3(id);
});

using engine::Vector3;
using Hux::Localizer;
using ReactiveViewLayer::Dispatcher;
using toolkit::AlphaTween;
using toolkit::PositionTween;
using toolkit::ScaleTween;

static constexpr float kTransitionSeconds = 0.33f;

// ---- Opening and closing

Hux::WindowInfoPtr CommanderInfoWindow3::Open(std::string_view commanderId) {
  // At most one such window is used: a second call redirects the open one to the new commander
  // instead of stacking another.
  const auto init = std::make_shared<Hux::WindowInitInfo>();
  init->sourceName = "CommanderInfoWindow3.Open";
  init->data = InitInfo{std::string(commanderId)};
  const auto info = Hux::WindowManager::Instance()->Open(QueltWindowLayer::Popup(), "CommanderInfoWindow3", init);
  // Getting our own init back means the window was newly opened, and SetupWindow will load the
  // commander. A different init belongs to a window that was there before.
  if (!info || info->initData == init) return info;
  info->initData = init;  // already open: switches to the other commander
  // The init data is replaced first because LoadCommander reads the id from it. If the config is
  // still null, SetupWindow hasn't loaded yet and will pick up the new id by itself.
  if (auto* window = dynamic_cast<CommanderInfoWindow3*>(info->window.Get()); window && window->m_commanderConfig) {
    window->LoadCommander();
  }
  return info;
}

// The view points into the config's id, not into a temporary string, and is empty while no window
// has loaded a commander.
std::string_view CommanderInfoWindow3::ShownCommander() {
  const auto info = Hux::WindowManager::Instance()->GetWindow(QueltWindowLayer::Popup(), "CommanderInfoWindow3");
  const auto* window = info ? dynamic_cast<CommanderInfoWindow3*>(info->window.Get()) : nullptr;
  return window && window->m_commanderConfig ? window->m_commanderConfig->id : std::string_view();
}

void CommanderInfoWindow3::SetupWindow() {
  // The resting positions and alpha are recorded before anything alters them. UpdateView, reached
  // through LoadCommander, derives the panel's alpha from the stored value, and ChangeView sends
  // the arrows back to these positions.
  m_leftButtonOrigPos = NavLeft->Owner().LocalPosition();
  m_rightButtonOrigPos = NavRight->Owner().LocalPosition();
  m_leftPanelOrigAlpha = LeftContainerBg->Alpha();
  m_editDeckButton = StyleGuide::AddCtaButton(*EditDeck);
  m_editDeckButton->Owner().SetName("EditDeckButton");
  m_editDeckButton->SetMode(CTAButton::Mode::OneLine);
  m_editDeckButton->SetState("ID_EDIT_DECK", {}, {}, CTAButton::Style::Active, CTAButton::StyleColor::Secondary);
  m_editDeckButton->SetOnClickCallback({this, &CommanderInfoWindow3::OnEditDeck});
  // No click callback is set here, because ShowOwned and ShowLocked assign one depending on
  // whether the commander is owned. The talent button keeps a single callback.
  m_levelUpButton = StyleGuide::AddCtaButton(*LevelUpCtaContainer);
  m_talentUpButton = StyleGuide::AddCtaButton(*TalentUpCtaContainer);
  m_talentUpButton->SetOnClickCallback({this, &CommanderInfoWindow3::OnTalentUp});
  SetDefaultHud();
  Listen<CommanderManager>(&CommanderManager::OnCommandersChange, &CommanderInfoWindow3::OnCommandersChange);
  // With one id or none there is nobody to step to.
  NavButtons->Owner().SetActive(CommanderIds.size() > 1);
  // Must come before AnimateIn: UpdateView sets the arrows' alpha to 1 and would otherwise undo
  // the 0 from which they fade in. It also sets m_commanderConfig, which the dispatch below
  // dereferences.
  LoadCommander();
  AnimateIn();
  NoxPopup::SetupWindow();
  Dispatcher::Dispatch(OpenedCommanderInfoPopup{m_commanderConfig->id});
}

void CommanderInfoWindow3::WindowReEntry() {
  // Levels and ranks may have changed while another window was in front, such as the one OnLevelUp
  // opens, so the data is read again before drawing.
  if (m_commanderConfig) {
    Dispatcher::Dispatch(OpenedCommanderInfoPopup{m_commanderConfig->id});
    RefreshData();
    UpdateView();
  }
  NoxPopup::WindowReEntry();
}

void CommanderInfoWindow3::SetDefaultHud() {
  SetHudState(HUDVisibilityFlags::Minimal_A, HUDCurrencyFlags::Minimal, Localizer::GetString("ID_COMMANDER_DETAILS"));
}

void CommanderInfoWindow3::AnimateIn() {
  constexpr float kSlideDistance = 100;
  if (CommanderIds.size() > 1) {
    // The arrows start half a transition late: they wait 0.165 s and finish after about 0.5 s,
    // when the panels have already arrived.
    for (toolkit::Widget* arrow : {NavLeft.Get(), NavRight.Get()}) {
      arrow->SetAlpha(0);
      AlphaTween::Begin(arrow->Owner(), kTransitionSeconds, 1)->delay = kTransitionSeconds / 2;
      ScaleTween* shrink = ScaleTween::Begin(arrow->Owner(), kTransitionSeconds, Vector3(1));
      shrink->from = Vector3(1.05f);
      shrink->delay = kTransitionSeconds / 2;
    }
  }
  const auto slideIn = [](toolkit::Widget& side, float offset) {
    engine::SceneObject& object = side.Owner();
    // The home position is read before the shift, as the tween has to end where the layout placed
    // the side. With a home x of 40, the left side starts at -60 and slides back to 40.
    const Vector3 home = object.LocalPosition();
    object.SetLocalPosition(home + Vector3(offset, 0, 0));
    PositionTween::Begin(object, kTransitionSeconds, home)->method = toolkit::Tween::Method::EaseOut;
    side.SetAlpha(0);
    AlphaTween::Begin(object, kTransitionSeconds, 1);
  };
  slideIn(*LeftContainer, -kSlideDistance);
  slideIn(*RightContainer, kSlideDistance);
}

// ---- Data

void CommanderInfoWindow3::LoadCommander() {
  // An unknown id throws before any member changes, so the config, ranks and level of the previous
  // commander stay consistent with each other.
  const std::string id = Window::InitData<InitInfo>().commanderId;
  const WorldRulesFacade& rules = WorldRulesFacade::Instance();
  const CommanderConfig* config = rules.GetCommanderConfig(id);
  if (!config) throw std::invalid_argument(fmt::format("Unknown commander {}", id));
  m_commanderConfig = config;
  // RefreshData keeps the larger of the old and new rank, so without this reset the previous
  // commander's ranks would leak into the new one. The level is reset too, since RefreshData
  // leaves it alone for a commander the player doesn't own.
  m_talentRanks.assign(config->talents.size(), 0);
  m_commanderLevel = 0;
  RefreshData();
  // The picture depends on the current view mode, which loading doesn't change, so browsing in
  // story mode stays in story mode.
  LoadPicture();
  CommanderNameLabel->SetText(config->FlavorName());
  // Loading runs again for each commander browsed to; without this, the new tags would join the
  // old ones.
  UIHelper::DestroyChildren(&TagsContainer->Owner());
  NoxTag::CreateTagsLeftAligned(*TagsContainer, config->tags, 8);
  const CommanderClassConfig* classConfig = rules.GetCommanderClassConfig(config->classId);
  CommanderClassIcon->SetSpriteName(classConfig ? classConfig->icon : "");
  CommanderClassLabel->SetText(Localizer::GetString("ID_CMDR_CLASS_" + config->classId));
  // The old selection may lie beyond the new commander's talents, so it goes back to the first one
  // before drawing.
  m_selectedTalent = 0;
  UpdateView();
}

void CommanderInfoWindow3::LoadPicture() {
  // Story and Vista share the full portrait; Info alone uses the smaller tag version.
  Picture->Show(m_viewMode == ViewMode::Info ? m_commanderConfig->portraitTag : m_commanderConfig->portraitFull,
                m_commanderConfig->faction);
}

void CommanderInfoWindow3::OnCommandersChange(const std::vector<Commander>&) { RefreshData(); }

// Talent ranks never go down while the window is open, even if an outdated record arrives late.
void CommanderInfoWindow3::RefreshData() {
  const Commander commander = CommanderUtils::GetCommanderData(m_commanderConfig->id);
  // No record means not owned. Level 0 and the zero ranks set by LoadCommander then remain, and
  // the view treats a level below 1 as locked.
  if (!commander) return;
  m_commanderLevel = commander->level;
  for (std::size_t i = 0; i < m_talentRanks.size(); ++i) {
    const auto rank = ClientCommanderUtils::GetTalentRank(*commander, m_commanderConfig->talents[i].talentId);
    // With 3 stored, a late record that says 2 leaves 3, while one that says 4 raises it to 4.
    m_talentRanks[i] = std::max(m_talentRanks[i], rank);
  }
}

// The position in the config's talents is also the index into m_talentRanks, because LoadCommander
// gives both the same size. A talent of another commander throws.
std::int32_t CommanderInfoWindow3::GetTalentRank(std::string_view talentId) const {
  const auto& talents = m_commanderConfig->talents;
  const auto found = std::ranges::find(talents, talentId, &CommanderConfig::TalentInfo::talentId);
  if (found != talents.end()) return m_talentRanks[found - talents.begin()];
  throw std::invalid_argument(fmt::format("unable to find {} in {}", talentId, m_commanderConfig->id));
}

// ---- Refreshing the view

void CommanderInfoWindow3::UpdateView() {
  const bool isInfo = m_viewMode == ViewMode::Info, isStory = m_viewMode == ViewMode::Story;
  const auto show = [](const auto& part, bool isShown) { part->Owner().SetActive(isShown); };
  CommanderLevelLabel->SetText(std::to_string(m_commanderLevel));
  // Lock and level indicator exclude each other in Info, split at level 1, and both are hidden in
  // the other modes.
  show(CommanderLock, isInfo && m_commanderLevel < 1);
  show(CommanderLevelIndicator, isInfo && m_commanderLevel >= 1);
  show(CommanderVistaViewButton, isStory);
  show(RightContainer, isInfo);
  show(LeftContainer, m_viewMode != ViewMode::Vista);
  show(StoryModeCloseButton, m_viewMode != ViewMode::Vista);
  show(KeyArtFrame, !isInfo);
  // The arrows recede behind the artwork: alpha 1 in Info, 0.75 in Story and 0.5 in Vista.
  float arrowAlpha = 1;
  if (!isInfo) arrowAlpha = isStory ? 0.75f : 0.5f;
  for (toolkit::Widget* arrow : {NavLeft.Get(), NavRight.Get()}) arrow->SetAlpha(arrowAlpha);
  for (toolkit::Widget* part : {TagsSection.Get(), LevelUpCtaContainer.Get(), CommanderClassContainer.Get(),
                                CommanderLevelUpBadge.Get(), static_cast<toolkit::Widget*>(CommanderInfoLabel.Get())}) {
    part->Owner().SetActive(isInfo);
  }
  // This and the loop above only set the default for the mode. ShowOwned and ShowLocked then
  // refine the meter and the badge, so they must run afterwards.
  show(CommanderUnlockMeter, isInfo);
  show(CommanderStoryLabel, !isInfo);
  // Halves the recorded alpha rather than the current one, so repeated refreshes don't fade the
  // panel further: 0.8 gives 0.4 each time.
  LeftContainerBg->SetAlpha(isInfo ? m_leftPanelOrigAlpha : m_leftPanelOrigAlpha / 2);
  if (isInfo) {
    CommanderRarityLabel->SetText(CommanderUtils::GetCommanderRarity(*m_commanderConfig));
    CommanderInfoLabel->SetText(m_commanderConfig->FlavorInfo());
    if (m_commanderLevel < 1) {
      ShowLocked();
    } else {
      ShowOwned();
    }
    // Cards are filled first; ShowSelectedTalent then hides the cards and badges that this
    // commander has no talent for.
    for (std::size_t i = 0; i < m_talentRanks.size(); ++i) ShowTalent(i);
    ShowSelectedTalent();
  } else {
    CommanderRarityLabel->SetText("ID_BACKSTORY");
    CommanderStoryLabel->SetText(CommanderUtils::GetCommanderStory(m_commanderConfig->id));
  }
  const bool isOwned = CommanderUtils::IsCommanderUnlocked(m_commanderConfig->id);
  m_editDeckButton->Owner().SetActive(isOwned && isInfo && NUEUtils::IsNUEIslandComplete());
}

void CommanderInfoWindow3::ShowOwned() {
  // Only the badge and the button's colour depend on this. The button stays active either way, so
  // the level-up window can be opened even when nothing can be upgraded.
  const bool canUpgrade = CommanderUtils::CanUpgradeCommander(m_commanderConfig->id, /*affordableWithoutHC=*/false);
  CommanderUnlockMeter->Owner().SetActive(false);
  CommanderLevelUpBadge->Owner().SetActive(canUpgrade);
  m_levelUpButton->Owner().SetActive(true);
  m_levelUpButton->SetMode(CTAButton::Mode::OneLine);
  m_levelUpButton->SetState("ID_LEVELUP_LABEL", {}, {}, CTAButton::Style::Active,
                            canUpgrade ? CTAButton::StyleColor::Primary : CTAButton::StyleColor::Secondary);
  m_levelUpButton->TurnOnVfx();
  // ShowLocked puts OnUnlock on the same button, so the callback has to be replaced once the
  // commander is owned.
  m_levelUpButton->SetOnClickCallback({this, &CommanderInfoWindow3::OnLevelUp});
}

void CommanderInfoWindow3::ShowLocked() {
  CommanderLevelUpBadge->Owner().SetActive(false);
  const auto* costs = CommanderUtils::GetUnlockCosts(m_commanderConfig->id);
  if (!costs) {
    return WylCommon::WylLogger::GetLogger<CommanderInfoWindow3>().Error("Failed to find unlock data for: {0}",
                                                                         m_commanderConfig->id);
  }
  const RedeemerObject* shards = CommanderUtils::GetShardCostForUnlock(m_commanderConfig->id);
  if (!shards || shards->quantity < 1) return;
  CommanderUnlockMeter->Refresh(shards->data, static_cast<std::int32_t>(shards->quantity));
  CommanderShardRarityBorder->SetSpriteName(StyleGuide::GetRarityCommanderShardSpriteByInt(m_commanderConfig->rarity));
  // With 10 shards needed and 7 held, the meter shows and button and badge are hidden; with 10
  // held it is the other way round.
  const bool hasAll = LocalItemUtils::GetItemCount(shards->data) >= shards->quantity;
  m_levelUpButton->Owner().SetActive(hasAll);
  CommanderLevelUpBadge->Owner().SetActive(hasAll);
  CommanderUnlockMeter->Owner().SetActive(!hasAll);
  if (!hasAll) return;
  // The soft currency part of the costs becomes the button's second line; at 0 the button has just
  // one line and no price or icon.
  const std::int32_t amount = RedeemerUtil::GetSCCost(*costs);
  const bool canPay = LocalPlayerUtils::CanAffordSoftCurrency(amount);
  m_levelUpButton->SetMode(amount > 0 ? CTAButton::Mode::TwoLinesWithIcon : CTAButton::Mode::OneLine);
  m_levelUpButton->SetState("ID_UNLOCK_BUTTON", amount > 0 ? StyleGuide::FormatInt(amount, /*abbreviate=*/false) : "",
                            amount > 0 ? StyleGuide::SC_ICON_PATH() : "",
                            canPay ? CTAButton::Style::Active : CTAButton::Style::Insufficient,
                            CTAButton::StyleColor::Primary);
  m_levelUpButton->TurnOnVfx();
  // The callback is set even when the currency is short and the button looks insufficient, because
  // Unlock answers a shortage with the deficit popup.
  m_levelUpButton->SetOnClickCallback({this, &CommanderInfoWindow3::OnUnlock});
}

// ---- Talents

void CommanderInfoWindow3::ShowTalent(std::size_t slot) {
  // Ranks follow the config while cards follow the layout, so talents beyond the last card are
  // skipped. The badges are indexed under the same limit and need at least as many entries as the
  // cards.
  if (slot >= TalentCards.size()) return;
  const auto index = static_cast<std::int32_t>(slot);
  TalentBadges[slot]->Owner().SetActive(
      CommanderUtils::ShouldBadgeTalent(m_commanderConfig->id, index, m_talentRanks[slot]));
  TalentCards[slot]->Refresh(*m_commanderConfig, m_commanderLevel, index, {this, &CommanderInfoWindow3::SelectTalent},
                             m_talentRanks[slot]);
}

void CommanderInfoWindow3::SelectTalent(std::int32_t slot) {
  m_selectedTalent = slot;
  // The cards' own contents don't depend on the selection, so a full UpdateView isn't needed.
  ShowSelectedTalent();
}

void CommanderInfoWindow3::ShowSelectedTalent() {
  const auto& talents = m_commanderConfig->talents;
  // Covers unused cards too: with 5 cards and 3 talents, slots 3 and 4 lose card, highlight and
  // badge.
  for (std::size_t i = 0; i < TalentCards.size(); ++i) {
    TalentCards[i]->Owner().SetActive(i < talents.size());
    TalentHighlights[i]->Owner().SetActive(static_cast<std::int32_t>(i) == m_selectedTalent && i < talents.size());
    if (i >= talents.size()) TalentBadges[i]->Owner().SetActive(false);
  }
  // The cast turns a negative selection into a huge number, so the single check below rejects both
  // ends.
  const auto slot = static_cast<std::size_t>(m_selectedTalent);
  if (slot >= talents.size()) return;
  const auto& talent = talents[slot];
  const std::int32_t rank = m_talentRanks[slot];
  const bool isLocked = m_commanderLevel < talent.unlockLevel;
  // The row of a rank holds that rank's description and the costs of leaving it. Rank 0 is shown
  // as rank 1, so both pointers then refer to row 1; at rank 3 they refer to rows 3 and 4. A null
  // next means the highest rank is reached.
  const auto* current = ClientCommanderUtils::GetTalentConfig(talent.talentId, std::max(rank, 1));
  const auto* next = ClientCommanderUtils::GetTalentConfig(talent.talentId, rank + 1);
  const bool isLevelTooLow = current && m_commanderLevel < current->reqCmdrLvl;
  TalentLock->Owner().SetActive(isLocked);
  Vector3 position = TalentCursor->Owner().LocalPosition();
  // The highlight's position is converted into the space of the cursor's parent, and only x is
  // taken, so the cursor moves sideways and keeps its height.
  position.x = TalentCursor->Owner().Parent()->ToLocal(TalentHighlights[slot]->Owner().Position()).x;
  TalentCursor->Owner().SetLocalPosition(position);
  TalentName->SetText(current ? current->Name() : talent.Name());
  CurrentTalentDescription->SetText(current ? current->Description() : "");

  // Being able to pay isn't part of this: the button still appears when resources are short, and
  // OnTalentUp deals with that.
  const bool canUpgrade = !isLocked && !isLevelTooLow && next;
  m_talentUpButton->Owner().SetActive(canUpgrade);
  if (canUpgrade) {
    m_talentUpButton->SetMode(CTAButton::Mode::OneLine);
    m_talentUpButton->SetState("ID_UPGRADE");
    m_talentUpButton->TurnOnVfx();
  }
  // A commander level that is too low doesn't hide the costs, so the player can see what to save
  // for.
  const bool hasCosts = !isLocked && current && !current->costs.empty();
  TalentCostsRow->SetVisible(hasCosts);
  if (hasCosts) TalentCostsRow->Refresh(current->costs, nullptr, /*disableResourceFinder=*/false);

  std::string unlockDescription;
  // The first matching reason wins: locked, then highest rank, then commander level too low. An
  // unlock level of 1 gives the recruitment text, one of 5 names the level. If none applies, the
  // empty string clears the text left by another talent.
  if (isLocked) {
    unlockDescription = talent.unlockLevel <= 1 ? Localizer::GetString("ID_COMMANDER_TALENT_UNLOCKS_WHEN_RECRUITED")
                                                : Localizer::Substitute("ID_COMMANDER_TALENT_UNLOCKS_AT_LEVEL",
                                                                        "commanderLevel", talent.unlockLevel);
  } else if (!next) {
    unlockDescription = Localizer::GetString("ID_COMMANDER_TALENT_MAX_LEVEL");
  } else if (isLevelTooLow) {
    unlockDescription =
        Localizer::Substitute("ID_COMMANDER_TALENT_AVAILABLE_AT_LEVEL", "commanderLevel", current->reqCmdrLvl);
  }
  TalentUnlockDescription->SetText(unlockDescription);
}

void CommanderInfoWindow3::OnTalentUp() {
  using enum UpgradeTalentResult;
  const auto slot = static_cast<std::size_t>(m_selectedTalent);
  // Success sends the upgrade at once. Other results open the deficit popup, and its confirmation
  // sends the upgrade with buyThrough set.
  if (CommanderUtils::CanUpgradeTalent(m_commanderConfig->id, m_selectedTalent, m_talentRanks[slot]) == Success) {
    engine::log::Info("OnClickUpgradeTalent talentIndex={}", m_selectedTalent);
    return UpgradeTalent(/*buyThrough=*/false);
  }
  // Uses the same minimum of 1 as ShowSelectedTalent, so the popup lists the costs already seen in
  // the window.
  const auto* row = ClientCommanderUtils::GetTalentConfig(m_commanderConfig->talents[slot].talentId,
                                                          std::max(m_talentRanks[slot], 1));
  if (!row) return;
  CraftDeficitPopup::Open(row->costs, &CommanderUtils::OnDeficitGoto, [window = Ref<CommanderInfoWindow3>(this)] {
    if (window) window->UpgradeTalent(/*buyThrough=*/true);
  });
}

void CommanderInfoWindow3::UpgradeTalent(bool buyThrough) {
  const auto slot = static_cast<std::size_t>(m_selectedTalent);
  // The request carries the rank being left, at least 1, together with the matching config row.
  const std::int32_t rank = std::max(m_talentRanks[slot], 1);
  const auto* row = ClientCommanderUtils::GetTalentConfig(m_commanderConfig->talents[slot].talentId, rank);
  if (!row) return;
  CommanderUtils::TalentUp(
      *m_commanderConfig, *row, m_selectedTalent, rank,
      [window = Ref<CommanderInfoWindow3>(this)](bool) {
        if (!window) return;
        // The result is ignored: after success and failure alike, the stored ranks are updated
        // first and then drawn.
        window->RefreshData();
        window->UpdateView();
      },
      buyThrough);
}

void CommanderInfoWindow3::OnTalentInfo() {
  const auto& talent = m_commanderConfig->talents.at(m_selectedTalent);
  const Commander commander = CommanderUtils::GetCommanderData(m_commanderConfig->id);
  // Reads the rank from the player's record instead of m_talentRanks; for a commander not owned,
  // the list is given rank 1.
  const std::int32_t rank = commander ? ClientCommanderUtils::GetTalentRank(*commander, talent.talentId) : 1;
  const auto* firstRank = ClientCommanderUtils::GetTalentConfig(talent.talentId, 1);
  if (!firstRank) return;
  const std::vector<std::string> headers = firstRank->Headers();
  std::vector<NoxRowListModal::RowData> rows{{"ID_LEVEL", headers}};
  CommanderTalentConfig::AmountCache amounts;
  // Stops at the first rank without a config row, so ranks must be numbered from 1 without gaps.
  // Five ranks give six rows, counting the header.
  for (std::int32_t r = 1; const auto* row = ClientCommanderUtils::GetTalentConfig(talent.talentId, r); ++r) {
    rows.emplace_back(std::to_string(r), row->FormatValue(amounts));
  }
  const std::string info = "ID_CMDR_TALENT_INFO_" + talent.talentId;
  // Without a string for this talent the info stays empty, so no raw string key is shown.
  NoxRowListModal::Open(firstRank->Name(), "ID_UI_UPGRADES", std::move(rows), static_cast<std::int32_t>(headers.size()),
                        rank, Localizer::HasString(info) ? Localizer::GetString(info) : "");
}

// ---- Buttons

void CommanderInfoWindow3::OnLevelUp() { CommanderInfoWindow2::Open(m_commanderConfig->id); }

void CommanderInfoWindow3::Unlock(bool buyThrough) {
  const auto* costs = CommanderUtils::GetUnlockCosts(m_commanderConfig->id);
  auto* commanders = Hux::Zentro::Hub::Find<CommanderManager>();
  // The flag drops further clicks while a request is under way; OnUnlocked clears it.
  if (isUnlocking || !costs || !commanders) return;
  // A confirmed purchase skips this check, otherwise the same shortage would open the popup again.
  if (!buyThrough && !LocalPlayerUtils::CanApplySpends(*costs, /*ignoreBuyable=*/false)) {
    CraftDeficitPopup::Open(*costs, &CommanderUtils::OnDeficitGoto, [window = Ref<CommanderInfoWindow3>(this)] {
      // The popup closes before the window is checked, so it goes away even if the window no
      // longer exists.
      CraftDeficitPopup::Close();
      if (window) window->Unlock(/*buyThrough=*/true);
    });
    return;
  }
  // Set before the request, so that an immediate answer can't be followed by a flag that stays on.
  isUnlocking = true;
  // The id is copied into the callback because the player can browse to another commander before
  // the answer arrives, and the tour must show the one that was unlocked.
  commanders->UnlockCommander(
      m_commanderConfig->id, buyThrough,
      [window = Ref<CommanderInfoWindow3>(this), id = m_commanderConfig->id](bool hasSucceeded) {
        if (window) window->OnUnlocked(hasSucceeded, id);
      });
}

void CommanderInfoWindow3::OnUnlocked(bool hasSucceeded, const std::string& id) {
  // Cleared for both outcomes, so a failed unlock can be tried again.
  isUnlocking = false;
  if (!hasSucceeded) return FloatingTextManager::SpawnTextUI("ID_COMMANDER_UNLOCK_FAILED");
  // This window is on the closed layer as well, so the steps after this rely on the id passed in
  // and not on members.
  Hux::WindowManager::Instance()->CloseAll(QueltWindowLayer::Popup());
  WylGameplay::AudioManager::Play("ui_commander_unlock");
  TourManager::Instance().StartTour(std::make_unique<BT_CommanderUnlockTour>(id));
}

void CommanderInfoWindow3::OnEditDeck() { ArmyLoadoutUI::Open({}, {}, m_commanderConfig->id); }

void CommanderInfoWindow3::OnClass() { CommanderClassModal::Open(m_commanderConfig->classId); }

void CommanderInfoWindow3::OnTags() { NoxTagsModal::Open(m_commanderConfig->FlavorName(), m_commanderConfig->tags); }

void CommanderInfoWindow3::StepCommander(int step) {
  AudioClick::Play();
  if (CommanderIds.empty()) return;
  const auto count = static_cast<int>(CommanderIds.size());
  const auto found = std::ranges::find(CommanderIds, m_commanderConfig->id);
  int next = step > 0 ? 0 : count - 1;  // if the list no longer contains the commander
  // Wraps around at both ends. With 4 commanders, a step of 1 from index 3 gives 8 % 4 = 0, and a
  // step of -1 from index 0 gives 3. Adding count matters because % keeps a negative sign in C++.
  if (found != CommanderIds.end()) next = (static_cast<int>(found - CommanderIds.begin()) + step + count) % count;
  // LoadCommander takes its id from the init data, so the choice is written there and not passed
  // along.
  Info()->initData->data = InitInfo{CommanderIds[next]};
  LoadCommander();
}

// ---- Story and full picture

void CommanderInfoWindow3::OnBackground() {
  // Only the full picture reacts to a click on the background, which leads back to the story.
  if (m_viewMode == ViewMode::Vista) ChangeView(ViewMode::Story, /*movesArrows=*/false);
}
void CommanderInfoWindow3::OnVista() {
  AudioClick::Play();
  // Story and Vista share the same arrow positions, so the arrows stay where they are.
  ChangeView(m_viewMode == ViewMode::Story ? ViewMode::Vista : ViewMode::Story, /*movesArrows=*/false);
}
void CommanderInfoWindow3::OnStory() {
  AudioClick::Play();
  // From Vista this goes straight to Info, as Story does.
  ChangeView(m_viewMode == ViewMode::Info ? ViewMode::Story : ViewMode::Info, /*movesArrows=*/true);
}
void CommanderInfoWindow3::OnCloseStory() {
  AudioClick::Play();
  ChangeView(ViewMode::Info, /*movesArrows=*/true);
}

void CommanderInfoWindow3::ChangeView(ViewMode mode, bool movesArrows) {
  // Set first, because LoadPicture and UpdateView both read it.
  m_viewMode = mode;
  const bool isInfo = mode == ViewMode::Info;
  LoadPicture();
  if (isInfo) {
    SetDefaultHud();
  } else {
    SetHudState(HUDVisibilityFlags::StaticBackgroundA, HUDCurrencyFlags::None, "");
  }
  UpdateHud();
  UpdateView();
  if (!movesArrows) return;
  const auto move = [&](toolkit::Widget& arrow, const Vector3& home, const toolkit::Widget& anchor) {
    // The anchors may hang under other parents, so their position is converted into the space of
    // the arrow's parent. Going back to Info uses the positions saved by SetupWindow.
    const Vector3 to = isInfo ? home : arrow.Owner().Parent()->ToLocal(anchor.Owner().Position());
    PositionTween::Begin(arrow.Owner(), kTransitionSeconds, to)->method = toolkit::Tween::Method::EaseInOut;
    // The fade ends at the alpha UpdateView has just set, such as 0.75 for Story, so this must
    // come after it.
    AlphaTween* fade = AlphaTween::Begin(arrow.Owner(), kTransitionSeconds, arrow.Alpha());
    fade->from = 0;
    fade->curve = NavTransitionAlpha;
  };
  move(*NavLeft, m_leftButtonOrigPos, *NavLeftStoryAnchor);
  move(*NavRight, m_rightButtonOrigPos, *NavRightStoryAnchor);
}

// ---- Classes

Hux::WindowInfoPtr CommanderClassModal::Open(const std::string& commanderClassId) {
  AudioClick::Play();
  return Show<CommanderClassModal>(InitInfo{commanderClassId});
}

void CommanderClassModal::SetupWindow() {
  const std::string id = Window::InitData<InitInfo>().commanderClassId;
  const CommanderClassConfig* config = WorldRulesFacade::Instance().GetCommanderClassConfig(id);
  // An unknown class only loses its icon; title and description are still looked up by id.
  CommanderClassIcon->SetSpriteName(config ? config->icon : "");
  Title->SetText(Localizer::GetString("ID_CMDR_CLASS_" + id));
  Description->SetText(Localizer::GetString("ID_CMDR_CLASS_INFO_" + id));
  // The base setup comes last, when the texts and the icon are in place.
  NoxModal::SetupWindow();
}
