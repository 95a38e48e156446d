/*
 * Draws one battle of the log and handles its buttons. Render binds texts, colors and visibility
 * to named children of the layout. Portraits, reward grids and the share countdown are set on the
 * widgets themselves, so UpdateFromProps fills them after mounting and after each update. The
 * share label also follows the clock tick, and a failed replay hides its button directly.
 */
#include "client/combat/reports/log/CombatLogEntryView.h"

#include <algorithm>
#include <cmath>

#include "client/army/select/ArmySelectConfig.h"
#include "client/combat/session/CombatReplay.h"
#include "client/combat/view/CombatViewUtils.h"
#include "client/core/text/Localizer.h"
#include "client/fx/AudioClick.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/BalanceSections.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/rules/world/CombatUtils.h"
#include "client/session/FeatureKillManager.h"
#include "client/session/NoxTimeManager.h"
#include "client/session/TimeUtils.h"
#include "client/social/AllianceUtils.h"
#include "client/social/chat/ChatUtils.h"
#include "client/social/PlayerNameUtils.h"
#include "client/social/PromptUtils.h"
#include "client/ui/items/RewardIcon.h"
#include "client/ui/kit/CTAButton.h"
#include "client/ui/kit/UIUtils.h"
#include "engine/core/Text.h"

using Hux::Localizer;
using ReactiveViewLayer::ElementPtr;
using ReactiveViewLayer::ViewElement;

// ---- Texts

std::string CombatLogEntryView::GetCombatTypeFromTags(const CombatLogData& entry) {
  // The commas at both ends make the search match whole tags: ",rally,base," contains ",base,",
  // while a longer tag that merely includes the word does not match.
  const std::string tags = "," + entry.combatTags + ",";
  const auto hasTag = [&](std::string_view tag) { return engine::ContainsText(tags, "," + std::string(tag) + ","); };
  // The order matters: an npc battle is named before bCampaign is looked at, and both return
  // without the words for attack or defense.
  if (hasTag("npc")) return Localizer::GetString(hasTag("rally") ? "ID_LOG_RALLY_OUTPOST" : "ID_LOG_PATROL");
  if (entry.bCampaign) return Localizer::GetString("ID_LOG_TRIAL");
  std::string text;
  // The parts are joined in this order, whatever the order of the tags: "rally,base,defending"
  // gives the rally, base and defense texts, with a space added only before the last.
  if (hasTag("rally")) text += Localizer::GetString("ID_LOG_RALLY");
  if (hasTag("base")) text += Localizer::GetString("ID_LOG_BASE");
  if (hasTag("harvest")) text += Localizer::GetString("ID_LOG_RESOURCE");
  if (hasTag("attacking")) {
    text += " " + Localizer::GetString("ID_LOG_ATTACK");
  } else if (hasTag("defending")) {
    text += " " + Localizer::GetString("ID_LOG_DEFENSE");
  }
  return text;
}

static std::string TypeText(const CombatLogData& entry) {
  std::string text = CombatLogEntryView::GetCombatTypeFromTags(entry);
  if (entry.enemyUID != 0) {
    text += " " + Localizer::GetString("ID_VS") + " " +
            PlayerNameUtils::UIFormat(CombatViewUtils::GetPlayerName(entry.enemyName));
  }
  const ArmySelectConfig* config = ArmySelectConfig::Instance();
  // The estimate of the odds needs the config; without it the text ends after the opponent's name.
  if (!config) return text;
  const bool isEven = entry.myArmyPower == entry.enemyArmyPower;  // also true if both are unknown
  const float ratio = isEven ? 1 : WorldShared::CombatUtils::GetArmyPowerRatio(entry.myArmyPower, entry.enemyArmyPower);
  return text + "      (" + Localizer::GetString(config->GetCombatInfo(ratio).locKey) + ")";
}

// ---- Rendering

