#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <utility>
#include <vector>

// The nodes of guided tours. A tour is a tree of steps, whose root is ticked by TourManager four times a second.
//
//   struct BT_ShowMill : BTSequence {
//     BT_ShowMill() {
//       Add<BT_AtRegion>();
//       Add<BT_PointAtMill>();
//       Add<BTAbort>();  // otherwise the tour starts over
//     }
//   };
//
// A node exists as long as its tree, and may run several times: `Initialize` begins each run, `Terminate` ends it. Main
// thread. BehaviorTreeDemo is a worked example, whose test shows what happens in each tick.
class BTBehavior {
 public:
  enum class Status : std::int32_t {
    Invalid,  // it never ran, or has nothing to do
    Success,
    Failure,
    Running,
    Abort,  // the whole tour ends
  };

  BTBehavior() = default;
  virtual ~BTBehavior() = default;
  BTBehavior(const BTBehavior&) = delete;
  BTBehavior& operator=(const BTBehavior&) = delete;

  Status Tick();
  Status CurrentStatus() const { return m_status; }  // returns the result of the last tick

  virtual Status Update() { return Status::Invalid; }
  virtual void Initialize() {}
  // Called when a run ends. If the tour is canceled from outside, this is called only for the root, with Abort.
  virtual void Terminate(Status /*status*/) {}
  virtual bool AllowTimeout() const { return true; }  // root only: whether the tour ends if the player does nothing

 private:
  Status m_status = Status::Invalid;
};

class BTComposite : public BTBehavior {
 public:
  using Children = std::vector<std::unique_ptr<BTBehavior>>;

  BTComposite() = default;
  explicit BTComposite(Children children) : m_children(std::move(children)) {}
  void SetChildren(Children children) { m_children = std::move(children); }
  template <class Node, class... Args>
  Node& Add(Args&&... args) {
    auto node = std::make_unique<Node>(std::forward<Args>(args)...);
    Node& added = *node;
    m_children.push_back(std::move(node));
    return added;
  }

  void Initialize() override;

 protected:
  // Ticks the children in order while they return `continueStatus`. Returns the first other status, or `continueStatus`
  // after the last child, or Invalid if there are no children. The next tick continues with a child that is still
  // running.
  Status TickWhile(Status continueStatus);

  Children m_children;
  BTBehavior* m_currentChild = nullptr;
  std::int32_t m_currentChildIndex = 0;
};

// Runs its children in order until one does not succeed.
class BTSequence : public BTComposite {
 public:
  using BTComposite::BTComposite;
  Status Update() override { return TickWhile(Status::Success); }
};

// Runs its children in order until one does not fail.
class BTSelector : public BTComposite {
 public:
  using BTComposite::BTComposite;
  Status Update() override { return TickWhile(Status::Failure); }
};

class BTAction : public BTBehavior {
 public:
  virtual bool DoAction() { return false; }
  Status Update() override { return DoAction() ? Status::Success : Status::Failure; }
};

class BTCondition : public BTBehavior {
 public:
  virtual bool MeetsCondition() { return false; }
  Status Update() override { return MeetsCondition() ? Status::Success : Status::Failure; }
};

class BTConditionFunc : public BTCondition {
 public:
  explicit BTConditionFunc(std::function<bool()> meetsCondition) : meetsCondition(std::move(meetsCondition)) {}
  bool MeetsCondition() override { return meetsCondition(); }

 private:
  std::function<bool()> meetsCondition;
};

class BTConditionInverter : public BTCondition {
 public:
  std::unique_ptr<BTCondition> condition;  // must be set
  bool MeetsCondition() override { return !condition->MeetsCondition(); }
};

class BTAbort : public BTBehavior {
 public:
  Status Update() override { return Status::Abort; }
};

class BT_Fail : public BTBehavior {
 public:
  Status Update() override { return Status::Failure; }
};

// Inverts a condition. Calls only its `Update`, without `Initialize` and `Terminate`.
class BT_Not : public BTComposite {
 public:
  explicit BT_Not(std::unique_ptr<BTBehavior> child) { m_children.push_back(std::move(child)); }
  Status Update() override;
};
