/*
 * Shows one of three bars for a line, chosen by the state of the battle it leads to, and fills the
 * bar of an available battle gradually. The constructor and later calls of updateState choose the
 * bar; updateAnimation then advances the filling.
 */
#include "client/progression/campaign/map/CampaignLineView.h"

#include "client/fx/AudioManager.h"
#include "client/progression/campaign/CampaignManager.h"

CampaignLineView::CampaignLineView(engine::SceneObject& line, std::string sourceNid, std::string destNid, int width,
                                   bool instant)
    : m_gameObject(&line),
      m_line(line.Get<CampaignLine>()),
      m_sourceNid(std::move(sourceNid)),
      m_destNid(std::move(destNid)),
      m_width(width) {
  updateState(instant);
}

void CampaignLineView::updateState(bool instant) {
  using State = CampaignManager::NodeState;
  const State state = CampaignManager::Instance()->GetNodeState(m_destNid);
  const auto& active = m_line->Active;
  const auto& bar = state == State::Completed ? m_line->Enabled : state == State::Available ? active : m_line->Disabled;
  // Compares the old look with the new one, so it must come before the bars are switched. The
  // sound plays when the active bar appears or disappears.
  if (active->Owner().IsActive() != (bar == active)) WylGameplay::AudioManager::Play("ui_campaign_progressbar");
  for (const auto& each : {m_line->Enabled, active, m_line->Disabled}) each->Owner().SetActive(each == bar);
  bar->SetWidth(m_width);
  if (bar == active) m_line->ProgressBar->SetValue(instant ? 1 : 0);
}

void CampaignLineView::updateAnimation() {
  constexpr float kFractionPerFrame = 0.08f, kFull = 0.999f;  // kFull: from this value on, the bar looks full
  if (!m_line || !m_line->Active->Owner().IsActive()) return;
  const float value = m_line->ProgressBar->Value();
  // Each frame adds 8% of what is left: 0, 0.08, 0.1536 and so on, fast at first and then slower.
  // This would only creep toward 1, so the last bit is done in one step.
  if (value < 1) m_line->ProgressBar->SetValue(value < kFull ? value + (1 - value) * kFractionPerFrame : 1);
}

// The pool may give the object to another line after this, so the view must be dropped.
void CampaignLineView::release(ReactiveViewLayer::PrefabPool& pool) { pool.Release(m_gameObject); }
