#pragma once

#include <cstdint>
#include <optional>

#include "engine/scene/Component.h"

namespace toolkit {

// A component that measures widgets or places them. When it hears of a change it asks for a turn, which comes once,
// however often it asked, when widgets take their places before the frame is drawn. Layouts within others come first,
// and those who hear of what one did have their turn in the same frame. Whatever is added below its object, or switched
// on or off there, brings it a turn, too.
class Layout : public engine::Component {
 public:
  void AskForTurn();
  static bool TakeTurns();  // of all who asked; false when nobody did
  void Remember(engine::MadeState& made) override;

 protected:
  virtual void LayOut() = 0;

 private:
  friend class PanelTree;
  void FollowTree();  // asks for a turn when something below its object has changed

  bool isWaiting_ = false;
  std::optional<std::uint32_t> treeVersion_;
};

}  // namespace toolkit
