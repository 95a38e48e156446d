#include "client/kernel/IApparatus.h"

namespace WylCommon {

IApparatus* IApparatus::live_ = nullptr;

IApparatus::~IApparatus() {
  if (live_ == this) live_ = nullptr;
}

ICog* FindLiveCog(Wyl::CCDT::CogId id) {
  IApparatus* live = IApparatus::Live();
  return live ? live->Apparatus_FindModule(id) : nullptr;
}

}  // namespace WylCommon
