/*
 * Steps an index through a fixed number of options on each click, shows it as a number from 1, and
 * reports the new index to OnTogglerClicked.
 */
#include "client/ui/kit/GenericToggler.h"

#include <algorithm>

#include "client/core/runtime/Util.h"
#include "engine/core/NotifyAll.h"

REGISTER_CLASS(GenericToggler, engine::Component);

void GenericToggler::OnCreate() { m_label = Hux::Util::FindComponentUnder<toolkit::Label>(&Owner(), "Label"); }

void GenericToggler::Initialize(int maxOptions, int initialIndex) {
  m_maxIndex = maxOptions - 1;
  // With 3 options, an initial index of 5 becomes 2. The outer max comes last, so that 0 options
  // give index 0 and not -1.
  m_index = std::max(std::min(initialIndex, m_maxIndex), 0);
  RefreshLabel();
}

void GenericToggler::OnClick() {
  m_index = m_index < m_maxIndex ? m_index + 1 : 0;
  RefreshLabel();
  engine::NotifyAll("GenericToggler.OnTogglerClicked", OnTogglerClicked, m_index);
}

void GenericToggler::RefreshLabel() { m_label->SetText(std::to_string(m_index + 1)); }
