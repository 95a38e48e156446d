#pragma once

#include <string>

#include "client/progression/campaign/map/CampaignMapParts.h"
#include "client/ui/view/PrefabPool.h"

// The line from a battle of the campaign to one that follows it. Its look depends on the state of the second battle:
// when that becomes available, the line fills up.
class CampaignLineView {
 public:
  // `line` is a copy of the line's template, `width` its length. `instant`: it is full immediately.
  CampaignLineView(engine::SceneObject& line, std::string sourceNid, std::string destNid, int width, bool instant);

  const std::string& SourceNid() const { return m_sourceNid; }
  const std::string& DestNid() const { return m_destNid; }

  void updateState(bool instant);
  void updateAnimation();  // call each frame
  void release(ReactiveViewLayer::PrefabPool& pool);

 private:
  engine::Ref<engine::SceneObject> m_gameObject;
  engine::Ref<CampaignLine> m_line;
  std::string m_sourceNid, m_destNid;
  int m_width;
};