ElementPtr CombatLogEntryView::Render() {
  const CombatLogData& entry = *props->logEntry;
  auto root = GetComponentRoot();
  AddOutcome(*root);
  root->Add(Bind("Timestamp", GOP().SetLabelText(ChatUtils::GetRelativeTimestamp(entry.addedTime))));
  root->Add(Bind("Title", GOP().SetActive(false)));
  root->Add(Bind("TypeLbl", GOP().SetLabelText(TypeText(entry))));
  // One coordinate above zero is enough to count as a location; {0, 0} leaves the label empty.
  const bool hasLocation = entry.location.q > 0 || entry.location.r > 0;
  root->Add(Bind(
      "TopLabel",
      GOP().SetLabelText(hasLocation ? Localizer::GetString("ID_UI_LOG_LOCATION") + entry.location.ToString() : "")));
  AddSide(*root, "Icon1", entry.myCommanderId, entry.myArmyPower);
  AddSide(*root, "Icon2", entry.theirCommanderId, entry.enemyArmyPower);
  AddHealth(*root);

  const char* lootText = entry.bAttacker ? "ID_UI_LOG_RESOURCES_STOLEN" : "ID_UI_LOG_RESOURCES_LOST";
  root->Add(Bind("RewardLbl", GOP().SetActive(!entry.rewards.empty())));
  root->Add(Bind("LootLbl", GOP().SetActive(!entry.lost.empty()).SetLabelText(lootText)));
  // Both grids are bound without properties here; UpdateFromProps puts the icons into them.
  root->Add(Bind("RewardGrid"));
  root->Add(Bind("LootGrid"));

  // Replaying and sharing both work by battleId, so a battle without one offers neither button.
  const bool wasRecorded = !entry.battleId.empty();
  root->Add(Bind("ClaimButton",
                 GOP()
                     .SetActive(wasRecorded && !FeatureKillManager::IsFeatureHidden(FeatureKillManager::COMBAT_REPLAYS))
                     .SetOnClick(this, &CombatLogEntryView::OnReplay)));
  const bool canShare = wasRecorded && !FeatureKillManager::IsFeatureHidden(FeatureKillManager::SHARE_COMBAT_REPLAYS);
  // Outside an alliance the button stays visible with the disabled sprite, and its click handler
  // is bound all the same.
  root->Add(Bind("ShareButton", GOP()
                                    .SetActive(canShare)
                                    .SetSpriteName(AllianceUtils::LocalAID() > 0 ? CTAButton::secondaryButtonNormal
                                                                                 : CTAButton::buttonDisabled)
                                    .SetOnClick(this, &CombatLogEntryView::OnShare)));
  root->Add(Bind("ShareButton/Text"));
  return root;
}

void CombatLogEntryView::AddOutcome(ViewElement& root) const {
  struct Outcome {
    const char* text;
    engine::Color color;
  };
  static const Outcome kTie{"ID_TIE", {0.8392157f, 0.654902f, 0.21960784f, 1}};
  static const Outcome kVictory{"ID_VICTORY", {0.4f, 0.73333335f, 0.41568628f, 1}};
  static const Outcome kDefeat{"ID_DEFEAT", {0.62352943f, 0.18431373f, 0.26666668f, 1}};
  const CombatLogData& entry = *props->logEntry;
  const Outcome* outcome = &kTie;
  // Ties are sorted out first because WasVictorious compares with the two winners only and would
  // return false for a tie, which would read as a defeat. A defender (bAttacker false) with result
  // 2 gets the victory bar.
  if (entry.result != CombatLogData::Tie) outcome = entry.WasVictorious() ? &kVictory : &kDefeat;
  auto bar = GOP().SetWidgetColor(outcome->color).SetColliderEnabled(entry.enemyUID != 0);
  // The lambda copies the uid, so a later click does not depend on the entry still being alive.
  if (entry.enemyUID != 0) bar.SetOnClick([uid = entry.enemyUID] { PromptUtils::ShowPlayerContextMenu(uid); });
  root.Add(Bind("TopBar", std::move(bar)));
  root.Add(Bind("ResultLbl", GOP().SetLabelText(outcome->text)));
}

// Binds one side's texts under the prefix in icon: "Icon1" reaches Icon1Texture, Icon1Lbl,
// Icon1NameLbl and Icon1apLbl. The portrait follows in UpdateFromProps.
void CombatLogEntryView::AddSide(ViewElement& root, const std::string& icon, const std::string& commanderId,
                                 std::int32_t armyPower) const {
  const CommanderConfig* config = WorldRulesFacade::Instance().GetCommanderConfig(commanderId);
  std::string name;
  if (config) {
    name = config->FlavorName();
  } else if (props->logEntry->baseDefender) {
    name = Localizer::GetString("ID_LOG_UNDEFENDED");
  }
  root.Add(Bind(icon + "Texture"));
  root.Add(Bind(icon + "Lbl"));
  // Visibility depends on the name because the label text is never empty, thanks to its prefix.
  root.Add(Bind(icon + "NameLbl", GOP().SetActive(!name.empty()).SetLabelText("[u]" + name)));
  // A power of 1 or less is hidden, which covers the default of 0.
  root.Add(Bind(
      icon + "apLbl",
      GOP().SetActive(armyPower > 1).SetLabelText(Localizer::Substitute("ID_LOG_ARMY_POWER", "power", armyPower))));
}

