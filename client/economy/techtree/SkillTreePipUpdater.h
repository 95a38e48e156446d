#pragma once

#include <cstdint>
#include <string>

#include "engine/core/Math.h"
#include "toolkit/sprites/Sprite.h"
#include "toolkit/text/Label.h"

// Shows on a node how far its research is. It follows the clock only as long as there is something to count.
class SkillTreePipUpdater {
 public:
  SkillTreePipUpdater(std::string nodeId, toolkit::Widget* widget) : m_nodeId(std::move(nodeId)), m_widget(widget) {}
  virtual ~SkillTreePipUpdater() { Dispose(); }
  SkillTreePipUpdater(const SkillTreePipUpdater&) = delete;
  SkillTreePipUpdater& operator=(const SkillTreePipUpdater&) = delete;

  void Refresh() { FollowClock(InternalUpdateState()); }  // also when a research may have begun or ended
  void Dispose() { FollowClock(false); }

 protected:
  virtual bool InternalUpdateState() = 0;  // whether it wants to hear of the next second

  bool IsCurrentNodeFinalizing() const;
  std::int32_t GetFinalizeTimeRemaining() const;  // in seconds; -1: the node is not being researched
  void SetWidgetActive(bool isActive);

 private:
  void FollowClock(bool follow);

  const std::string m_nodeId;
  const engine::Ref<toolkit::Widget> m_widget;
  bool m_isFollowing = false;
};

// Glows while a research waits to be put to use.
class SkillTreeFinalizableGlowUpdater : public SkillTreePipUpdater {
 public:
  SkillTreeFinalizableGlowUpdater(std::string nodeId, toolkit::Sprite* glow, const engine::Color& color);

 protected:
  bool InternalUpdateState() override;
};

// Counts a research down, and says what it costs to end it now.
class SkillTreeFinalizeLabelUpdater : public SkillTreePipUpdater {
 public:
  SkillTreeFinalizeLabelUpdater(std::string nodeId, toolkit::Widget* container, toolkit::Label* labelTimer,
                                toolkit::Label* labelCost, toolkit::Widget* hcSprite);

 protected:
  bool InternalUpdateState() override;

 private:
  void ShowCost(std::int32_t price);

  const engine::Ref<toolkit::Label> m_labelTimer, m_labelCost;
  const engine::Ref<toolkit::Widget> m_HCSprite;
};
