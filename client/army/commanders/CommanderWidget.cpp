/*
 * Draws a commander's card in one of two ways: from a bare id and level taken from the rules, or
 * from a live record that the player owns. Both forms of SetCommander store what the card shows
 * and then redraw the portrait and the details. Whether commanderData is null decides which costs
 * apply and whether the card follows later changes. Details start from a cleared state, and the
 * mode turns its own parts back on. Health can also be set or animated from outside, without going
 * through a mode.
 */
#include "client/army/commanders/CommanderWidget.h"

#include "client/army/commanders/ClientCommanderUtils.h"
#include "client/army/commanders/CommanderTalentUpgradeWidget.h"
#include "client/army/commanders/CommanderTokenProgressMeter.h"
#include "client/army/commanders/CommanderUtils.h"
#include "client/army/recovery/CommanderRecoveryPopup.h"
#include "client/army/recovery/RecoveryProgressWidget.h"
#include "client/army/select/ArmySelectConfig.h"
#include "client/core/runtime/Util.h"
#include "client/fx/AudioClick.h"
#include "client/fx/UIVFX_GlowmoteCelebration.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/goods/RedeemerUtil.h"
#include "client/ui/items/LocalItemUtils.h"
#include "client/ui/kit/StyleGuide.h"
#include "client/ui/kit/UIHelper.h"
#include "client/ui/kit/UIUtils.h"
#include "engine/core/Enum.h"
#include "engine/core/Find.h"
#include "engine/core/Text.h"
#include "engine/core/Time.h"
#include "toolkit/core/Panel.h"
#include "toolkit/input/Listener.h"

using engine::Vector3;
using Hux::Zentro::Hub;
using toolkit::Listener;

REGISTER_CLASS(CommanderWidget, engine::Component);

void CommanderWidget::OnCreate() {
  Listener::Get(Owner()).onClick += {this, &CommanderWidget::OnClick};
  // Both buttons open the same recovery popup; the details decide which of them is visible.
  for (const auto& button : {HealButton, RecoverButton})
    Listener::Get(*button).onClick += {this, &CommanderWidget::OnRecover};
  if (auto* commanders = Hub::Find<CommanderManager>())
    commanders->OnCommandersChange += {this, &CommanderWidget::OnCommandersChange};
}

// Also runs from OnDestroy, so that the manager's event does not keep a handler of a destroyed
// card. The manager is looked up again, and nothing happens if there is none.
void CommanderWidget::DisableZentroEvent() {
  if (auto* commanders = Hub::Find<CommanderManager>())
    commanders->OnCommandersChange -= {this, &CommanderWidget::OnCommandersChange};
}

void CommanderWidget::OnClick(SceneObject*) {
  // A card without a handler ignores the tap silently, without the click sound.
  if (!onClick) return;
  AudioClick::Play();
  onClick();
}

// The popup gets the id of the card's commander, or an empty id if the card has no record.
void CommanderWidget::OnRecover(SceneObject*) {
  CommanderRecoveryPopup::Open(commanderData ? std::string_view(commanderData->commanderId) : std::string_view());
}

// Swaps in the new record that has the same _id as the shown one. The match uses _id rather than
// commanderId, so it follows the player's record and not the entry in the rules. If the record has
// gone from the list, the card keeps showing the old one.
void CommanderWidget::OnCommandersChange(const CommanderManager::CommanderList& commanders) {
  if (!commanderData) return;
  const auto found = engine::Find(commanders, commanderData->_id, &CommanderData::_id);
  // An equal pointer means that the list still holds the same object. A record that was changed in
  // place therefore causes no redraw here; callers can use RefreshFromCommanderData for that.
  if (!found || found == commanderData) return;
  commanderData = found;
  RefreshFromCommanderData();
}

// ---- Commander

void CommanderWidget::SetCommander(const std::string& commanderId, std::int32_t level, DetailMode newMode,
                                   bool isEnabled) {
  // Must be cleared before the details are drawn: ShowUnlockProgress would otherwise take the cost
  // of an upgrade instead of an unlock, and OnCommandersChange would later put the old commander
  // back.
  commanderData = nullptr;
  mode = newMode;
  isEnabled_ = isEnabled;
  CommanderId = commanderId;
  Level = level;
  switch (mode) {
    case DetailMode::None: HideDetails(); break;
    case DetailMode::UnlockProgress:
      HideDetails();
      ShowUnlockProgress();
      break;
    case DetailMode::ShowHealth:
      HideDetails();
      // No record supplies a health here, so the slider's present value decides. The bar shows at
      // 0.4, for example, but not at exactly 0 or 1; SetHealth can change this afterwards.
      HealthWidget->Owner().SetActive(HealthSlider->Value() > 0 && HealthSlider->Value() < 1);
      HealButton->SetActive(false);
      RecoverButton->SetActive(false);
      break;
    default: engine::log::Error("Unsupport detail mode for non-owned commander: {}", engine::EnumName(mode));
  }
  // Gets the caller's isEnabled rather than isEnabled_, which ShowUnlockProgress may have
  // replaced. With true it sets the default shader again; with false it leaves the shader chosen
  // by the details.
  ShowPortrait(isEnabled);
}

