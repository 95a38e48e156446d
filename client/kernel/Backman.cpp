/*
 * Runs a thread that ticks a list of cogs and naps after each cycle. Run first merges the deferred
 * arrivals and departures into the list, then ticks it under protectTicks. A cog can defer changes
 * during its tick because those lists have a lock of their own, which ApplyArrivalsAndDepartures
 * lets go before it takes protectTicks.
 */
#include "client/kernel/Backman.h"

#include "client/kernel/CogManager.h"
#include "engine/core/Thread.h"

namespace WylCommon {
namespace {
void RemoveFirst(std::vector<std::shared_ptr<ICog>>& cogs, const ICog& cog) {
  const auto found = std::ranges::find(cogs, &cog, &std::shared_ptr<ICog>::get);
  if (found != cogs.end()) cogs.erase(found);
}
}  // namespace

Backman::Backman(CogManager& parentInst) : mgrCogs(parentInst), log(WylLogger::GetLogger<Backman>()) {}

Backman::~Backman() { StopThread(); }

void Backman::PsuedoCog_Prepare(CogManager& mgrCogs) { mgrCogs.CogMgr_GetCog<DrudgeManager>()->AttachEarlobe(this); }
void Backman::PseudoCog_Finish(CogManager& mgrCogs) { mgrCogs.CogMgr_GetCog<DrudgeManager>()->DetachEarlobe(this); }

void Backman::AttachSubordinate(std::shared_ptr<ICog> cog) {
  std::lock_guard lock(protectTicks);
  listBgCogs.push_back(std::move(cog));
}
void Backman::DetachSubordinate(const ICog& cog) {
  std::lock_guard lock(protectTicks);
  RemoveFirst(listBgCogs, cog);
}
void Backman::DeferForAttach(std::shared_ptr<ICog> cog) {
  std::lock_guard lock(protectDeferLists);
  listArriving.push_back(std::move(cog));
}
void Backman::FlagForDetach(std::shared_ptr<ICog> cog) {
  std::lock_guard lock(protectDeferLists);
  listDeparting.push_back(std::move(cog));
}
void Backman::ForgetSubordinates() {
  // Moves the deferred cogs into listBgCogs first, so that the swap below catches them too.
  ApplyArrivalsAndDepartures();
  Cogs forgotten;  // destroyed last, after the lock is released
  std::lock_guard lock(protectTicks);
  forgotten.swap(listBgCogs);
}

void Backman::StartThread() {
  if (threadBackman.joinable()) return;
  // Set before the thread starts, as Run would otherwise return at once.
  keepRunning = true;
  threadBackman = engine::StartThread("BackmanThread", [this] { Run(); });
}

void Backman::StopThread() {
  keepRunning = false;
  if (threadBackman.joinable()) threadBackman.join();
}

void Backman::Run() {
  while (keepRunning) {
    const float dt = napTime.MarkTickBegun();
    ApplyArrivalsAndDepartures();
    Tick(dt);
    // Skips the nap if the stop came during the tick, so that the join in StopThread returns
    // sooner.
    if (!keepRunning) return;
    std::this_thread::sleep_for(std::chrono::milliseconds(napTime.MarkTickEnded()));
  }
}

void Backman::ApplyArrivalsAndDepartures() {
  Cogs arriving, departing;
  {
    std::lock_guard lock(protectDeferLists);
    arriving.swap(listArriving);
    departing.swap(listDeparting);
  }
  if (arriving.empty() && departing.empty()) return;
  std::lock_guard lock(protectTicks);
  listBgCogs.insert(listBgCogs.end(), arriving.begin(), arriving.end());
  // Done after the arrivals, so that a cog that came and left within one cycle ends up detached.
  for (const auto& cog : departing) RemoveFirst(listBgCogs, *cog);
}

void Backman::Tick(float dt) {
  std::lock_guard lock(protectTicks);
  try {
    const std::size_t count = listBgCogs.size();
    // Both bounds matter if the list changes during the tick: added cogs wait for the next one,
    // and removals cannot leave the index past the end.
    for (std::size_t i = 0; i < count && i < listBgCogs.size(); ++i) {
      // This copy keeps the cog alive to the end of its tick, even if it leaves the list
      // meanwhile.
      const std::shared_ptr<ICog> cog = listBgCogs[i];
      cog->Cog_UpdateTickCogBackman(mgrCogs, dt);
    }
  } catch (...) {
    log.ReportException(std::current_exception(), /*suppressed=*/true, "Backman ticktock");
  }
}

}  // namespace WylCommon