// The player's side has two bars: HealthBar2 for the health after healing and HealthBar1 for the
// health before it. With 0.4 before and 0.55 after, they show 0.55 and 0.4, and the label gets 15
// percent. If the balance data is absent or turns healing off, HealthBar2 is 0, HealthBar1 shows
// the larger value, 0.55, and the label is hidden.
void CombatLogEntryView::AddHealth(ViewElement& root) const {
  const CombatLogData& entry = *props->logEntry;
  const auto& balance = BalanceDataFacade::Instance().balancedata;
  const bool hasHealthBack = balance && balance->commanderHealing && balance->commanderHealing->CombatHealthBackEnabled;
  // A side has no health to show in a campaign battle, or if its commander is unknown in a battle
  // for a base, the case that AddSide labels as undefended.
  const auto hasFought = [&](const std::string& commanderId) {
    const bool isKnown = WorldRulesFacade::Instance().GetCommanderConfig(commanderId) != nullptr;
    return !entry.bCampaign && (isKnown || !entry.baseDefender);
  };
  const bool showsMine = hasFought(entry.myCommanderId);
  const float health = entry.myCommanderHealth, healed = entry.myCommanderHBHealth;

  auto healthBars = root.Add(Bind("Icon1HealthBarGroup"));
  healthBars->Add(Bind("HealthBar2", GOP().SetActive(showsMine).SetProgressBar(hasHealthBack ? healed : 0)));
  healthBars->Add(
      Bind("HealthBar1", GOP().SetActive(showsMine).SetProgressBar(hasHealthBack ? health : std::max(health, healed))));
  root.Add(Bind("Icon2HealthBarGroup"))
      ->Add(Bind("HealthBar1",
                 GOP().SetActive(hasFought(entry.theirCommanderId)).SetProgressBar(entry.theirCommanderHealth)));
  // Clamping turns a healed value below the health into 0 instead of a negative percentage. A gain
  // of 0.004 rounds to 0 and hides the label.
  const auto percent = static_cast<std::int32_t>(std::lround(engine::Clamp01(healed - health) * 100));
  root.Add(
      Bind("Icon1HealthLbl", GOP()
                                 .SetActive(showsMine && hasHealthBack && percent >= 1)
                                 .SetLabelText(Localizer::Substitute("ID_LOG_HEALTH_BACK", "healthBack", percent))));
}

// logEntry is compared as a pointer: an entry changed in place causes no update, while a new
// object with equal contents does.
bool CombatLogEntryView::ShouldComponentUpdate(const Properties& newProps, const State&) {
  return !(newProps == *props);
}

// The tick refreshes the share label alone, so the countdown runs without new properties. The
// direct call fills all widgets at once instead of waiting for a tick.
void CombatLogEntryView::ComponentDidMount() {
  Listen(NoxTimeManager::Instance().OnHuxTick, &CombatLogEntryView::UpdateShareLabel);
  UpdateFromProps();
}

// Sharing a battle starts a cooldown, which the button shows.
void CombatLogEntryView::UpdateShareLabel() {
  const int seconds = AllianceUtils::GetShareCooldownSeconds();
  if (shareLbl) shareLbl->SetText(seconds < 1 ? "ID_SHARE" : TimeUtils::GameFormatSeconds(seconds));
}

void CombatLogEntryView::UpdateFromProps() {
  UpdateShareLabel();
  const CombatLogData& entry = *props->logEntry;
  // A portrait needs both its texture and its label; if either is absent, that side is skipped and
  // the rest is still filled.
  if (icon1 && icon1Lbl) UIUtils::SetCommanderPortrait(entry.myCommanderId, entry.myCommanderLevel, *icon1, *icon1Lbl);
  if (icon2 && icon2Lbl) {
    UIUtils::SetCommanderPortrait(entry.theirCommanderId, entry.theirCommanderLevel, *icon2, *icon2Lbl);
  }
  if (rewardsGrid) RewardIcon::Fill(*rewardsGrid, RedeemerObject::Flatten(entry.rewards));
  if (lootGrid) RewardIcon::Fill(*lootGrid, entry.lost);
}

// ---- Actions

void CombatLogEntryView::OnReplay() {
  WatchReplay(props->logEntry->battleId, this, {this, &CombatLogEntryView::OnReplayFailed});
}

// Changes the widget directly, so a replay that failed is no longer offered, while the entry and
// the properties stay as they are.
void CombatLogEntryView::OnReplayFailed() {
  if (claimButton) claimButton->SetActive(false);
}

void CombatLogEntryView::OnShare() {
  // Render removes the button if the feature is hidden. If it is merely disabled, the button can
  // still be clicked, and the player gets DisabledUI instead of the sound and the sharing.
  if (FeatureKillManager::IsFeatureDisabled(FeatureKillManager::SHARE_COMBAT_REPLAYS))
    return FeatureKillManager::DisabledUI();
  AudioClick::Play();
  AllianceUtils::ShareCombat(*props->logEntry);
}
