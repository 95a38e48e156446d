#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "client/kernel/Backman.h"
#include "client/kernel/IApparatus.h"
#include "client/kernel/IProfiler.h"

namespace WylCommon {

// A group of cogs that is registered together.
class ICogRegistry {
 public:
  virtual ~ICogRegistry() = default;
  virtual void Registry_RegisterCogs(CogManager& mgrCogs) = 0;
  virtual void Registry_UnregisterCogs(CogManager& /*mgrCogs*/) {}
};

// Owns the cogs of the running client, and takes them through their life cycle. Main thread.
class CogManager {
 public:
  explicit CogManager(IApparatus& parentInst, std::unique_ptr<IProfiler> profiler = std::make_unique<KnobProfiler>());

  Backman& GetBackman() { return *mgrBackman; }
  IApparatus& GetApparatusHooks() { return apparatus; }

  void IncludeThisRegistry(std::unique_ptr<ICogRegistry> registry);

  // Ignores a second cog with the same id, and all cogs while others are being finished.
  void CogMgr_RegisterCog(std::shared_ptr<ICog> cog, unsigned desireUpdates);
  template <class T, class... Args>
  void CogMgr_RegisterCog(unsigned desireUpdates, Args&... args) {
    CogMgr_RegisterCog(std::make_shared<T>(args...), desireUpdates);
  }
  void CogMgr_UnregisterCog(ICog& cog);

  ICog* CogMgr_FindCog(Wyl::CCDT::CogId id) const;  // throws std::out_of_range for an id that is not registered
  template <class T>
  T* CogMgr_GetCog(Wyl::CCDT::CogId id = T::MOD_TAG()) const {  // null if that cog is not a T
    return dynamic_cast<T*>(CogMgr_FindCog(id));
  }
  template <class T>
  T* CogMgr_FindThatIs() const {  // the first cog that also is a T; null if there is none
    for (const std::shared_ptr<ICog>& cog : listCogs) {
      if (T* found = dynamic_cast<T*>(cog.get())) return found;
    }
    return nullptr;
  }

  std::size_t CogCount() const { return listCogs.size(); }

  // The life cycle of the cogs, driven by the root object. If a cog throws, the step ends: the cogs after it are
  // skipped, and the caller gets the exception.
  void PrepareCogs();
  void UpdateCogs_PostRender(float dt);
  void FinishCogs();
  void AbandonCampaign();  // releases all cogs

 private:
  struct UpdatableInfo {
    std::shared_ptr<ICog> cog;
    std::string profilerTag;  // "AudioManager.Cog_UpdateTickMain"
  };

  IApparatus& apparatus;
  WylLogger& log;
  std::unique_ptr<IProfiler> profiler;
  std::vector<std::shared_ptr<ICog>> listCogs;
  std::vector<UpdatableInfo> listUpdatables;
  std::unordered_map<std::int32_t, std::shared_ptr<ICog>> mapConLookup;
  std::vector<std::unique_ptr<ICogRegistry>> listRegistries;
  bool flagInMidstOfFinishing = false;
  std::unique_ptr<Backman> mgrBackman;
};

}  // namespace WylCommon
