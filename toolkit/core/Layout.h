#pragma once

#include <cstdint>
#include <optional>

#include "engine/scene/Component.h"

namespace toolkit {

// A component that measures or positions widgets. When something changes, call RequestLayout: LayOut is then called
// once before the frame is drawn, however often you ask. Inner layouts come before outer ones. A layout that has to
// react to another one gets its turn in the same frame. Adding, enabling or disabling anything below the object also
// asks for a turn.
class Layout : public engine::Component {
 public:
  void RequestLayout();
  static bool LayOutRequested();  // calls all layouts that asked; false if there were none
  void Remember(engine::InitialState& initialState) override;

 protected:
  virtual void LayOut() = 0;

 private:
  friend class PanelTree;
  void RequestIfTreeChanged();  // asks for a turn when something below its object has changed

  bool isRequested_ = false;
  std::optional<std::uint32_t> treeVersion_;
};

}  // namespace toolkit
