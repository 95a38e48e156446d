#pragma once

namespace engine {

// Something that takes several frames and can be waited for, such as loading a scene or a web request.
class Operation {
 public:
  virtual ~Operation() = default;
  virtual bool IsDone() const = 0;
  virtual float Progress() const { return IsDone() ? 1.0f : 0.0f; }  // 0 to 1
};

}  // namespace engine
