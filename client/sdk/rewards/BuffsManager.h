#pragma once

#include <cstdint>
#include <functional>
#include <initializer_list>
#include <map>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "client/core/data/Id.h"
#include "client/core/runtime/Action.h"
#include "client/sdk/hub/SubSystem.h"
#include "client/sdk/hub/Updatable.h"
#include "client/sdk/rewards/Buff.h"

namespace Hux::Zentro {

struct RedeemerItem;

struct BuffsConfig {
  std::map<std::string, BuffGroup, std::less<>> groups;

  BuffsConfig() = default;
  explicit BuffsConfig(const engine::Json& data);
};

// A search condition: the buff's parameter `param` equals `val`. A missing parameter equals "".
struct BuffFindType {
  std::string_view param, val;
  bool operator==(const BuffFindType&) const = default;
};

// Holds the catalog of all buffs, and the buffs of each player.
//
//   BuffList levels = buffs.FindBuffs("combat", {{"type", "LevelBuff"}});
//
// An expired buff stays in the player's list, with an empty id, until the backend removes it: FindBuffs still returns
// it, but GetBuffAmount ignores it. The returned lists share the manager's records, in the order in which they were
// added. Without a `uid`, functions refer to the local player.
class BuffsManager : public SubSystem, public Updatable {
 public:
  using FindParams = std::initializer_list<BuffFindType>;
  using SourceFilter = Function<bool, std::string_view>;

  Action<const BuffsDB&> OnBuffDataAvailable;  // the catalog of a new session, before any player has buffs
  Action<const Buff&> OnBuffAdded;             // added by the backend
  Action<const Buff*> OnBuffRemoved;           // removed by the backend; null: the player did not have it
  Action<> OnBuffsUpdated;                     // after each push message about buffs, and when a buff has expired

  std::string cdn;  // base URL of the buffs' pictures
  const BuffsDB& DB() const { return _db; }
  const Buff* GetBuffDetails(std::string_view id) const;  // valid until the session ends; null if there is no such buff
  const std::map<Id, BuffList>& activeBuffs() const { return _activeBuffs; }
  // Changes whenever any player's buffs change, so that callers can cache results.
  std::uint32_t Changes() const { return _changes; }

  // ---- Active buffs
  // Returns the unexpired buffs with this ID or, with `checkGroup`, from the same group. Empty if the catalog lacks the
  // ID.
  BuffList GetActiveBuffsForId(std::string_view id, bool checkGroup = false) const {
    return GetActiveBuffsForId(LocalUserId(), id, checkGroup);
  }
  BuffList GetActiveBuffsForId(Id uid, std::string_view id, bool checkGroup = false) const;
  // Appends to `outBuffs`.
  void GetActiveBuffsForId(std::string_view id, BuffList& outBuffs, bool checkGroup = false) const {
    GetActiveBuffsForId(LocalUserId(), id, outBuffs, checkGroup);
  }
  void GetActiveBuffsForId(Id uid, std::string_view id, BuffList& outBuffs, bool checkGroup = false) const;
  bool HasActiveBuffForId(std::string_view id, bool checkGroup = false) const {
    return HasActiveBuffForId(LocalUserId(), id, checkGroup);
  }
  bool HasActiveBuffForId(Id uid, std::string_view id, bool checkGroup = false) const;

  // ---- Search
  // Returns the buffs of a type and a group that meet all conditions. An empty string matches everything.
  BuffList FindBuffs(std::string_view type, FindParams findParams = {}, std::string_view group = {}) const {
    return FindBuffs(LocalUserId(), type, findParams, group);
  }
  BuffList FindBuffs(Id uid, std::string_view type, FindParams findParams = {}, std::string_view group = {}) const;
  // Appends to `found`.
  void FindBuffs(std::string_view type, BuffList& found, FindParams findParams = {},
                 std::string_view group = {}) const {
    FindBuffs(LocalUserId(), type, found, findParams, group);
  }
  void FindBuffs(Id uid, std::string_view type, BuffList& found, FindParams findParams = {},
                 std::string_view group = {}) const;
  // Returns only buffs that apply in one of these modes. If `modes` is empty, returns only those that apply everywhere.
  BuffList FindBuffsForModes(std::span<const std::string> modes, std::string_view type,
                             FindParams findParams = {}) const;
  // Like the functions above, with a single condition. It is ignored if its key or value is empty.
  BuffList FindBuffs(std::string_view type, std::string_view paramKey, std::string_view paramValue) const {
    return FindBuffs(LocalUserId(), type, paramKey, paramValue, {});
  }
  void FindBuffs(std::string_view type, std::string_view paramKey, std::string_view paramValue, BuffList& found) const {
    FindBuffs(LocalUserId(), type, paramKey, paramValue, found, {});
  }
  BuffList FindBuffs(Id uid, std::string_view type, std::string_view paramKey, std::string_view paramValue,
                     std::string_view group) const;
  void FindBuffs(Id uid, std::string_view type, std::string_view paramKey, std::string_view paramValue, BuffList& found,
                 std::string_view group) const;
  BuffList FindBuffsForModes(std::span<const std::string> modes, std::string_view type, std::string_view paramKey,
                             std::string_view paramValue) const {
    return FindBuffsForModes(LocalUserId(), modes, type, paramKey, paramValue, {});
  }
  BuffList FindBuffsForModes(Id uid, std::span<const std::string> modes, std::string_view type,
                             std::string_view paramKey, std::string_view paramValue, std::string_view group) const;
  BuffList GetDisplayableBuffs(Id uid) const;

  // ---- Lists of buffs
  // Returns how much the buffs add to a value, rounded down. Quantities from sources that the filter rejects don't
  // count.
  static std::int32_t GetBuffAmount(const BuffList& buffs, float value, const SourceFilter& sourceFilter = {});
  static std::vector<std::string> GetBuffStrings(const BuffList& buffs);
  static BuffList ScaleBuffs(const BuffList& minList, float scalerValue);  // multiplies the quantities
  BuffList RedeemersToBuffs(const std::vector<RedeemerItem>& redeems) const;

  void AddUserBuffs(Id uid, const Json& data);  // replaces all buffs of the player

  // ---- For the hub
  int Version() const override { return 2; }
  std::string Name() const override { return "buffs"; }
  void Initialize(const Config&) override {}
  void Connect() override;
  void Disconnect(bool isLogout) override;
  void Update() override;
  void Async(const std::string& message, const Json& payload) override;

 private:
  static Id LocalUserId();
  const BuffList& BuffsOf(Id uid) const;
  BuffList Read(const Json& list) const;
  void Add(Id uid, std::shared_ptr<Buff> buff);
  std::shared_ptr<Buff> Remove(Id uid, const Buff& record);
  void Replace(Id uid, const Buff& record);
  void OnChange();

  BuffsDB _db;
  BuffsConfig _config;
  std::map<Id, BuffList> _activeBuffs;
  float _secondsUntilSweep = 1;
  std::uint32_t _changes = 0;
};

}  // namespace Hux::Zentro
