/*
 * Shows a commander with its stats and buildings and lets the player unlock it, rank it up or
 * train it. OnChange reads the data again and then redraws; drawing relies on the pointers and
 * cards that the reading step leaves behind. A successful level-up starts a celebration, which
 * OnUpdate moves from beat to beat while the level number waits for its turn. Replies to requests
 * can arrive after the window has closed or switched to another commander, so the callbacks hold a
 * checked reference and copies of what they need. A small modal explains the levels.
 */
#include "client/army/commanders/CommanderInfoWindow2.h"

#include <algorithm>

#include "client/army/CommanderManager.h"
#include "client/army/commanders/CommanderLevelUpConfig.h"
#include "client/army/commanders/CommanderUtils.h"
#include "client/combat/view/CombatViewUtils.h"
#include "client/core/runtime/Util.h"
#include "client/core/text/Localizer.h"
#include "client/fx/AudioClick.h"
#include "client/fx/AudioManager.h"
#include "client/fx/CurveManager.h"
#include "client/fx/FloatingTextManager.h"
#include "client/fx/rewards/DooberManager.h"
#include "client/fx/rewards/VFXUI_SparkleBlast.h"
#include "client/fx/VFXManager.h"
#include "client/kernel/WylLogger.h"
#include "client/progression/tours/BT_CommanderUnlockTour.h"
#include "client/progression/tours/TourManager.h"
#include "client/region/data/BuildingData.h"
#include "client/region/data/LocalBuildingUtils.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/GameData.h"
#include "client/rules/data/RulesFacade.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/sdk/goods/ResourcesManager.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/goods/RedeemerUtil.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NoxInventoryListener.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/kit/StyleGuide.h"
#include "client/ui/window/WindowManager.h"
#include "engine/core/Enum.h"
#include "engine/core/Find.h"
#include "engine/core/Random.h"
#include "engine/core/Text.h"
#include "engine/core/Time.h"
#include "toolkit/motion/Tweens.h"

REGISTER_CLASS(CommanderInfoWindow2, NoxPopup);
REGISTER_CLASS(CommanderLevelUpInfoModal, NoxModal);

using engine::Vector3;
using Hux::Localizer;
using toolkit::AlphaTween;
using toolkit::PositionTween;
using toolkit::ScaleTween;
using WylGameplay::AudioManager;

static const CommanderLevelUpConfig& LevelUpTimes() { return *CurveManager::Instance().CommanderLevelUp; }

// ---- Opening and closing

Hux::WindowInfoPtr CommanderInfoWindow2::Open(std::string_view commanderId, bool debugMode) {
  const auto init = std::make_shared<Hux::WindowInitInfo>();
  init->sourceName = "CommanderInfoWindow.Open";
  init->data = InitInfo{std::string(commanderId), debugMode};
  const auto info = Hux::WindowManager::Instance()->Open(QueltWindowLayer::Popup(), "CommanderInfoWindow2", init);
  // A window opened by this call carries the very init object made above, so comparing the
  // pointers tells it from one that was already open.
  if (!info || info->initData == init) return info;
  info->initData = init;  // already open: switches to the other commander
  // A window that has not been set up yet has no parts to fill. It needs no call here, since
  // SetupWindow reads the id from the init data that was just replaced.
  if (auto* window = dynamic_cast<CommanderInfoWindow2*>(info->window.Get()); window && window->m_initialized) {
    window->Load(commanderId);
  }
  return info;
}

// The order matters: Load writes to the parts that FindParts looks up, and the listeners are added
// last so that their handlers find a loaded commander.
void CommanderInfoWindow2::SetupWindow() {
  SetHudState(HUDVisibilityFlags::Minimal_A, HUDCurrencyFlags::Minimal,
              Localizer::GetString("ID_TWO_WAYS_TO_LEVEL_UP"));
  FindParts();
  Load(Window::InitData<InitInfo>().commanderId);
  Listen(WYL::NoxInventoryListener::OnInventoryChange, &CommanderInfoWindow2::OnInventoryChange);
  Listen<Hux::Zentro::ResourcesManager>(&Hux::Zentro::ResourcesManager::OnResourceChange,
                                        &CommanderInfoWindow2::OnResourceChange);
  Listen<CommanderManager>(&CommanderManager::OnCommandersChange, &CommanderInfoWindow2::OnCommandersChange);
  NoxPopup::SetupWindow();
}

void CommanderInfoWindow2::WindowReEntry() {
  NoxPopup::WindowReEntry();
  const auto commanderId = Window::InitData<InitInfo>().commanderId;
  // Open may have replaced the init data in the meantime. The same commander is not loaded again,
  // because Load would cut off a running celebration.
  if (m_initialized && m_commanderConfig && m_commanderConfig->id != commanderId) Load(commanderId);
}