// The commander must not be null, because the refresh dereferences it at once.
void CommanderWidget::SetCommander(const Commander& commander, DetailMode newMode, bool isEnabled,
                                   bool showsIndicator) {
  commanderData = commander;
  mode = newMode;
  isEnabled_ = isEnabled;
  canShowUpgradeIndicator = showsIndicator;
  RefreshFromCommanderData();
}

// Needs a record, so check HasCommanderData before calling it from outside. The order matters: the
// details may replace the shader that the portrait sets, and they begin by hiding the upgrade
// indicator, so the indicator has to come last.
void CommanderWidget::RefreshFromCommanderData() {
  CommanderId = commanderData->commanderId;
  Level = commanderData->level;
  ShowPortrait(isEnabled_);
  ShowOwnedDetails();
  ShowUpgradeIndicator();
}

void CommanderWidget::SetUndefended() {
  HideDetails();
  if (const ArmySelectConfig* config = ArmySelectConfig::Instance()) {
    PortraitIcon->SetBaseTexturePath(config->NoCommanderPortraitTexturePath);
  }
  ShowPortraitParts(false);
  NameLabel->SetText({});
  // The last commander may have left the disabled shader on the portrait.
  PortraitIcon->SetShader(DefaultPortraitShader);
}

void CommanderWidget::ShowPortraitParts(bool isShown) {
  // Switches the icon's parent, so whatever else sits under that parent disappears with the icon.
  ClassIcon->Owner().Parent()->SetActive(isShown);
  for (const Ref<toolkit::Widget>& part :
       {LevelBadgeAnchor, Ref<toolkit::Widget>(DimRect), Ref<toolkit::Widget>(Frame)}) {
    part->Owner().SetActive(isShown);
  }
}

void CommanderWidget::ShowPortrait(bool isEnabled) {
  const CommanderConfig* config = WorldRulesFacade::Instance().GetCommanderConfig(CommanderId);
  // An id that the rules do not know leaves the previous portrait, name and level on the card.
  if (!config) return;
  // Has to come before the level badge is set below, because it turns the badge on even for a card
  // that is not enabled.
  ShowPortraitParts(true);
  if (const char* frame = StyleGuide::GetRarityBorderSpriteByInt(config->rarity)) Frame->SetSpriteName(frame);
  NameLabel->SetText(config->FlavorName());
  PortraitIcon->SetBaseTexturePath(UIUtils::GetUITexturePath(config->fullSpriteName));
  LevelLabel().SetText(std::to_string(Level));

  const CommanderClassConfig* commanderClass = WorldRulesFacade::Instance().GetCommanderClassConfig(config->classId);
  if (commanderClass) {
    // The object is renamed with the class, for example to "ClassIconScout", so a search by a
    // fixed name will not find it.
    ClassIcon->Owner().SetName("ClassIcon" + config->classId);
  } else {
    engine::log::Error("Invalid classId={} or config does not exist.", config->classId);
  }
  // An unknown class clears the sprite name, so a reused card does not keep the icon of its last
  // commander.
  ClassIcon->SetSpriteName(commanderClass ? commanderClass->icon : std::string());
  LevelBadgeAnchor->Owner().SetActive(isEnabled);
  if (isEnabled) PortraitIcon->SetShader(DefaultPortraitShader);
}

// Creates the label on first use, because `OnCreate` has not run yet if the card was never active.
toolkit::Label& CommanderWidget::LevelLabel() {
  if (!levelLabel) {
    SceneObject* badge =
        UIHelper::InstantiateUIChild("UI/SharedComponents/UI01/LevelIndicator", &LevelBadgeAnchor->Owner());
    badge->SetLocalScale(Vector3(0.65f));
    // Moves the new widgets by the anchor's depth, so that they are layered relative to the badge
    // they belong to.
    UIHelper::AddDepthOffsetToWidgets(badge, LevelBadgeAnchor->Depth());
    levelLabel = Hux::Util::FindComponent<toolkit::Label>(badge, "Label");
  }
  return *levelLabel;
}

