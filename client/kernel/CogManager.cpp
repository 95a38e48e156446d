/*
 * Registers cogs and runs their life cycle on the main thread. An accepted cog is held by the
 * ordered list and the id lookup, and also by the main update list or the background manager if it
 * wants those ticks. Preparing and ticking follow registration order; finishing and releasing go
 * backwards. Whatever adds or removes a cog must keep all these holders in step.
 */
#include "client/kernel/CogManager.h"

#include <stdexcept>

#include "engine/core/Find.h"

namespace WylCommon {
namespace {
std::string ProfilerTag(const ICog& cog) { return engine::ShortTypeName(typeid(cog)) + ".Cog_UpdateTickMain"; }
}  // namespace

// The background manager is the last member, so the other members are already constructed when it
// receives *this, and it is destroyed before them.
CogManager::CogManager(IApparatus& parentInst, std::unique_ptr<IProfiler> profiler)
    : apparatus(parentInst),
      log(WylLogger::GetLogger<CogManager>()),
      profiler(std::move(profiler)),
      mgrBackman(std::make_unique<Backman>(*this)) {}

void CogManager::IncludeThisRegistry(std::unique_ptr<ICogRegistry> registry) {
  registry->Registry_RegisterCogs(*this);
  listRegistries.push_back(std::move(registry));
}

void CogManager::CogMgr_RegisterCog(std::shared_ptr<ICog> cog, unsigned desireUpdates) {
  // The list must not change while FinishCogs walks it.
  if (flagInMidstOfFinishing) return;
  if (engine::Contains(listCogs, cog)) return;
  // This comes before the other lists are touched, so a cog whose id is taken ends up in none of
  // them.
  if (!mapConLookup.emplace(cog->Cog_GetId(), cog).second) return;
  // The tag is built once here, so that ticks need not build strings.
  if (desireUpdates & WANT_MainUpdates) listUpdatables.push_back({cog, ProfilerTag(*cog)});
  if (desireUpdates & WANT_BackmanUpdates) mgrBackman->AttachSubordinate(cog);
  listCogs.push_back(std::move(cog));
}

void CogManager::CogMgr_UnregisterCog(ICog& cog) {
  if (flagInMidstOfFinishing) return;
  const auto isThis = [&cog](const std::shared_ptr<ICog>& other) { return other.get() == &cog; };
  const auto found = std::ranges::find_if(listCogs, isThis);
  if (found == listCogs.end()) return;
  const std::shared_ptr<ICog> removedCog = *found;  // keeps the cog alive until the end of this function
  listCogs.erase(found);
  std::erase_if(listUpdatables, [&](const UpdatableInfo& info) { return isThis(info.cog); });
  mgrBackman->DetachSubordinate(cog);
  mapConLookup.erase(cog.Cog_GetId());
}

ICog* CogManager::CogMgr_FindCog(Wyl::CCDT::CogId id) const {
  const std::shared_ptr<ICog> cog = engine::FindByKey(mapConLookup, id);
  if (!cog) throw std::out_of_range("no cog is registered under id " + id.ToString());
  return cog.get();
}

// Cogs may be registered while these functions loop over the lists: new cogs wait for the next call, and the cog that
// is being called stays alive.

void CogManager::PrepareCogs() {
  try {
    mgrBackman->PsuedoCog_Prepare(*this);
    // The count is taken before the loop to leave out cogs added during it; the second check on
    // the size covers a list that shrinks meanwhile.
    const std::size_t count = listCogs.size();
    for (std::size_t i = 0; i < count && i < listCogs.size(); ++i) {
      const std::shared_ptr<ICog> cog = listCogs[i];
      cog->Cog_Prepare(*this);
    }
  } catch (...) {
    log.ReportException(std::current_exception(), /*suppressed=*/false, "Preparing Cog");
    throw;
  }
}

void CogManager::UpdateCogs_PostRender(float dt) {
  // Read once per call, so that each BeginSample gets its EndSample even if a tick switches
  // profiling.
  const bool profiled = profiler->IsEnabled();
  const std::size_t count = listUpdatables.size();
  for (std::size_t i = 0; i < count && i < listUpdatables.size(); ++i) {
    const std::shared_ptr<ICog> cog = listUpdatables[i].cog;
    if (profiled) profiler->BeginSample(listUpdatables[i].profilerTag, /*emitConsoleLog=*/false);
    cog->Cog_UpdateTickMain(*this, dt);
    if (profiled) profiler->EndSample();
  }
}

void CogManager::FinishCogs() {
  flagInMidstOfFinishing = true;
  try {
    // The index is unsigned, so it is tested before it is decremented: three cogs give 2, 1, 0.
    for (std::size_t i = listCogs.size(); i-- > 0;) listCogs[i]->Cog_Finish(*this);
  } catch (...) {
    log.ReportException(std::current_exception(), /*suppressed=*/false, "Finishing Cog");
    throw;
  }
  mgrBackman->PseudoCog_Finish(*this);
  flagInMidstOfFinishing = false;
}

void CogManager::AbandonCampaign() {
  for (auto registry = listRegistries.rbegin(); registry != listRegistries.rend(); ++registry) {
    (*registry)->Registry_UnregisterCogs(*this);
  }
  // These references go first; otherwise they would keep cogs alive past their turn in the loop
  // below.
  listUpdatables.clear();
  mgrBackman->ForgetSubordinates();
  while (!listCogs.empty()) {  // in reverse, so that a cog's destructor can still find earlier cogs
    const std::shared_ptr<ICog> cog = std::move(listCogs.back());
    listCogs.pop_back();
    // The cog leaves the lookup while the local pointer still holds it. If that is the last
    // reference, its destructor runs at the end of this pass.
    mapConLookup.erase(cog->Cog_GetId());
  }
  listRegistries.clear();
}

}  // namespace WylCommon