// RefreshData has to come first: Refresh draws from the configs, the commander and the cards that
// it stores.
void CommanderInfoWindow2::OnChange() {
  RefreshData();
  Refresh();
}

void CommanderInfoWindow2::FindParts() {
  // Looks through inactive objects, too, so parts that are hidden at the start are found. The path
  // itself must exist, as the result is dereferenced unchecked.
  const auto find = [this]<class T>(engine::Ref<T>& part, const char* path) {
    part = Owner().Find(path)->GetInChildren<T>(engine::Inactive::Included);
  };
  find(CommanderName, "LevelUpHighlight/CommanderName");
  find(LevelUpContainer, "LevelUpContainer");
  find(LevelNumLabel, "LevelUpContainer/LevelNumContainer/LevelNumLabel");
  find(LevelUpInstructionsLabel, "LevelUpContainer/LevelUpInstructions");
  find(LevelUpLabel, "LevelUpContainer/LevelUpLabel");
  find(SpendPulse, "SpendPulse");
  // Remembered before an animation moves the pulse; MovePulse needs this position as its
  // destination.
  m_spendPulseHome = SpendPulse->Owner().LocalPosition();
  // Rows are numbered from 1 in the layout: index 0 is CommanderInfoRow1.
  for (std::size_t i = 0; i < commanderInfoRows.size(); ++i) {
    find(commanderInfoRows[i], fmt::format("CommanderStatsContainer/CommanderInfoRow{}", i + 1).c_str());
  }
  find(baseInfoRows[0], "CommanderBaseInfoGrid/BaseInfoRow1");
  find(baseInfoRows[1], "CommanderBaseInfoGrid/BaseInfoRow2");

  DooberPanel = Owner().Find("DooberPanel");

  // Collects what one of the two ways to level up needs. pulseSide is the direction from which its
  // pulse comes in: -1 from the left, 1 from the right.
  const auto findUpgrade = [&](Upgrade& upgrade, const char* side, const char* counter, const char* row,
                               const char* button, const char* title, float pulseSide) {
    const std::string group = std::string("Backsplashes/") + side;
    find(upgrade.pulse, (group + "/SpendPulse").c_str());
    find(upgrade.counter, (group + "/" + counter).c_str());
    find(upgrade.row, row);
    upgrade.pulseHome = upgrade.pulse->Owner().LocalPosition();
    upgrade.pulseSide = pulseSide;
    upgrade.row->SetTitle(Localizer::GetString(title));
    upgrade.button = StyleGuide::AddCtaButton(*Owner().Find(button)->Get<toolkit::Widget>());
    upgrade.button->TurnOnVfx();
  };
  findUpgrade(m_rankUpgrade, "LeftGroup", "ShardUpgradeLevel", "CommanderShardsRowContainer", "CTAButtonContainer2",
              "ID_RANK", -1);
  findUpgrade(m_trainingUpgrade, "RightGroup", "MarksUpgradeLevel", "CommanderExperienceRowContainer",
              "CTAButtonContainer", "ID_TRAINING", 1);
  // From here on OnUpdate may touch the parts and Open may load another commander directly.
  m_initialized = true;
}

// Switches the window to a commander, on setup as well as later. An id that the rules don't know
// throws std::invalid_argument, since nothing below could be drawn without a config.
void CommanderInfoWindow2::Load(std::string_view commanderId) {
  m_commanderConfig = WorldRulesFacade::Instance().GetCommanderConfig(commanderId);
  if (!m_commanderConfig) throw std::invalid_argument(fmt::format("Unknown commander {}", commanderId));
  CommanderName->SetText(m_commanderConfig->FlavorName());
  // Makes RefreshLevelUpInfo write the new commander's level at once instead of leaving the old
  // number in place.
  m_setLevelNum = true;
  // Drops a celebration that belongs to the commander shown before.
  m_animState = LevelUpAnimState::idle;
  OnChange();
}

// ---- Data

