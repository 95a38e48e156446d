#pragma once

namespace WorldShared {

class ContinentFacade;
class IClock;
struct EntityData;

// The continent and the time on it, which every world rule needs.
class ContinentContext {
 public:
  virtual ~ContinentContext() = default;
  virtual const ContinentFacade& continent() const = 0;
  virtual const IClock& clock() const = 0;
  virtual bool IsInCombat(EntityData& entity) const = 0;
};

}  // namespace WorldShared
