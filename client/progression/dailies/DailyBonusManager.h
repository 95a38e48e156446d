#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "client/core/runtime/Action.h"
#include "client/sdk/goods/RedeemerItem.h"
#include "client/sdk/hub/SubSystem.h"

// Goods that the player can claim once in a while of each day, by his own clock.
struct DailyBonus {
  std::string Id, PrerequisiteBonusId;    // another one that comes first
  std::string Name, Description, DescriptionWait;  // ids of texts
  std::int32_t Hours = 0, Minutes = 0;
  std::int32_t Duration = 0;              // seconds
  std::vector<Hux::Zentro::RedeemerItem> Prizes;
  std::int32_t LastClaimed = 0;           // 0: never

  DailyBonus(const engine::Json& table, std::int32_t claimTime);
  std::int32_t StartTime() const;  // of the time in which it can be claimed now, or next
  std::int32_t EndTime() const { return StartTime() + Duration; }
  bool IsOpen() const;
  bool IsClaimable() const { return IsOpen() && !IsClaimed(); }
  bool IsClaimed() const;                        // in that time
  int CompareTo(const DailyBonus& other) const;  // below 0: this one is the more interesting
};

class DailyBonusManager : public Hux::Zentro::SubSystem {
 public:
  using BonusList = std::vector<DailyBonus>;

  const BonusList& Bonuses() const { return m_bonuses; }
  const DailyBonus* GetBonusData(std::string_view id) const;  // or null
  std::int32_t GetNumClaimableDailyBonuses() const;
  // Of bonuses that follow each other only one is of interest. The others, by their ids.
  std::vector<std::string> FilterDailyBonusPrerequisites(const BonusList& bonuses) const;
  void ClaimPrize(const std::string& id, const Hux::Action<bool>& callback);
  void Sync(const Hux::Action<>& callback = {});

  // ---- For the hub
  void Initialize(const Hux::Zentro::Config&) override {}
  void Connect() override;
  void Disconnect(bool isLogout) override;
  void OnEnteredForeground() override;

 private:
  void Take(const Json& data);

  BonusList m_bonuses;
};