void CommanderInfoWindow2::RefreshData() {
  const WorldRulesFacade& rules = WorldRulesFacade::Instance();
  m_bonusCardData.clear();
  // Null means that the player doesn't have the commander yet. Both step configs are then null as
  // well, and the window offers the unlock.
  m_commander = CommanderUtils::GetCommanderData(m_commanderConfig->id);
  // The row of the current rank holds the costs of leaving it, so a missing row or one without
  // costs means that there is no further rank. Training works in the same way.
  m_rankConfig = m_commander ? rules.GetCommanderRankConfig(m_commanderConfig->id, m_commander->rank) : nullptr;
  m_trainingConfig =
      m_commander ? rules.GetCommanderTrainingConfig(m_commanderConfig->id, m_commander->trainingLevel) : nullptr;
  // The level that the player sees is the sum of both tracks: rank 3 and training 2 make level 5.
  const std::int32_t level = m_commander ? m_commander->rank + m_commander->trainingLevel : 0;
  if (m_commander) {
    if (const auto* classConfig = rules.GetCommanderClassConfig(m_commanderConfig->classId)) {
      for (const std::string& stat : classConfig->displayStats) AddBonusCard(level, stat);
    }
  }
  const std::string& id = m_commanderConfig->id;  // building levels start at 0, commander levels at 1
  // At commander level 5 the buildings are at level 4 now and 5 next. A locked commander has level
  // 0, which max keeps from becoming -1; now and next are then both 0, so no gain is shown.
  m_defenseCardData = {CombatViewUtils::GetCommanderMainDefense(id, std::max(level - 1, 0)),
                       CombatViewUtils::GetCommanderSecondaryDefense(id, std::max(level - 1, 0))};
  m_nextDefenseCardData = {CombatViewUtils::GetCommanderMainDefense(id, level),
                           CombatViewUtils::GetCommanderSecondaryDefense(id, level)};
}

// Adds a card for one stat, comparing the config row of this level with that of the next. The
// cards keep the order of the class's displayStats, which is also the order of the rows.
void CommanderInfoWindow2::AddBonusCard(std::int32_t level, const std::string& statId) {
  const WorldRulesFacade& rules = WorldRulesFacade::Instance();
  const auto* now = rules.GetCommanderLevelConfig(m_commanderConfig->classId, m_commanderConfig->rarity, level);
  const auto* next = rules.GetCommanderLevelConfig(m_commanderConfig->classId, m_commanderConfig->rarity, level + 1);
  // A stat that is missing from a row counts as 0, except for the troop level, which falls back to
  // the given number. At level 5, with no such stat in either row, the card goes from 5 to 6.
  const auto valueIn = [&](const CommanderLevelConfig* row, float troopLevel) {
    const float* value = row ? row->stats.Find(statId) : nullptr;
    if (value) return *value;
    return statId == CommanderStatID::TroopLevel ? troopLevel : 0;
  };
  CommanderInfoRowData card;
  card.statName = CommanderStatID::GetLocKey(statId);
  card.spriteName = CommanderStatID::GetSpriteName(statId);
  card.currentValue = valueIn(now, static_cast<float>(level));
  card.nextValue = next ? valueIn(next, card.currentValue + 1) : 0;
  card.renderType = CommanderInfoRowData::RenderType::Integer;
  const std::string format = CommanderStatID::GetFormatLocKey(statId);
  // Without a text for this id the card keeps its Integer format; an unknown id would otherwise
  // take precedence in the row.
  if (Localizer::HasString(format)) card.formatLocKey = format;
  m_bonusCardData.push_back(std::move(card));
}

template <class Row>
static bool HasRequiredBuilding(const Row& row) {
  return LocalBuildingUtils::HasRequiredBuildingTypeLevel(row.requiredBldgType, row.requiredBldgLevel);
}

// Tells whether each cost can be paid on its own. An empty list passes, so callers that take
// missing costs for the end of a track have to test for that themselves.
static bool CanPay(const std::vector<RedeemerObject>& costs, bool ignoresSoftCurrency) {
  return std::ranges::all_of(costs, [&](const RedeemerObject& cost) {
    return (ignoresSoftCurrency && cost.data == RedeemerUtil::SOFT_CURRENCY_ID) ||
           LocalPlayerUtils::CanApplySpend(cost);
  });
}

// Rank and training take turns: a step of one can require a level of the other.
bool CommanderInfoWindow2::CanRankUp(bool ignoresSoftCurrency) const {
  // m_rankConfig is set only if there is a commander, so testing it first also guards the use of
  // m_commander. With requiredCmdrTraining 4, a commander at training 3 fails here whatever the
  // player owns.
  return m_rankConfig && !m_rankConfig->costData.empty() &&
         m_commander->trainingLevel >= m_rankConfig->requiredCmdrTraining && HasRequiredBuilding(*m_rankConfig) &&
         CanPay(m_rankConfig->costData, ignoresSoftCurrency);
}

// The counterpart of CanRankUp with the roles swapped: here the rank must have reached the
// required level. Soft currency is not left out of the costs.
bool CommanderInfoWindow2::CanTrainUp() const {
  return m_trainingConfig && !m_trainingConfig->costData.empty() &&
         m_commander->rank >= m_trainingConfig->requiredCmdrRank && HasRequiredBuilding(*m_trainingConfig) &&
         CanPay(m_trainingConfig->costData, /*ignoresSoftCurrency=*/false);
}

void CommanderInfoWindow2::Refresh() {
  Picture->Show(m_commanderConfig->portraitTag, m_commanderConfig->faction);
  RefreshStats();
  // Having the commander decides which use the left button gets: ranking up or unlocking.
  if (m_commander) {
    RefreshUpgradeStatus();
  } else {
    RefreshUnlock();
  }
  RefreshLevelUpInfo();
}

