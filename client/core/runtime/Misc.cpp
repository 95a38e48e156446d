#include "client/core/runtime/Misc.h"

#include "client/core/runtime/Debug.h"
#include "client/core/runtime/Version.h"
#include "engine/assets/Asset.h"
#include "engine/core/Screen.h"
#include "engine/platform/Platform.h"

engine::SceneObject* Misc::GetObject(const Object& obj, std::string_view name, bool bExactMatch) {
  return bExactMatch ? GetObjectExactMatch(obj, name) : Hux::Util::GetObjectContainingName(obj, name);
}

engine::SceneObject* Misc::GetObjectExactMatch(const Object& obj, std::string_view name) {
  if (!obj) return nullptr;
  if (obj->Name() == name) return obj.Get();
  for (const auto& child : obj->Children()) {
    if (SceneObject* found = GetObjectExactMatch(child.get(), name)) return found;
  }
  return nullptr;
}

bool Misc::IsRetina() { return engine::screen::Density() > 300; }

std::string_view Misc::GetLocaleSuffix() {
  using Hux::Country;
  switch (Hux::Version::GetCountry()) {
    case Country::Argentina:
    case Country::Bolivia:
    case Country::Chile:
    case Country::Colombia:
    case Country::CostaRica:
    case Country::DominicanRepublic:
    case Country::Ecuador:
    case Country::ElSalvador:
    case Country::Guatemala:
    case Country::Honduras:
    case Country::Mexico:
    case Country::Nicaragua:
    case Country::Panama:
    case Country::Paraguay:
    case Country::Peru:
    case Country::Uruguay:
    case Country::Venezuela: return "SP_LATAM";
    case Country::Brazil: return "BRZ";
    case Country::China: return "SIM_CHN";
    case Country::Taiwan: return "TRAD_CHN";
    case Country::France: return "FR";
    case Country::Germany: return "GER";
    case Country::HongKong: return "HK";
    case Country::Indonesia: return "IDN";
    case Country::Italy: return "ITY";
    case Country::Japan: return "JAP";
    case Country::Korea: return "KOR";
    case Country::Portugal: return "POR";
    case Country::Russia: return "RUS";
    case Country::Spain: return "SP_SPAIN";
    case Country::Thailand: return "THA";
    default: return "ENG";
  }
}

void Misc::ReportHeap(std::string_view desc) {
  const engine::platform::Memory memory = engine::platform::GetMemory();
  Hux::Debug::Log("{0} : Heap {1:N0} Used Heap {2:N0} TotalAlloc {2:N0} TotalReserv {1:N0} TotalUnreserv {3:N0}", desc,
                  memory.used, memory.allocated, memory.used - memory.allocated);
  if (DebugSettings::CollectOnReport) engine::SweepUnusedAssets();
}

void Misc::ReportTotalUsed(std::string_view desc, bool collect) {
  const bool collects = collect || DebugSettings::CollectOnReport;
  if (collects) engine::SweepUnusedAssets();
  Hux::Debug::Log("{0} : TotalUsed {1:N0} Collect {2}", desc, engine::platform::GetMemory().allocated, collects);
}