// Nothing in the class hides the power again, so a reused card shows the last value until the next
// call.
void CommanderWidget::SetPower(std::int32_t power) {
  PowerRoot->SetActive(true);
  PowerLabel->SetText(std::to_string(power));
}

// ---- Details

void CommanderWidget::HideDetails() {
  // The common starting point of the details. Anything that a mode can turn on must be turned off
  // here, or it stays visible when the card changes to another mode.
  for (const Ref<toolkit::Widget>& part :
       {TalentsWidget, HealthWidget, Ref<toolkit::Widget>(LockIcon), Ref<toolkit::Widget>(KnockedOutIcon),
        Ref<toolkit::Widget>(ReadyToUnlockLabel)}) {
    part->Owner().SetActive(false);
  }
  GlowBorderVfx->SetActive(false);
  UpgradeIndicator->SetActive(false);
  // The two progress widgets are created on first use, so they may not exist yet.
  if (unlockProgressWidget) unlockProgressWidget->Owner().SetActive(false);
  if (recoveryProgressWidget) recoveryProgressWidget->Owner().SetActive(false);
}

void CommanderWidget::ShowOwnedDetails() {
  HideDetails();
  switch (mode) {
    case DetailMode::None: return ShowUnlockProgress();
    case DetailMode::UnlockProgress:
      return engine::log::Error("Unsupported details for owned commander mode={}", engine::EnumName(mode));
    case DetailMode::RecoveryProgress: return ShowRecovery();
    case DetailMode::ShowHealth:
    case DetailMode::ShowHealthAndHealButton:
      // Both health modes show the heal button for an owned commander. ShowHealthBar may still
      // hide the bar around the slider if health is full.
      HealthSlider->Owner().SetActive(true);
      HealButton->SetActive(true);
      RecoverButton->SetActive(false);
      return ShowHealthBar(ClientCommanderUtils::GetHealth(*commanderData));
    case DetailMode::ShowTalents: return ShowTalents();
  }
}

// Shows the shards needed for the next step: the next rank if there is a record, otherwise the
// unlock. Without a cost of at least 1, the card keeps the default shader and shows no progress.
void CommanderWidget::ShowUnlockProgress() {
  PortraitIcon->SetShader(DefaultPortraitShader);  // the card may have shown a locked commander before
  const RedeemerObject* cost = commanderData ? CommanderUtils::GetShardCostForUpgrade(CommanderId)
                                             : CommanderUtils::GetShardCostForUnlock(CommanderId);
  if (!cost || cost->quantity < 1) return;

  if (!unlockProgressWidget) {
    SceneObject* widget = UIUtils::InstantiateWidget(UnlockProgressPrefab.Get(), UnlockProgressAnchor.Get(),
                                                     UIUtils::InstantiateWidgetFlags::None);
    unlockProgressWidget = widget->Get<CommanderTokenProgressMeter>();
  }
  unlockProgressWidget->Owner().SetActive(true);
  unlockProgressWidget->Refresh(cost->data, engine::Saturate<std::int32_t>(cost->quantity));
  // Replaces the caller's isEnabled. An owned commander passes whatever the item count; for a
  // locked one with a cost of 30, 29 items leave it locked and 30 make it ready.
  isEnabled_ = commanderData || LocalItemUtils::GetItemCount(cost->data) >= cost->quantity;
  PortraitIcon->SetShader(isEnabled_ ? DefaultPortraitShader : DisabledPortraitShader);
  LockIcon->Owner().SetActive(!isEnabled_);
  // The label and the glow invite the player to unlock, so they stay off for a commander who is
  // already owned.
  const bool isReady = isEnabled_ && !commanderData;
  ReadyToUnlockLabel->Owner().SetActive(isReady);
  GlowBorderVfx->SetActive(isReady);
}

// Uses the same anchor as the unlock progress; HideDetails has switched that widget off before, so
// the two do not overlap.
void CommanderWidget::ShowRecovery() {
  if (!recoveryProgressWidget) {
    SceneObject* widget = UIUtils::InstantiateWidget(RecoveryProgressPrefab.Get(), UnlockProgressAnchor.Get(),
                                                     UIUtils::InstantiateWidgetFlags::None);
    recoveryProgressWidget = widget->Get<RecoveryProgressWidget>();
  }
  recoveryProgressWidget->Owner().SetActive(true);
  recoveryProgressWidget->Set(commanderData);
}

