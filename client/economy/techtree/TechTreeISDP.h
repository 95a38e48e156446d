#pragma once

#include <cstdint>
#include <memory>

#include "client/core/runtime/Action.h"
#include "client/ui/items/ProgressISDP.h"

namespace Hux::Zentro {
struct SkillTreeNode;
}

// Shortens the research of a node with items, or ends it immediately.
class TechTreeISDP : public ProgressISDP, public std::enable_shared_from_this<TechTreeISDP> {
 public:
  using Node = std::shared_ptr<const Hux::Zentro::SkillTreeNode>;
  using OnSelectedCallback = Hux::Action<const Item&, const engine::Value&, bool>;  // the item, userData, needsBuy
  using OnFinishNowDel = Hux::Function<bool, const engine::Value&>;

  TechTreeISDP(const Node& node, const OnSelectedCallback& onSelected, const OnFinishNowDel& onFinishNow)
      : ProgressISDP(node), m_node(node), onSelected(onSelected), onFinishNow(onFinishNow) {}

  bool ShouldIncludeItem(const ConsumableConfigData& config) const override;
  bool IncludeBuyThroughIfBuyable() const override { return false; }  // the progress bar has a button to finish now
  void OnSelected(const Item& item, bool needsBuy) override;
  void Teardown() override;

 protected:
  bool OnProgress(const engine::Value& data, ItemSelectorProgress::Progress& progress) override;
  void OnFinishNow() override;

 private:
  const Node m_node;
  OnSelectedCallback onSelected;  // called after an item was used
  OnFinishNowDel onFinishNow;
  std::int32_t m_shownRemaining = -1;  // in seconds
};
