/*
 * Gives selector headers their shared behavior: they populate themselves at the start and on each
 * tick, open a modal with the stored info text when tapped, and can ease a bar toward a value.
 */
#include "client/ui/items/ItemSelectorHeader.h"

#include <cmath>

#include "client/session/NoxTimeManager.h"
#include "client/ui/kit/GenericModal.h"
#include "toolkit/input/Listener.h"

REGISTER_CLASS(ItemSelectorHeader, engine::Component);

void ItemSelectorHeader::SetInfo(const std::string& infoTitle, const std::string& info) {
  m_infoTitle = infoTitle;
  m_info = info;
}

void ItemSelectorHeader::OnStart() {
  if (InfoObject) toolkit::Listener::Get(*InfoObject).onClick += {this, &ItemSelectorHeader::OnInfoTapped};
  Populate();
  NoxTimeManager::Instance().OnHuxTick += {this, &ItemSelectorHeader::Populate};
}

// Ends the subscription made in OnStart(); otherwise a tick would reach a destroyed header.
void ItemSelectorHeader::OnDestroy() { NoxTimeManager::Instance().OnHuxTick -= {this, &ItemSelectorHeader::Populate}; }

void ItemSelectorHeader::OnInfoTapped(engine::SceneObject*) {
  GenericModal::Open({.title = m_infoTitle, .msg = m_info});
}

void ItemSelectorHeader::Ease(toolkit::ProgressBar& bar, float destination) {
  const float target = engine::Clamp01(destination);
  if (bar.Value() == target) return;
  // Covers a quarter of the remaining distance per call: from 0 toward 1, the bar goes to 0.25,
  // then 0.4375. The jump within 0.001 ends an approach that would otherwise go on in ever smaller
  // steps.
  const float nextValue = glm::mix(bar.Value(), target, 0.25f);
  bar.SetValue(std::abs(nextValue - target) < 0.001f ? target : nextValue);
}