void CommanderWidget::ShowUpgradeIndicator() {
  UpgradeIndicator->SetActive(canShowUpgradeIndicator && CommanderUtils::IsCommanderUnlocked(CommanderId) &&
                              CommanderUtils::CanImproveCommander(CommanderId));
}

// ---- Talents

void CommanderWidget::ShowTalents() {
  TalentsWidget->Owner().SetActive(true);
  const CommanderConfig* config = WorldRulesFacade::Instance().GetCommanderConfig(CommanderId);
  // Without a config the count is 0, which hides every talent card.
  const std::size_t count = config ? config->talents.size() : 0;
  // Runs over the cards, not the talents. With three cards and two talents, cards 0 and 1 are
  // filled and card 2 is hidden; talents beyond the last card are not shown.
  for (std::size_t i = 0; i < TalentCards.size(); ++i) {
    TalentCards[i]->Owner().SetActive(i < count);
    if (i < count) {
      TalentCards[i]->Refresh(*config, Level, static_cast<std::int32_t>(i), {this, &CommanderWidget::ShowTalentInfo});
    }
  }
}

void CommanderWidget::ShowTalentInfo(std::int32_t talentIndex) {
  const CommanderConfig* config = WorldRulesFacade::Instance().GetCommanderConfig(CommanderId);
  if (!config) return;
  if (!talentUpgradeWidget) {
    SceneObject* widget = UIHelper::InstantiateUIChild(CommanderTalentUpgradeWidget::kPath, &Owner());
    // Anchors the talent view to the whole panel, because the card that owns it is just a part of
    // the screen.
    widget->Get<toolkit::Area>()->AnchorTo(&Owner().Get<toolkit::Widget>()->GetPanel()->Owner());
    talentUpgradeWidget = widget->Get<CommanderTalentUpgradeWidget>();
  }
  talentUpgradeWidget->Owner().SetActive(true);
  talentUpgradeWidget->Refresh(*config, Level, talentIndex, {});
}

// ---- Health

void CommanderWidget::SetHealth(float health) {
  // Refreshes the bar even if it is at 0 already, because a new bar starts at 0 without its icon.
  if (HealthSlider->Value() != health || health == 0) ShowHealthBar(health);
}

// Expects health as a fraction from 0 to 1. At 0.5 the bar shows without the icon, at 0 both show,
// and at 1 both are hidden.
void CommanderWidget::ShowHealthBar(float health) {
  HealthSlider->SetValue(health);
  HealthSlider->foreground->SetColor(ClientCommanderUtils::HealthColor(health));
  HealthWidget->Owner().SetActive(HealthSlider->Value() < 1);
  KnockedOutIcon->Owner().SetActive(health == 0);
}

// The new health is read from the record, while the celebration plays even on a card without one.
void CommanderWidget::OnHealComplete() {
  if (commanderData) SetHealth(ClientCommanderUtils::GetHealth(*commanderData));
  UIVFX_GlowmoteCelebration::Play(Owner(), "ui_heal");
}

void CommanderWidget::AnimateHealthDelta(float from, float to, float duration) {
  const Vector3 start = glm::mix(SparklerStart->LocalPosition(), SparklerEnd->LocalPosition(), from);
  Sparkler->SetLocalPosition(start);
  Sparkler->SetActive(true);
  // An earlier animation must end first, or two routines would write to the same slider and
  // sparkler in each frame.
  StopRoutine("AnimateHealthCor");
  StartRoutine(AnimateHealthCor(start, engine::Clamp01(from), engine::Clamp01(to), duration), "AnimateHealthCor");
}

engine::Routine CommanderWidget::AnimateHealthCor(Vector3 start, float from, float to, float duration) {
  // Advances once per frame. From 0.2 to 0.8 in 2 seconds, the fraction after 0.5 seconds is 0.25
  // and the health 0.35. The sparkler covers the same fraction of its way, but its way leads to
  // SparklerEnd whatever the target health is.
  for (float elapsed = 0; elapsed < duration;) {
    elapsed += engine::time::FrameTime();
    const float fraction = engine::Clamp01(elapsed / duration);
    SetHealth(std::lerp(from, to, fraction));
    Sparkler->SetLocalPosition(glm::mix(start, SparklerEnd->LocalPosition(), fraction));
    co_await engine::NextFrame();
  }
  // Sets the end state here as well, because a duration of 0 skips the loop and with it the
  // division by the duration.
  Sparkler->SetLocalPosition(SparklerEnd->LocalPosition());
  SetHealth(to);
}
