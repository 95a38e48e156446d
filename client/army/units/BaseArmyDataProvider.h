#pragma once

#include <cstdint>
#include <string>
#include <vector>

// The deck editor's interface to a deck, whichever game mode the deck belongs to.
class BaseArmyDataProvider {
 public:
  virtual ~BaseArmyDataProvider() = default;

  virtual bool CanEditName() const = 0;
  virtual std::string name() const = 0;
  virtual void SetName(const std::string& value) = 0;
  virtual bool isDefault() const = 0;
  virtual void SetIsDefault(bool value) = 0;
  virtual std::vector<std::string> units() const = 0;  // current unit of each slot; empty: no unit
  // Returns false if the change was refused. The slot then keeps its unit.
  virtual bool ReplaceSlot(std::int32_t index, const std::string& itemId) = 0;
  virtual bool CanReplaceSlot(std::int32_t index, const std::string& itemId) const = 0;
};