void CommanderInfoWindow2::RefreshStats() {
  // Next values are a preview of a step within reach. A rank that lacks nothing but soft currency
  // counts, so the player still sees what it would bring.
  const bool showsNext = ShowNextLevelAlways || CanTrainUp() || CanRankUp(/*ignoresSoftCurrency=*/true);
  for (std::size_t i = 0; i < commanderInfoRows.size(); ++i) {
    // Leftover rows are emptied, which also clears what another commander left there. A locked
    // commander has no cards, so its stat rows are blank.
    if (i < m_bonusCardData.size()) {
      commanderInfoRows[i]->Refresh(m_bonusCardData[i], showsNext);
    } else {
      commanderInfoRows[i]->RefreshAsBlank();
    }
  }
  for (std::size_t i = 0; i < baseInfoRows.size(); ++i) {
    // Without next data the row hides its arrows and next values.
    baseInfoRows[i]->Refresh(m_defenseCardData[i], showsNext ? m_nextDefenseCardData[i] : std::nullopt,
                             Localizer::ToUpper(Localizer::GetString(i == 0 ? "ID_TOWER" : "ID_TURRETS")), i == 0);
  }
}

// ---- Ranking up and training

static const BuildingConfig* FindMissingBuilding(const std::string& type, std::int32_t level) {
  // Null means that no building card is needed, which is what the cost row expects. allowFail lets
  // the lookup come back without a config.
  if (LocalBuildingUtils::HasRequiredBuildingTypeLevel(type, level)) return nullptr;
  return RulesFacade::Instance().GetBuildingConfigForType(type, level, /*allowFail=*/true);
}

void CommanderInfoWindow2::RefreshUpgradeStatus() {
  const bool canRankUp = CanRankUp(/*ignoresSoftCurrency=*/false);
  // Takes the row as auto because rank and training have different config types with the same cost
  // and building fields. A missing row and one without costs both become null costs, the sign for
  // a finished track.
  const auto refresh = [this](Upgrade& upgrade, std::int32_t step, const auto* row, bool isPrimary,
                              const char* maxLabel, void (CommanderInfoWindow2::*onClick)()) {
    const bool hasCosts = row && !row->costData.empty();
    RefreshUpgrade(upgrade, step, hasCosts ? &row->costData : nullptr, row ? row->requiredBldgType : "",
                   row ? row->requiredBldgLevel : 0, isPrimary, maxLabel, onClick);
  };
  // At most one button gets the primary color. If both steps are possible, the rank has it and
  // training stays secondary.
  refresh(m_trainingUpgrade, m_commander->trainingLevel, m_trainingConfig, CanTrainUp() && !canRankUp,
          "ID_MAX_TRAINING", &CommanderInfoWindow2::OnTrainUp);
  refresh(m_rankUpgrade, m_commander->rank, m_rankConfig, canRankUp, "ID_MAX_RANK", &CommanderInfoWindow2::OnRankUp);
}

// Draws one track. Null costs mean that it is finished: the level stays visible, while the cards
// and the button go away and the click action is emptied.
void CommanderInfoWindow2::RefreshUpgrade(Upgrade& upgrade, std::int32_t step, const Costs* costs,
                                          const std::string& buildingType, std::int32_t buildingLevel, bool isPrimary,
                                          const char* maxLabel, void (CommanderInfoWindow2::*onClick)()) {
  upgrade.row->SetVisible(true);
  upgrade.row->SetLevel(step);
  if (costs)
    upgrade.row->Refresh(*costs, FindMissingBuilding(buildingType, buildingLevel), /*disableResourceFinder=*/false);
  // Comes after the row's Refresh, which switches the cards on. For a finished track that call is
  // skipped, and this line hides the cards of the last step.
  upgrade.row->HideRequirements(!costs);
  upgrade.button->SetMode(CTAButton::Mode::OneLine);
  // Active means that there is a further step, not that it can be paid; the color shows whether it
  // is the step to take now.
  upgrade.button->SetState(Localizer::GetString(costs ? "ID_LEVELUP_LABEL" : maxLabel), {}, {},
                           costs ? CTAButton::Style::Active : CTAButton::Style::Disabled,
                           isPrimary ? CTAButton::StyleColor::Primary : CTAButton::StyleColor::Secondary);
  upgrade.button->SetOnClickCallback(costs ? Hux::Action<>{this, onClick} : Hux::Action<>());
  upgrade.button->Owner().SetActive(costs != nullptr);
}

