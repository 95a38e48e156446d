#pragma once

#include <string>

#include "client/progression/campaign/map/CampaignMapParts.h"
#include "client/ui/view/PrefabPool.h"

// The way from one battle of the campaign to a next one. It looks as the player stands with that one, and fills where he
// may go on now.
class CampaignLineView {
 public:
  // `line` is a copy of the line's template, as long as `width` says. `instant`: it is filled at once.
  CampaignLineView(engine::SceneObject& line, std::string sourceNid, std::string destNid, int width, bool instant);

  const std::string& SourceNid() const { return m_sourceNid; }
  const std::string& DestNid() const { return m_destNid; }

  void updateState(bool instant);
  void updateAnimation();  // in each frame
  void release(ReactiveViewLayer::PrefabPool& pool);

 private:
  engine::Ref<engine::SceneObject> m_gameObject;
  engine::Ref<CampaignLine> m_line;
  std::string m_sourceNid, m_destNid;
  int m_width;
};
