#pragma once

#include <cstdint>
#include <optional>

#include "engine/scene/Component.h"

namespace toolkit {

// A component that measures or positions widgets. When something changes, call RequestLayout: LayOut is then called
// once before the frame is drawn, however many requests there are. Inner layouts come before outer ones. A layout that
// another one requests is still updated in the same frame. Adding, enabling or disabling anything below the object is
// also a request.
class Layout : public engine::Component {
 public:
  void RequestLayout();
  static bool LayOutRequested();  // updates all layouts with a request; false if there were none
  void Remember(engine::InitialState& initialState) override;

 protected:
  virtual void LayOut() = 0;

 private:
  friend class PanelTree;
  void RequestIfTreeChanged();  // requests a layout if something below its object was added, enabled or disabled

  bool isRequested_ = false;
  std::optional<std::uint32_t> treeVersion_;
};

}  // namespace toolkit