void CommanderInfoWindow2::RefreshUnlock() {
  auto& log = WylCommon::WylLogger::GetLogger<CommanderInfoWindow2>();
  // Unlocking goes through the rank side alone, so the training side is switched off.
  m_trainingUpgrade.row->SetVisible(false);
  m_trainingUpgrade.button->Owner().SetActive(false);
  // Rank 0 describes the unlock itself: its costs and building are what the player needs to get
  // the commander.
  const auto* firstRank = WorldRulesFacade::Instance().GetCommanderRankConfig(m_commanderConfig->id, 0);
  if (!firstRank) return log.Error("Failed to find unlock data for: {0}", m_commanderConfig->id);
  // With neither a cost nor a missing building there would be nothing to show as a requirement, so
  // the window is logged as misconfigured and hidden.
  if (firstRank->costData.empty() && HasRequiredBuilding(*firstRank)) {
    log.Error("Commander: {0} does not have a non-SC unlock cost!", m_commanderConfig->id);
    return Owner().SetActive(false);
  }
  m_rankUpgrade.row->SetVisible(true);
  m_rankUpgrade.row->Refresh(firstRank->costData,
                             FindMissingBuilding(firstRank->requiredBldgType, firstRank->requiredBldgLevel),
                             /*disableResourceFinder=*/false);

  CTAButton& button = *m_rankUpgrade.button;
  button.Owner().SetActive(true);
  button.SetOnClickCallback({this, &CommanderInfoWindow2::OnUnlock});
  const std::string label = Localizer::GetString("ID_LEVELUP_LABEL");
  // Soft currency gets a place on the button, so its entry is picked out of the costs; null means
  // that the unlock has no such price.
  const RedeemerObject* price =
      engine::Find(firstRank->costData, RedeemerUtil::SOFT_CURRENCY_ID, &RedeemerObject::data);
  // Without a price one line is enough, and the button is disabled until the costs can be paid.
  if (!price) {
    button.SetMode(CTAButton::Mode::OneLine);
    return button.SetState(label, {}, {},
                           CanPay(firstRank->costData, /*ignoresSoftCurrency=*/false) ? CTAButton::Style::Active
                                                                                      : CTAButton::Style::Disabled,
                           CTAButton::StyleColor::Primary);
  }
  const auto amount = static_cast<std::int32_t>(price->quantity);
  const auto* good = RulesFacade::Instance().GetDisplayableGoodById(RedeemerUtil::SOFT_CURRENCY_ID, {});
  button.SetMode(CTAButton::Mode::TwoLinesWithIcon);
  // The style depends on the soft currency alone. Other costs are tested when the button is
  // tapped, in OnUnlock.
  button.SetState(
      label, Localizer::FormatInteger(amount), good ? good->IconPath(LocalPlayerUtils::Faction()) : "",
      LocalPlayerUtils::CanAffordSoftCurrency(amount) ? CTAButton::Style::Active : CTAButton::Style::Insufficient,
      CTAButton::StyleColor::Primary);
}

void CommanderInfoWindow2::RefreshLevelUpInfo() {
  // A track goes on as long as its current row has costs, the same test that RefreshUpgradeStatus
  // uses for the buttons.
  const bool hasNextRank = m_rankConfig && !m_rankConfig->costData.empty();
  const bool hasNextTraining = m_trainingConfig && !m_trainingConfig->costData.empty();
  if (m_commander) {
    LevelUpInstructionsLabel->SetText(hasNextRank && hasNextTraining ? "ID_SELECT_WHICH_TO_USE" : "");
    // The maximum is reported once both tracks are finished; a single finished one still leaves a
    // way to level up.
    LevelUpLabel->SetText(hasNextRank || hasNextTraining ? "ID_LEVELUP_LABEL" : "ID_MAX_RANK");
  } else {
    LevelUpInstructionsLabel->SetText("ID_USE_SHARDS_TO_UNLOCK");
    LevelUpLabel->SetText("ID_UI_UNLOCK");
  }
  const std::int32_t rank = m_commander ? m_commander->rank : 0,
                     training = m_commander ? m_commander->trainingLevel : 0;
  // During a celebration the number is left alone, so that it changes with the pop and not as soon
  // as new data arrives. The two counters below don't wait.
  if (m_setLevelNum || m_animState == LevelUpAnimState::idle) LevelNumLabel->SetText(std::to_string(rank + training));
  m_setLevelNum = false;
  m_rankUpgrade.counter->SetText(std::to_string(rank));
  m_trainingUpgrade.counter->SetText(std::to_string(training));
  LevelUpContainer->Reposition();
}

// ---- Leveling up

