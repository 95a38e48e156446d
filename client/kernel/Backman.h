#pragma once

#include <atomic>
#include <memory>
#include <thread>
#include <vector>

#include "client/kernel/CritProtect.h"
#include "client/kernel/DrudgeManager.h"
#include "client/kernel/NapTime.h"
#include "client/kernel/WylLogger.h"

namespace WylCommon {

// The background thread: ticks its cogs up to 20 times a second while the client is in the foreground.
class Backman : public IDrudge {
 public:
  static constexpr int FPS_BACKMAN = 20;

  explicit Backman(CogManager& parentInst);
  ~Backman() override;

  void PsuedoCog_Prepare(CogManager& mgrCogs);  // registers with the DrudgeManager
  void PseudoCog_Finish(CogManager& mgrCogs);   // unregisters

  // AttachSubordinate and DetachSubordinate wait for the current tick to end. Cogs that are being ticked must call
  // DeferForAttach and FlagForDetach instead, which take effect in the next cycle.
  void AttachSubordinate(std::shared_ptr<ICog> cog);
  void DetachSubordinate(const ICog& cog);
  void DeferForAttach(std::shared_ptr<ICog> cog);
  void FlagForDetach(std::shared_ptr<ICog> cog);
  void ForgetSubordinates();  // detaches all cogs, including those not yet attached

  void Drudge_CommenceThreading() override { StartThread(); }
  void Drudge_ConcludeThreading() override { StopThread(); }

 private:
  using Cogs = std::vector<std::shared_ptr<ICog>>;

  void StartThread();
  void StopThread();
  void Run();
  void ApplyArrivalsAndDepartures();
  void Tick(float dt);

  CogManager& mgrCogs;
  WylLogger& log;
  CritProtect protectTicks{"ProtectBackman"};        // guards listBgCogs, and is held for a whole tick
  CritProtect protectDeferLists{"ProtectDeferred"};  // guards the two lists below
  Cogs listBgCogs;
  Cogs listArriving;
  Cogs listDeparting;

  NapTime napTime{FPS_BACKMAN, /*enableSmooth=*/true, /*enableClamp=*/true};
  std::atomic<bool> keepRunning = false;
  std::thread threadBackman;
};

}  // namespace WylCommon
