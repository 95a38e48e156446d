#pragma once

#include <memory>

#include "client/startup/IStartFrag.h"
#include "client/startup/Stopwatch.h"

namespace WylApp {

class AssetClientCog;

// Downloads and reads the data of battles. Also waits for the game's texts, rules and balance data, which their own
// managers load.
class StartFrag_DownloadGameRules : public IStartFrag {
 public:
  void StartFrag_Init(StartupSequencer& cogStartSeq) override;
  void StartFrag_Enter(StartupSequencer& cogStartSeq) override;
  bool StartFrag_UpdateUntilDone(StartupSequencer& cogStartSeq, float dt) override;

 private:
  static constexpr int kTimeoutMillis = 60'000;  // without any progress

  class ReadCombatConfigs;
  enum class enFragmentStates { DownloadAwait, PostDownloadWait, DownloadError };

  void AwaitDownload();
  bool DownloadSuccessful() const;  // whether all required data has arrived
  void Fail();

  AssetClientCog* cogAssetClient = nullptr;
  enFragmentStates statFragment = enFragmentStates::DownloadAwait;
  std::shared_ptr<ReadCombatConfigs> reading_;
  int progress_ = 0;
  Stopwatch sinceProgress_;
};

}  // namespace WylApp
