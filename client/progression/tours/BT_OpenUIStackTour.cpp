/*
 * Turns a text of steps into a chain of behaviors, each of which searches the UI for a named
 * widget and points a callout at it. The constructor splits the text, reads one behavior per step,
 * and closes the chain with an abort that ends the tour. Each behavior searches at intervals,
 * waits a few ticks after a hit, and then points. The two static functions write the same text
 * format that the constructor reads.
 */
#include "client/progression/tours/BT_OpenUIStackTour.h"

#include "client/core/data/StringUtil.h"
#include "client/kernel/WylLogger.h"
#include "client/progression/tours/CalloutUI.h"
#include "client/progression/tours/TourSteps.h"
#include "client/ui/window/WindowManager.h"
#include "engine/core/Find.h"
#include "engine/core/Text.h"
#include "toolkit/controls/Button.h"
#include "toolkit/input/Listener.h"

static WylCommon::WylLogger& StackTourLog() { return WylCommon::WylLogger::GetLogger<BT_OpenUIStackTour>(); }

namespace {

class BT_OpenUIStepComponent : public BTBehavior {
 public:
  BT_OpenUIStepComponent(bool isButton, std::string name, const engine::Vector3& offset, float rotation)
      : m_isButton(isButton), m_name(std::move(name)), m_offset(offset), m_rotation(rotation) {}

  void Initialize() override { TourManager::Instance().ResetTimout(); }

  Status Update() override {
    constexpr int TICK_DELTA = 2, TICK_POINT_DELAY = 3;
    // A search that fails on tick 1 is repeated on ticks 4, 7 and so on, because the counter goes
    // from 2 to 0 in between. A hit on tick 1 sets the delay to 3, and ticks 2, 3 and 4 count it
    // down, so the callout appears on tick 4.
    if (m_pointAt > 0) return --m_pointAt > 0 ? Status::Running : Point();
    if (m_tickTillFind-- > 0) return Status::Running;
    m_tickTillFind = TICK_DELTA;
    m_foundTarget = Find();
    if (m_foundTarget) m_pointAt = TICK_POINT_DELAY;
    return Status::Running;
  }

 private:
  engine::SceneObject* Find() const {
    const auto* windows = Hux::WindowManager::Instance();
    const engine::SceneObject* screens = windows ? windows->GetUiRoot() : nullptr;
    // Without a UI root the result is the same as for a missing widget, so the search is simply
    // repeated later.
    if (!screens) return nullptr;
    return m_isButton ? FindWith<toolkit::Button>(*screens) : FindWith<toolkit::Listener>(*screens);
  }
  template <class T>
  engine::SceneObject* FindWith(const engine::SceneObject& screens) const {
    std::vector<T*> found;
    screens.GetAllInChildren(found);
    T* part = engine::Find(found, m_name, [](const T* each) -> const std::string& { return each->ObjectName(); });
    return part ? &part->Owner() : nullptr;
  }

  Status Point() {
    // The target is tested again because ticks have passed since the search. If it is empty by
    // now, the step succeeds without a callout and the next one takes over.
    if (m_foundTarget) CalloutUI::PointToUI(*m_foundTarget, m_offset, m_rotation, 3);
    m_foundTarget = nullptr;
    return Status::Success;
  }

  const bool m_isButton;
  const std::string m_name;
  const engine::Vector3 m_offset;
  const float m_rotation;
  int m_pointAt = 0, m_tickTillFind = 0;  // ticks until it points, and until its next search
  engine::Ref<engine::SceneObject> m_foundTarget;
};

float ReadNumber(std::string_view text) { return static_cast<float>(engine::TextToNumber(text).value_or(0)); }

// Logs malformed steps, and returns null for them.
std::unique_ptr<BTBehavior> ReadStep(std::string_view text) {
  const std::vector<std::string> parts = Hux::StringUtil::Split(text, ':');
  if (parts.size() != 4) {
    StackTourLog().Error("BT_OpenUIStep: step malformed: " + std::string(text));
    return nullptr;
  }
  std::vector<std::string> offset = Hux::StringUtil::Split(parts[2], ';');
  if (offset.size() != 3) StackTourLog().Error("BT_OpenUIStep: offset malformed: " + parts[2]);
  // A malformed offset is only logged, and the step is kept. Resizing keeps the three reads below
  // in bounds: "60;0" still gives 60 for x and 0 for y, and a fourth part is dropped.
  offset.resize(3);
  const bool isButton = parts[0] == "UIButton";
  if ((!isButton && parts[0] != "UIEventListener") || parts[1].empty()) {
    StackTourLog().Error("BT_OpenUIStepComponent. Type not vaild for " + parts[0] +
                         ". Add to BT_OpenUIStepComponent.GetTypeInternal");
    return nullptr;
  }
  const engine::Vector3 pointerOffset(ReadNumber(offset[0]), ReadNumber(offset[1]), ReadNumber(offset[2]));
  return std::make_unique<BT_OpenUIStepComponent>(isButton, parts[1], pointerOffset, ReadNumber(parts[3]));
}

}  // namespace

BT_OpenUIStackTour::BT_OpenUIStackTour(std::string_view stack) {
  Children steps;
  if (!stack.empty()) {
    for (const std::string& text : Hux::StringUtil::Split(stack, ',')) {
      auto step = ReadStep(text);
      // Later steps build on the earlier ones, so reading stops at the first bad step, but those
      // already read are kept. If the second of three steps is bad, the tour points at the first
      // widget and ends.
      if (!step) break;
      steps.push_back(std::move(step));
    }
  }
  SetChildren(std::move(steps));
  Add<BTAbort>();
}

std::string BT_OpenUIStackTour::GetItemString(std::string_view kind, std::string_view name,
                                              const engine::Vector3& offset, float arrowRotation) {
  // Writes what ReadStep takes apart: "UIButton", "Buy", (0, 40, 0) and 90 give
  // "UIButton:Buy:0;40;0:90". Nothing is escaped, so a name must not contain a colon or a comma.
  return fmt::format("{}:{}:{};{};{}:{}", kind, name, offset.x, offset.y, offset.z, arrowRotation);
}

std::string BT_OpenUIStackTour::ConcatItems(const std::vector<std::string>& items) {
  return fmt::format("{}", fmt::join(items, ","));
}
