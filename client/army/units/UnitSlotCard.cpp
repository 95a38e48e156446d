/*
 * Fills a unit's card and animates it. The overload of Initialize that takes the separate values
 * does the work; the one for a data struct passes its fields on, and GetData supplies such a
 * struct, so that one card can be copied to another. The state decides the visible container, the
 * border colour, which shard cost the bar shows and whether energy and level appear. Alpha and
 * scale move towards targets kept in members, and a new target replaces the running animation.
 */
#include "client/army/units/UnitSlotCard.h"

#include <cmath>

#include "client/army/units/LocalUnitUtils.h"
#include "client/core/runtime/Util.h"
#include "client/core/text/Culture.h"
#include "client/core/text/Localizer.h"
#include "client/rules/data/EntityRows.h"
#include "client/rules/data/RulesFacade.h"
#include "client/rules/data/UnitRows.h"
#include "client/ui/items/LocalItemUtils.h"
#include "client/ui/kit/StyleGuide.h"
#include "toolkit/motion/Tweens.h"

using engine::NextFrame;
using engine::Routine;
using engine::Vector3;

REGISTER_CLASS(UnitSlotCard, engine::Component);

// Applied per frame, so the duration depends on the frame rate. From 1 to 0 the values run 0.7,
// 0.49, 0.343 and so on, and come within the tolerance after 20 frames.
static constexpr float kCardStep = 0.3f;         // fraction of the remaining distance per frame
static constexpr float kCardTolerance = 0.001f;  // distance at which an animation ends
static constexpr float kCardFlashSeconds = 0.5f;

void UnitSlotCard::OnCreate() {
  m_targetAlpha = Widget()->Alpha();
  SelectedBackSplash->SetRendering(false);
  // Recorded once, before any offset is applied, because SetDepthOffset counts from these values.
  for (toolkit::Widget* widget : Hux::Util::FindAllComponents<toolkit::Widget>(&Owner())) {
    m_depths.emplace_back(widget, widget->Depth());
  }
}

toolkit::Widget* UnitSlotCard::Widget() const { return Owner().Get<toolkit::Widget>(); }

// ---- Contents

void UnitSlotCard::Initialize() {
  ActiveState = State::Enabled;
  ItemId.clear();
  for (const auto& icon : {IconAlive, IconLocked, IconPending}) icon->SetBaseTexturePath({});
  updateLevel(0, /*isLevelBuffed=*/false);
  ShowContainer(nullptr);
  EnergyContainer->SetActive(false);
  ProgressBar->Owner().SetActive(false);
}

void UnitSlotCard::InitializeAsEmpty() {
  Initialize();
  UpgradeIcon->SetRendering(false);
  UnlockIcon->SetRendering(false);
}

void UnitSlotCard::Initialize(const UnitSlotCardData& data) {
  Initialize(data.Texture, data.ItemId, data.Level, data.IsLevelBuffed, data.ActiveState);
}

UnitSlotCard::UnitSlotCardData UnitSlotCard::GetData() const {
  // The three icons share one texture, so the path of this one stands for all. The values follow
  // the field order of UnitSlotCardData, which differs from the parameter order of Initialize.
  return {IconAlive->baseTexturePath(), ActiveState, Level, IsLevelBuffed, ItemId};
}

void UnitSlotCard::Initialize(const std::string& texturePath, const std::string& unitId, std::int32_t level,
                              bool isLevelBuffed, State state) {
  // State and id are set first, because the border, progress, level and badge updates below read
  // them from the members.
  ActiveState = state;
  ItemId = unitId;
  UpdateSlotBorder();
  for (const auto& icon : {IconAlive, IconLocked, IconPending}) icon->SetBaseTexturePath(texturePath);
  IconAlive->SetAlpha(1);

  const EntityConfig* entity =
      state == State::Enabled ? RulesFacade::Instance().rules->EntityConfigs.Find(unitId) : nullptr;
  EnergyContainer->SetActive(entity != nullptr);
  if (entity) EnergyLabel->SetText(Hux::Localizer::GetCultureInfo().FormatNumber(entity->DeployCost));
  LockIcon->SetRendering(state == State::Locked);
  switch (state) {
    case State::PendingUnlock:
      Border->SetColor(PendingColor);
      ShowContainer(PendingContainer.Get());
      break;
    case State::Locked:
      Border->SetColor(LockedColor);
      ShowContainer(LockedContainer.Get());
      break;
    case State::Enabled:
      Border->SetColor(PrimaryColor);
      ShowContainer(AliveContainer.Get());
      break;
  }

  RefreshProgressBar();
  updateLevel(level, isLevelBuffed);
  updateUpgradeBadge();
  updateUnlockBadge();
}

void UnitSlotCard::ShowContainer(const engine::SceneObject* container) {
  for (const auto& each : {AliveContainer, LockedContainer, PendingContainer}) each->SetActive(each.Get() == container);
}

void UnitSlotCard::UpdateSlotBorder() {
  const UnitConfig* unit = RulesFacade::Instance().GetUnitConfig(ItemId);
  const char* sprite = unit ? StyleGuide::GetRarityBorderSpriteByInt(unit->rating) : nullptr;
  // For an unknown unit, or a rating without a sprite, the border keeps the sprite it had.
  if (sprite) Border->SetSpriteName(sprite);
}

void UnitSlotCard::RefreshProgressBar() {
  const RedeemerObject* cost = ActiveState == State::Enabled ? LocalUnitUtils::GetShardCostForUpgrade(ItemId)
                                                             : LocalUnitUtils::GetShardCostForUnlock(ItemId);
  if (cost) {
    InitProgressBar(LocalItemUtils::GetItemCount(cost->data), cost->quantity);
  } else {  // clear the progress of the previous unit
    ProgressBar->SetValue(0);
    ProgressLabel->SetText({});
  }
  ProgressBar->Owner().SetActive(true);
}

