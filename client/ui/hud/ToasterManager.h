#pragma once

#include <concepts>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "client/core/runtime/Action.h"
#include "engine/core/Math.h"
#include "engine/core/Time.h"
#include "engine/scene/Component.h"

class AlertUI;

// Determines the color and the sound of a message.
enum class AlertStyle { Error, Alert, Warning, Notification, Good };

// A message that slides in at the top of the screen. Times are in seconds.
struct ToastData {
  std::string Message;  // text or text id
  float Duration = 3;
  Hux::Action<> IgnoreActionCb, AcceptActionCb;
  int Priority = 2;  // lower values come first
  AlertStyle Style = AlertStyle::Notification;
  bool ShowBorder = false;
  float EnqueueTS = engine::time::Game();
  float Expires = 0;  // time at which the next message may appear
};

// Shows short messages one after the other, the most urgent first:
//
//   ToasterManager::Toast("ID_SHIELD_EXPIRED_TOAST", AlertStyle::Warning);
//
// A more urgent message replaces the current one, which does not come back. Messages that have waited too long are
// dropped. Main thread.
class ToasterManager : public engine::Component {
 public:
  using Color = engine::Color;

  float DelayBetweenToasts = 0.5f;
  Color ErrorColor{0, 0, 0, 1}, AlertColor{1, 0, 0, 1}, WarningColor{1, 0.92156863f, 0.015686275f, 1};
  Color NotificationColor{0.5f, 0.5f, 0.5f, 1}, GoodColor{0, 1, 0, 1};
  engine::Ref<AlertUI> AlertWidget;

  static void Initialize();           // creates the manager if there is none
  static ToasterManager* Instance();  // null before Initialize
  // Queues a message without callbacks. Does nothing if there is no manager.
  static void Toast(const std::string& msg, AlertStyle style = AlertStyle::Notification, float duration = 3,
                    int priority = 2);

  void QueueToaster(const std::string& msg, Hux::Action<> ignoreCb = {}, Hux::Action<> acceptCb = {},
                    AlertStyle style = AlertStyle::Notification, float duration = 3, int priority = 2);
  // Overrides whether the message has a border; by default only alerts and warnings do. The constraint keeps a lambda
  // from being taken for `showBorder`.
  void QueueToaster(const std::string& msg, std::same_as<bool> auto showBorder, Hux::Action<> ignoreCb = {},
                    Hux::Action<> acceptCb = {}, AlertStyle style = AlertStyle::Notification, float duration = 3,
                    int priority = 2) {
    Queue({msg, duration, std::move(ignoreCb), std::move(acceptCb), priority, style, showBorder});
  }
  void ClearAllToasts();
  void ExpireCurrentToastNow();
  static bool ShouldShowBorder(AlertStyle style) { return style == AlertStyle::Alert || style == AlertStyle::Warning; }
  void UnitTestAddToasts();  // shows a few samples, one after the other

  static void describe(auto& type) {
    Fields<&ToasterManager::DelayBetweenToasts, &ToasterManager::ErrorColor, &ToasterManager::AlertColor,
           &ToasterManager::WarningColor, &ToasterManager::NotificationColor, &ToasterManager::GoodColor,
           &ToasterManager::AlertWidget>(type);
  }

 protected:
  void OnCreate() override;

 private:
  void Queue(ToastData toast);
  void ProcessToaster();
  engine::Routine UpdateToasterCor();
  engine::Routine UnitTestCor();
  void ShowNextToast();
  void ShowToast(const ToastData& toast);
  void PlaceToast();
  Color GetColorFromStyle(AlertStyle style) const;

  std::vector<ToastData> m_toastQueue;
  std::optional<ToastData> m_currentToast;
  engine::RoutineHandle m_updateRoutine, m_sampleRoutine;
};
