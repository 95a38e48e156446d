#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "client/core/runtime/Action.h"
#include "client/sdk/goods/RedeemerItem.h"
#include "client/sdk/hub/SubSystem.h"

// A reward that the player can claim once a day, during certain hours of local time.
struct DailyBonus {
  std::string Id, PrerequisiteBonusId;             // PrerequisiteBonusId: previous bonus of a chain; empty: none
  std::string Name, Description, DescriptionWait;  // localization ids
  std::int32_t Hours = 0, Minutes = 0;
  std::int32_t Duration = 0;  // seconds
  std::vector<Hux::Zentro::RedeemerItem> Prizes;
  std::int32_t LastClaimed = 0;  // 0: never
  std::int32_t addedDays = 0;

  DailyBonus(const engine::Json& table, std::int32_t claimTime);
  std::int32_t sTime() const;  // when it opens today, even if that claim period is over
  std::int32_t eTime() const { return sTime() + Duration; }
  std::int32_t StartTime() const;  // start of the current claim period; if none is open, of the next one
  std::int32_t EndTime() const { return StartTime() + Duration; }
  void AddDaysToStart(std::int32_t days) { addedDays += days; }
  bool IsOpen() const;
  bool IsClaimable() const { return IsOpen() && !IsClaimed(); }
  bool IsClaimed() const;                        // whether the player has claimed it in the current period
  int CompareTo(const DailyBonus& other) const;  // below 0: this one is shown first
  std::string LocalizedName() const;
  std::string LocalizedDescription() const;
  std::string ToString() const;  // for the log
};

class DailyBonusManager : public Hux::Zentro::SubSystem {
 public:
  using BonusList = std::vector<DailyBonus>;

  const BonusList& Bonuses() const { return m_bonuses; }
  const DailyBonus* GetBonusData(std::string_view id) const;  // or null
  std::int32_t GetNumClaimableDailyBonuses() const;
  std::int32_t ClaimableCount = 0;  // number of claimable bonuses at the last Update
  void Update();                    // updates ClaimableCount once a bonus has opened or closed
  // Returns the ids of the bonuses to hide, because only one bonus of each chain is shown.
  std::vector<std::string> FilterDailyBonusPrerequisites(const BonusList& bonuses) const;
  void ClaimPrize(const std::string& id, const Hux::Action<bool>& callback = {});
  void Sync(const Hux::Action<>& callback = {});

  // ---- For the hub
  void Initialize(const Hux::Zentro::Config&) override {}
  void Connect() override;
  void Disconnect(bool isLogout) override;
  void OnEnteredForeground() override;

 private:
  void UpdateFrom(const Json& data);

  BonusList m_bonuses;
  std::int32_t m_nextCheckTime = 0;
};