void CommanderInfoWindow2::OnRankUp() {
  // Ignores taps while a request is under way and for a short time after a success, so that quick
  // taps don't send the same step twice.
  if (!m_rankConfig || !m_commander || m_rankUpgrade.isPending || m_rankUpgrade.cooldownSeconds > 0) return;
  // Tells the player which training level is missing instead of sending a request that doesn't
  // meet the requirement.
  if (const std::int32_t training = m_rankConfig->requiredCmdrTraining; m_commander->trainingLevel < training) {
    return FloatingTextManager::SpawnTextUI(Localizer::Substitute("ID_RANK_NEEDS_TRAINING", "number", training));
  }
  // Set before the call, because the reply clears it; set afterwards, it would stay on if the
  // reply came at once.
  m_rankUpgrade.isPending = true;
  // The costs are copied, since a refresh may move m_rankConfig to the next rank before the reply
  // is handled. The window may have closed by then, hence the checked reference.
  CommanderUtils::RankUp(
      m_commander->_id, *m_rankConfig,
      [window = engine::Ref<CommanderInfoWindow2>(this), costs = m_rankConfig->costData](bool hasSucceeded) {
        if (window) window->OnLevelUp(window->m_rankUpgrade, costs, hasSucceeded);
      });
}

// Works like OnRankUp, with its own pending flag and cooldown, so a running rank request doesn't
// block training.
void CommanderInfoWindow2::OnTrainUp() {
  if (!m_trainingConfig || !m_commander || m_trainingUpgrade.isPending || m_trainingUpgrade.cooldownSeconds > 0) return;
  if (const std::int32_t rank = m_trainingConfig->requiredCmdrRank; m_commander->rank < rank) {
    return FloatingTextManager::SpawnTextUI(Localizer::Substitute("ID_TRAINING_NEEDS_RANK", "number", rank));
  }
  m_trainingUpgrade.isPending = true;
  CommanderUtils::TrainUp(
      m_commander->_id, *m_trainingConfig,
      [window = engine::Ref<CommanderInfoWindow2>(this), costs = m_trainingConfig->costData](bool hasSucceeded) {
        if (window) window->OnLevelUp(window->m_trainingUpgrade, costs, hasSucceeded);
      });
}

// Handles the reply for either track. A failure just makes the button usable again; a success
// starts the effects and redraws with the new data.
void CommanderInfoWindow2::OnLevelUp(Upgrade& upgrade, const Costs& costs, bool hasSucceeded) {
  constexpr float kCooldownSeconds = 0.2f;
  upgrade.isPending = false;
  if (!hasSucceeded) return;
  upgrade.cooldownSeconds = kCooldownSeconds;
  const std::int32_t level = m_commander->rank + m_commander->trainingLevel;
  // A further level-up during a celebration starts it over. If the level is now 7, the label goes
  // to 6, and the pop of the new round brings the 7.
  if (m_animState != LevelUpAnimState::idle) LevelNumLabel->SetText(std::to_string(level - 1));
  AnimateUpgrade(upgrade);
  SpawnCostDoobers(upgrade, costs);
  // Has to precede OnChange, which would write the level number at once in the idle state. With
  // the timer at 0, the next update goes on to the first beat.
  m_animState = LevelUpAnimState::start;
  m_levelUpAnimTimer = 0;
  OnChange();
}

// Slides a pulse from the given place to its home while its alpha follows a curve from 0. Hiding
// it afterwards is up to the caller's timer, which OnUpdate counts down.
static void MovePulse(engine::SceneObject& pulse, const Vector3& from, const Vector3& home) {
  const CommanderLevelUpConfig& times = LevelUpTimes();
  pulse.SetActive(true);
  pulse.SetLocalPosition(from);
  PositionTween::Begin(pulse, times.sideSpendPulseTravelDur, home)->curve = times.sideSpendPulseMotionCurve;
  pulse.Get<toolkit::Widget>()->SetAlpha(0);
  AlphaTween::Begin(pulse, times.spendPulseDur, times.spendPulseAlpha)->curve = times.spendPulseCurve;
}

void CommanderInfoWindow2::AnimateUpgrade(Upgrade& upgrade) {
  constexpr int kMaxEffects = 1000;
  VFXManager::CreateFX("ui_commanderUpgradeCTAVFX", upgrade.button->Owner().Position(), engine::kNoRotation, Vector3(1),
                       {}, kMaxEffects);
  // Quick level-ups repeat the effect on the button, but a pulse that is still moving is left to
  // finish.
  if (upgrade.pulseSecondsLeft > 0) return;
  const CommanderLevelUpConfig& times = LevelUpTimes();
  upgrade.pulseSecondsLeft = times.sideSpendPulseTravelDur;
  // With a travel of 100 the left pulse starts 100 to the left of its home, the right one 100 to
  // the right, and both move inward.
  MovePulse(upgrade.pulse->Owner(), upgrade.pulseHome + Vector3(upgrade.pulseSide * times.sideSpendPulseTravel, 0, 0),
            upgrade.pulseHome);
}

