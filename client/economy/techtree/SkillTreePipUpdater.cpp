/*
 * Keeps the widgets for a node's research up to date, and listens to the one-second tick just
 * while something can still change. Refresh has the subclass redraw in InternalUpdateState, whose
 * answer decides through SetUpdatingEachSecond whether the tick stays connected. As the tick calls
 * Refresh again, a countdown disconnects itself when it reaches zero or the research ends. After
 * that, a new countdown needs a Refresh from outside.
 */
#include "client/economy/techtree/SkillTreePipUpdater.h"

#include <utility>

#include "client/core/text/Localizer.h"
#include "client/economy/rush/LocalGameExchange.h"
#include "client/economy/techtree/NoxSkillTreeManager.h"
#include "client/rules/data/BalanceSections.h"
#include "client/session/NoxTimeManager.h"
#include "client/session/TimeUtils.h"
#include "engine/core/SetIfChanged.h"

void SkillTreePipUpdater::SetUpdatingEachSecond(bool isUpdating) {
  // Refresh gets here on every tick with the same answer. Without this check, it would add the
  // handler again each time.
  if (!engine::SetIfChanged(m_isUpdating, isUpdating)) return;
  const Hux::Action<> tick(this, &SkillTreePipUpdater::Refresh);
  Hux::Action<>& seconds = NoxTimeManager::Instance().OnHuxTick;
  if (isUpdating) {
    seconds += tick;
  } else {
    seconds -= tick;
  }
}

bool SkillTreePipUpdater::IsCurrentNodeFinalizing() const {
  const NoxSkillTreeManager* research = NoxSkillTreeManager::Instance();
  return research && research->GetIsCurrentlyFinalizing(m_nodeId);
}

std::int32_t SkillTreePipUpdater::GetFinalizeTimeRemaining() const {
  // Instance() needs no second null check, because IsCurrentNodeFinalizing is false without a
  // manager.
  return IsCurrentNodeFinalizing() ? NoxSkillTreeManager::Instance()->GetFinalizeTimeRemaining() : -1;
}

void SkillTreePipUpdater::SetWidgetActive(bool isActive) {
  if (m_widget) m_widget->Owner().SetActive(isActive);
}

SkillTreeFinalizableGlowUpdater::SkillTreeFinalizableGlowUpdater(std::string nodeId, toolkit::Sprite* glow,
                                                                 const engine::Color& color)
    : SkillTreePipUpdater(std::move(nodeId), glow) {
  if (glow) glow->SetColor(color);
  // Has to be called in the subclass: while the base constructor runs, the override of
  // InternalUpdateState cannot be reached yet.
  Refresh();
}

bool SkillTreeFinalizableGlowUpdater::InternalUpdateState() {
  const bool isReady = GetFinalizeTimeRemaining() == 0;
  SetWidgetActive(isReady);
  return IsCurrentNodeFinalizing() && !isReady;
}

SkillTreeFinalizeLabelUpdater::SkillTreeFinalizeLabelUpdater(std::string nodeId, toolkit::Widget* container,
                                                             toolkit::Label* labelTimer, toolkit::Label* labelCost,
                                                             toolkit::Widget* hcSprite)
    : SkillTreePipUpdater(std::move(nodeId), container),
      m_labelTimer(labelTimer),
      m_labelCost(labelCost),
      m_HCSprite(hcSprite) {
  Refresh();
}

bool SkillTreeFinalizeLabelUpdater::InternalUpdateState() {
  const std::int32_t remaining = GetFinalizeTimeRemaining();
  // Zero counts as visible: the container then shows the ready text, without a price and without
  // further ticks.
  SetWidgetActive(remaining >= 0);
  if (remaining < 0) return false;
  m_labelCost->Owner().SetActive(remaining > 0);
  m_HCSprite->Owner().SetActive(false);
  if (remaining == 0) {
    m_labelTimer->SetText(Hux::Localizer::GetString("ID_TECHTREE_READYTOFINALIZE"));
    return false;
  }
  ShowCost(LocalGameExchange::HCCostForSpeedup(remaining, RushCost::RushCostType::LearningTech));
  // Widened before the multiplication, since the milliseconds exceed 32 bits from 2,147,484
  // seconds on.
  m_labelTimer->SetText(TimeUtils::ClockNotationForDuration(std::int64_t{remaining} * 1000, /*offsetForCountdown=*/true,
                                                            /*usingLetters=*/true, /*ignoreInsignificant=*/false,
                                                            /*floatingPointSeconds=*/false));
  return true;
}

// Centers the price together with its icon, which is a child of the label.
void SkillTreeFinalizeLabelUpdater::ShowCost(std::int32_t price) {
  const bool isFree = price < 1;
  m_labelCost->SetText(isFree ? Hux::Localizer::GetString("ID_TECHTREE_FREERUSH")
                              : Hux::Localizer::Substitute("ID_TECHTREE_RUSHCOST", "number", price));
  m_HCSprite->Owner().SetActive(!isFree);
  engine::SceneObject& label = m_labelCost->Owner();
  engine::Vector3 position = label.LocalPosition();
  // Half the icon's width to the left: an icon 40 wide gives x = -20. Without the icon, the label
  // returns to 0.
  position.x = isFree ? 0 : static_cast<float>(m_HCSprite->Width()) * -0.5f;
  label.SetLocalPosition(position);
}