void UnitSlotCard::InitProgressBar(std::int64_t held, std::int64_t needed) {
  // Keeps a cost of zero out of the division below. The bar then stays as it was.
  if (needed < 1 || held < 0) return;
  ProgressBar->Owner().SetActive(true);
  ProgressBar->SetValue(static_cast<float>(held) / static_cast<float>(needed));
  ProgressLabel->SetText(Hux::Localizer::Substitute(
      "ID_BASIC_RATIO", {{"number1", std::to_string(held)}, {"number2", std::to_string(needed)}}));
  const bool isPending = ActiveState == State::PendingUnlock;
  // With 5 of 20 shards the bar is a quarter full and blue; from 20 on it is green. A unit waiting
  // to be unlocked gets green at any count.
  ProgressBarSprite->SetSpriteName(isPending || held >= needed ? ProgressBarGreen : ProgressBarBlue);
  ProgressLabel->SetColor(isPending ? ProgressBarLabelPendingColor : ProgressBarLabelColor);
  ProgressLabel->SetEffect(isPending ? toolkit::Label::Effect::None : toolkit::Label::Effect::Shadow);
}

void UnitSlotCard::updateLevel(std::int32_t level, bool isLevelBuffed) {
  // Stored even if the label stays hidden, so that GetData returns the real level of a locked unit
  // too.
  Level = level;
  IsLevelBuffed = isLevelBuffed;
  const bool isShown = level >= 1 && ActiveState == State::Enabled;
  LevelLabel->SetRendering(isShown);
  LevelLabel->SetText(isShown ? std::to_string(level) : "");
  LevelLabel->SetColor(isLevelBuffed ? StyleGuide::textBuffed() : engine::Color(1));
}

void UnitSlotCard::updateUpgradeBadge() {
  UpgradeIcon->SetRendering(LocalUnitUtils::CanUpgradeUnit(ItemId) == LocalUnitUtils::UpgradeState::CanUpgrade);
}

void UnitSlotCard::updateUnlockBadge() { UnlockIcon->SetRendering(LocalUnitUtils::CanUnlockUnit(ItemId)); }

// ---- Animations

void UnitSlotCard::AnimateAlpha(float targetAlpha) {
  m_targetAlpha = targetAlpha;
  // Two routines at once would both pull at the same alpha. On an inactive card, the call only
  // stores the target.
  StopRoutine("AnimateAlphaCor");
  if (Owner().IsActiveInHierarchy()) StartRoutine(AnimateAlphaCor(), "AnimateAlphaCor");
}

Routine UnitSlotCard::AnimateAlphaCor() {
  while (std::abs(Widget()->Alpha() - m_targetAlpha) > kCardTolerance) {
    Widget()->SetAlpha(glm::mix(Widget()->Alpha(), m_targetAlpha, kCardStep));
    co_await NextFrame();
  }
  // The loop stops slightly off the target, so the exact value is set at the end.
  Widget()->SetAlpha(m_targetAlpha);
}

void UnitSlotCard::AnimateScale(float targetScale) {
  m_targetScale = targetScale;
  StopRoutine("AnimateScaleCor");
  if (Owner().IsActiveInHierarchy()) StartRoutine(AnimateScaleCor(), "AnimateScaleCor");
}

Routine UnitSlotCard::AnimateScaleCor() {
  const auto scale = [this] { return Owner().LocalScale(); };
  // Compares x alone, which is enough as long as the card is scaled equally on all axes.
  while (std::abs(scale().x - m_targetScale) > kCardTolerance) {
    Owner().SetLocalScale(glm::mix(scale(), Vector3(m_targetScale), kCardStep));
    co_await NextFrame();
  }
  Owner().SetLocalScale(Vector3(m_targetScale));
}

void UnitSlotCard::AnimateFlash(const engine::Color& color) {
  StopRoutine("AnimateFlashCor");
  if (Owner().IsActiveInHierarchy()) StartRoutine(AnimateFlashCor(color), "AnimateFlashCor");
}

// Takes the colour by value, because the routine goes on after the caller's reference may have
// ended. Alpha is forced to 1, so that the fade starts fully visible.
Routine UnitSlotCard::AnimateFlashCor(engine::Color color) {
  color.a = 1;
  Flash->SetColor(color);
  Flash->Owner().SetActive(true);
  toolkit::AlphaTween::Begin(Flash->Owner(), kCardFlashSeconds, 0)->method = toolkit::Tween::Method::EaseOut;
  co_await engine::Seconds(kCardFlashSeconds);
  Flash->Owner().SetActive(false);
}

void UnitSlotCard::ResetAnimations() {
  // Comes first, otherwise a running routine would move alpha and scale away from 1 again. A
  // stopped flash never reaches its own last line, so it is hidden here.
  StopAllRoutines();
  Widget()->SetAlpha(1);
  Owner().SetLocalScale(Vector3(1));
  Flash->Owner().SetActive(false);
  SelectedBackSplash->SetRendering(false);
}

void UnitSlotCard::SetDepthOffset(std::int32_t offset) {
  // Offsets do not add up: a widget of depth 5 goes to 105 with offset 100, stays there if the
  // call is repeated, and returns to 5 with offset 0.
  for (const auto& [widget, depth] : m_depths) {
    if (widget) widget->SetDepth(depth + offset);
  }
}
