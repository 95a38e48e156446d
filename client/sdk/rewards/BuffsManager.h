#pragma once

#include <cstdint>
#include <initializer_list>
#include <map>
#include <optional>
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

// A condition of a search: the buff's parameter `param` is `val`. One that it lacks is "".
struct BuffFindType {
  std::string_view param, val;
  bool operator==(const BuffFindType&) const = default;
};

// Knows which buffs there are, and which of them each player has.
//
//   BuffList levels = buffs.FindBuffs("combat", {{"type", "LevelBuff"}});
//
// What has run out stays in a player's list, without its id, until the backend takes it off: FindBuffs has it too, and
// GetBuffAmount counts it no more. Lists are of the very records that the manager keeps, in the order in which they
// came. Without a `uid`, the player of this device is meant.
class BuffsManager : public SubSystem, public Updatable {
 public:
  using FindParams = std::initializer_list<BuffFindType>;
  using SourceFilter = Function<bool, std::string_view>;

  Action<const BuffsDB&> OnBuffDataAvailable;  // the catalogue of a new session, before anybody has any of it
  Action<const Buff&> OnBuffAdded;             // by the backend
  Action<const Buff*> OnBuffRemoved;           // likewise; null: the player did not have it
  Action<> OnBuffsUpdated;                     // after each of these, and when one has run out

  const BuffsDB& DB() const { return _db; }
  const Buff* GetBuffDetails(std::string_view id) const;  // until the session ends; null for what there is not
  const std::map<Id, BuffList>& activeBuffs() const { return _activeBuffs; }
  // Other numbers than before: somebody's buffs have changed. For who keeps what he has found.
  std::uint32_t Changes() const { return _changes; }

  // ---- Those of an id that have not run out; with `checkGroup`, all of its group. None where the catalogue lacks it.
  BuffList GetActiveBuffsForId(std::string_view id, bool checkGroup = false) const;
  void GetActiveBuffsForId(std::string_view id, BuffList& outBuffs, bool checkGroup = false) const {  // adds them
    GetActiveBuffsForId(LocalUserId(), id, outBuffs, checkGroup);
  }
  void GetActiveBuffsForId(Id uid, std::string_view id, BuffList& outBuffs, bool checkGroup = false) const;
  bool HasActiveBuffForId(std::string_view id, bool checkGroup = false) const;

  // ---- Those of a type and a group that meet all conditions. An empty text says nothing of it.
  BuffList FindBuffs(std::string_view type, FindParams findParams = {}, std::string_view group = {}) const {
    return FindBuffs(LocalUserId(), type, findParams, group);
  }
  BuffList FindBuffs(Id uid, std::string_view type, FindParams findParams = {}, std::string_view group = {}) const;
  void FindBuffs(std::string_view type, BuffList& found, FindParams findParams = {},
                 std::string_view group = {}) const {  // adds them
    FindBuffs(LocalUserId(), type, found, findParams, group);
  }
  void FindBuffs(Id uid, std::string_view type, BuffList& found, FindParams findParams = {},
                 std::string_view group = {}) const;
  // And that apply in one of these modes. Without any, those that apply in all.
  BuffList FindBuffsForModes(std::span<const std::string> modes, std::string_view type,
                             FindParams findParams = {}) const;
  BuffList GetDisplayableBuffs(Id uid) const;

  // ---- Of any list
  // What they add to a value, rounded down. Those that came from where the filter says no do not count.
  static std::int32_t GetBuffAmount(const BuffList& buffs, float value, const SourceFilter& sourceFilter = {});
  static std::vector<std::string> GetBuffStrings(const BuffList& buffs);
  static BuffList ScaleBuffs(const BuffList& minList, float scalerValue);  // so many times as many of each
  BuffList RedeemersToBuffs(const std::vector<RedeemerItem>& redeems) const;

  void AddUserBuffs(Id uid, const Json& data);  // all that the player has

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
  float _untilSweep = 1;
  std::uint32_t _changes = 0;
};

}  // namespace Hux::Zentro
