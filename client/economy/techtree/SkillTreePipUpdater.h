#pragma once

#include <cstdint>
#include <string>
#include <utility>

#include "engine/core/Math.h"
#include "toolkit/sprites/Sprite.h"
#include "toolkit/text/Label.h"

// Shows the progress of research on a node. Updates every second, but only while a countdown is running.
class SkillTreePipUpdater {
 public:
  SkillTreePipUpdater(std::string nodeId, toolkit::Widget* widget) : m_nodeId(std::move(nodeId)), m_widget(widget) {}
  virtual ~SkillTreePipUpdater() { Dispose(); }
  SkillTreePipUpdater(const SkillTreePipUpdater&) = delete;
  SkillTreePipUpdater& operator=(const SkillTreePipUpdater&) = delete;

  void Refresh() { SetUpdatingEachSecond(InternalUpdateState()); }  // call when research may have started or ended
  void Dispose() { SetUpdatingEachSecond(false); }

 protected:
  virtual bool InternalUpdateState() = 0;  // returns whether to update again next second

  bool IsCurrentNodeFinalizing() const;
  std::int32_t GetFinalizeTimeRemaining() const;  // in seconds; -1: the node is not being researched
  void SetWidgetActive(bool isActive);

 private:
  void SetUpdatingEachSecond(bool isUpdating);

  const std::string m_nodeId;
  const engine::Ref<toolkit::Widget> m_widget;
  bool m_isUpdating = false;
};

// Glows while finished research waits to be activated.
class SkillTreeFinalizableGlowUpdater : public SkillTreePipUpdater {
 public:
  SkillTreeFinalizableGlowUpdater(std::string nodeId, toolkit::Sprite* glow, const engine::Color& color);

 protected:
  bool InternalUpdateState() override;
};

// Shows a countdown of the research, and the price of finishing it now.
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
