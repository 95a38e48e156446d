#pragma once

#include <memory>
#include <string>

#include "client/kernel/AppFlowEvents.h"
#include "client/startup/IStartFrag.h"

namespace engine {
class WebRequest;
}

namespace WylApp {

// Waits until the device can reach the internet. After some attempts the player is asked to try again.
class StartFrag_CheckNetwork : public IStartFrag, WylCommon::IAppFlowEarlobe {
 public:
  StartFrag_CheckNetwork();
  explicit StartFrag_CheckNetwork(std::string url);  // any answer from `url` means that the device is online
  ~StartFrag_CheckNetwork() override;

  void StartFrag_Init(StartupSequencer& cogStartSeq) override;
  bool StartFrag_UpdateUntilDone(StartupSequencer& cogStartSeq, float dt) override;

 private:
  static constexpr int NUM_RETRIES = 3, NUM_RETRIES_AFTER_RESUME = 6;
  static constexpr float MIN_RETRY_INTERVAL = 3;  // in seconds, from one attempt to the next
  static constexpr float MIN_INTERVAL_AFTER_QUERY = 0.25f;
  static constexpr int TIMEOUT_THRESH = 5;  // in seconds; the last two attempts have twice as long

  enum class enFragState { WaitForRetry, QueryAwait, PromptUserAwait };

  void AppFlow_Event(WylCommon::enAppFlowEvent flowEvent) override;
  void BeginQuery();
  bool EndQuery();  // whether there was an answer
  void PromptUser();

  const std::string url_;
  std::shared_ptr<engine::WebRequest> activeQuery;
  // Shared, because the notice's button resets it, and the notice may outlive this fragment.
  const std::shared_ptr<enFragState> statFragment = std::make_shared<enFragState>(enFragState::WaitForRetry);
  float untilRetry_ = 0;  // seconds
  int retriesLeft = NUM_RETRIES;
};

}  // namespace WylApp