// Makes chips fly from the costs to the level, colored by the rarity of the goods.
void CommanderInfoWindow2::SpawnCostDoobers(const Upgrade& upgrade, const Costs& costs) const {
  constexpr float kDelayStepSeconds = 0.05f, kSpreadAngle = 60, kMinScale = 0.65f;
  constexpr int kFirstRarityWithColor = 2;
  using engine::random::Range;
  auto* doobers = DooberManager::Instance();
  if (!doobers) return;
  const CommanderLevelUpConfig& levelUpTimes = LevelUpTimes();
  // Both ends are converted to the panel's own coordinates, because the chips are spawned inside
  // it.
  const Vector3 origin = DooberPanel->ToLocal(upgrade.row->Owner().Position());
  const Vector3 target = DooberPanel->ToLocal(LevelNumLabel->Owner().Position());
  for (const RedeemerObject& cost : costs) {
    const Item* item = RulesFacade::Instance().GetItemConfig(cost.data);
    // Goods below this rarity, or without an item config, use the common chip.
    const bool hasColor = item && StyleGuide::GetRarityNum(item->rarity) >= kFirstRarityWithColor;
    const std::string chip = fmt::format("ui_01_{}_chip_{}_01", upgrade.chip,
                                         engine::EnumName(hasColor ? item->rarity : ItemRarity::common));
    // Gives at least one chip and at most maxChips: with a limit of 10, a quantity of 500 makes 10
    // chips and 0 makes 1. Clamping in 64 bits before the cast keeps huge quantities from
    // overflowing int. maxChips must not be below 1, as std::clamp needs ordered bounds.
    const auto count = static_cast<int>(std::clamp<std::int64_t>(cost.quantity, 1, upgrade.maxChips));
    // Counting from 1 spaces the chips out in time: the first gets a delay of 0.05 seconds, the
    // tenth 0.5. The delays start over for the next cost.
    for (int i = 1; i <= count; ++i) {
      const Vector3 offset(Range(-levelUpTimes.dooberSpreadX, levelUpTimes.dooberSpreadX),
                           Range(-levelUpTimes.dooberSpreadY, levelUpTimes.dooberSpreadY), 0);
      engine::SceneObject* doober = doobers->SpawnDoober(
          origin + offset, *DooberPanel, {.itemId = chip, .prefab = DooberManager::PrefabType::Sprite},
          {target, kSpreadAngle, 0, kDelayStepSeconds * static_cast<float>(i),
           DooberManager::DooberMotionFlavor::Region});
      doober->SetLocalScale(Vector3(levelUpTimes.dooberScale * Range(kMinScale, 1.f)));
    }
  }
}

// ---- Level-up celebration

void CommanderInfoWindow2::OnUpdate() {
  // The first frames may come before SetupWindow, when there are no parts yet.
  if (!m_initialized) return;
  const float elapsed = engine::time::FrameTime();
  for (Upgrade* upgrade : {&m_rankUpgrade, &m_trainingUpgrade}) {
    // The timers run on below 0; nothing but the comparison with 0 matters, so they need no lower
    // limit.
    upgrade->cooldownSeconds -= elapsed;
    upgrade->pulseSecondsLeft -= elapsed;
    upgrade->pulse->Owner().SetActive(upgrade->pulseSecondsLeft > 0);
  }
  m_spendPulseTimer -= elapsed;
  SpendPulse->Owner().SetActive(m_spendPulseTimer > 0);
  UpdateCelebration(elapsed);
}

void CommanderInfoWindow2::UpdateCelebration(float elapsed) {
  if (m_animState == LevelUpAnimState::idle) return;
  m_levelUpAnimTimer -= elapsed;
  if (m_levelUpAnimTimer > 0) return;
  const bool isOver = m_animState == LevelUpAnimState::beatFinish;
  // Goes to the next enumerator by number, so the order in which LevelUpAnimState is declared is
  // the order in which the beats play. After beatFinish it returns to idle.
  StartBeat(isOver ? LevelUpAnimState::idle : static_cast<LevelUpAnimState>(static_cast<int>(m_animState) + 1));
}

