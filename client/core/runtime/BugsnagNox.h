#pragma once

#include <exception>
#include <functional>
#include <map>
#include <memory>
#include <string>

#include "client/core/runtime/BugsnagClient.h"
#include "engine/scene/Component.h"

// Access to the crash-reporting service. Calls do nothing until the service is started, or if the platform has none.
// Any thread may call the static functions; the component tells the service whether the game is in the foreground.
class BugsnagNox : public engine::Component {
 public:
  using Data = std::map<std::string, std::string>;

  static bool IsInitialized();
  static void LeaveBreadcrumb(const std::string& message, const Data& data = {});
  // `callback` may change the report before it is sent.
  static void Notify(const std::exception_ptr& exception,
                     const std::function<void(BugsnagReport&)>& callback = nullptr);
  static void SetUser(const std::string& id, const std::string& email, const std::string& name);
  static void ReleaseStage(const std::string& name);

  // Sets the platform's service and the game's key for it. Must be called before the game starts.
  static void SetService(std::unique_ptr<BugsnagClient> service, std::string apiKey);
  static void Start();

 protected:
  void OnFocus(bool focused) override;
  void OnPause(bool paused) override { OnFocus(!paused); }
};