// Starts a beat and sets how long it lasts. Durations are added to the timer, not assigned, so
// that a late frame doesn't delay the rest: at -0.02, a beat of 0.5 gets 0.48.
void CommanderInfoWindow2::StartBeat(LevelUpAnimState next) {
  const CommanderLevelUpConfig& times = LevelUpTimes();
  m_animState = next;
  switch (next) {
    case LevelUpAnimState::beatSwoosh:
      m_levelUpAnimTimer += times.beatSwoosh;
      AudioManager::Play("ui_commander_levelup");
      AudioManager::Play("ui_softcurrency_travel");
      // Both cost rows fade in again, whichever track was used.
      for (const Upgrade* upgrade : {&m_rankUpgrade, &m_trainingUpgrade}) {
        engine::SceneObject& row = upgrade->row->Owner();
        row.Get<toolkit::Widget>()->SetAlpha(0);
        AlphaTween::Begin(row, 0.5f, 1);
      }
      break;
    case LevelUpAnimState::beatPop: {
      m_levelUpAnimTimer += times.beatPop;
      AudioManager::Play("ui_softcurrency_hit");
      AudioManager::Play("ui_commander_levelup_spend");
      engine::SceneObject& number = LevelNumLabel->Owner();
      VFXUI_SparkleBlast::Play(*number.Parent(), "UI/SharedComponents/VFXUI_SparkleBlast2");
      number.SetLocalScale(Vector3(LevelUpNumScale));
      ScaleTween::Begin(number, LevelUpDuration, Vector3(1))->method = toolkit::Tween::Method::BounceIn;
      // The number that was held back during the celebration is read here from the current data,
      // so several quick level-ups end on the right sum.
      if (m_commander) LevelNumLabel->SetText(std::to_string(m_commander->rank + m_commander->trainingLevel));
      break;
    }
    case LevelUpAnimState::beatDownSwoosh:
      m_levelUpAnimTimer += times.beatDownSwoosh;
      // OnUpdate keeps the pulse visible while this timer is above 0, and hides it afterwards.
      m_spendPulseTimer = times.spendPulseDur;
      MovePulse(SpendPulse->Owner(), m_spendPulseHome + Vector3(0, times.sideSpendPulseTravel, 0), m_spendPulseHome);
      break;
    // Adds no time, so the next update already returns to idle while the flashes play on with
    // their own delays.
    case LevelUpAnimState::beatFinish: FlashRows(); break;
    case LevelUpAnimState::idle: RefreshLevelUpInfo(); break;  // the server may have refused the level-up
    default: break;
  }
}

void CommanderInfoWindow2::FlashRows() {
  const CommanderLevelUpConfig& times = LevelUpTimes();
  // Grows from row to row, so the flash trickles down: with a trickleDelay of 0.1 the first row
  // starts after 0.1, the second after 0.2. The building rows carry on where the stats end.
  float delay = 0;
  const auto flash = [&](auto& row) {
    delay += times.trickleDelay;
    row->Flash(times.trickleFlashAlpha, times.trickleFadeDur, delay);
  };
  for (const auto& row : commanderInfoRows) flash(row);
  for (const auto& row : baseInfoRows) flash(row);
}

// ---- Unlocking

void CommanderInfoWindow2::OnUnlock() {
  const auto* firstRank = WorldRulesFacade::Instance().GetCommanderRankConfig(m_commanderConfig->id, 0);
  auto* commanders = Hux::Zentro::Hub::Find<CommanderManager>();
  // A second tap during a request does nothing, nor does a commander without unlock data.
  if (isUnlocking || !firstRank || !commanders) return;
  // Tests the full costs, which the button's style may not reflect, and tells the player if
  // something is lacking.
  if (!LocalPlayerUtils::CanApplySpends(firstRank->costData, /*ignoreBuyable=*/false)) {
    return FloatingTextManager::SpawnTextUI("ID_INSUFFICIENT_RESOURCES");
  }
  isUnlocking = true;
  // The id is copied because Open can switch this window to another commander before the reply
  // arrives.
  commanders->UnlockCommander(
      m_commanderConfig->id, /*needsBuy=*/false,
      [window = engine::Ref<CommanderInfoWindow2>(this), id = m_commanderConfig->id](bool hasSucceeded) {
        if (window) window->OnUnlocked(hasSucceeded, id);
      });
}

void CommanderInfoWindow2::OnUnlocked(bool hasSucceeded, const std::string& id) {
  // Cleared for both results, so that the player can try again after a failure.
  isUnlocking = false;
  if (!hasSucceeded) return FloatingTextManager::SpawnTextUI("ID_COMMANDER_UNLOCK_FAILED");
  AudioManager::Play("ui_commander_unlock");
  // Fetches the new commander, which turns the unlock button into the one for ranking up and
  // brings back the training side.
  OnChange();
  // Uses the id of the request, not that of the commander on display.
  TourManager::Instance().StartTour(std::make_unique<BT_CommanderUnlockTour>(id));
}

void CommanderInfoWindow2::OnInfo() { CommanderLevelUpInfoModal::Open(); }

// ---- Explanation of levels

void CommanderLevelUpInfoModal::Open() {
  AudioClick::Play();
  const auto info = std::make_shared<Hux::WindowInitInfo>();
  info->sourceName = "CommanderClassModal.Open";
  Hux::WindowManager::Instance()->Open(QueltWindowLayer::Modal(), "CommanderLevelUpInfoModal", info);
}

void CommanderLevelUpInfoModal::SetupWindow() {
  // The text depends on the player's faction, whose name in capitals ends the text id.
  Description->SetText("ID_COMMANDER_LEVEL_INFO_" + engine::ToUpper(LocalPlayerUtils::Faction()));
  NoxModal::SetupWindow();
}
