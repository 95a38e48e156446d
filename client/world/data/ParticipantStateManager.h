#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "client/core/runtime/Action.h"
#include "client/sdk/hub/ReadySubSystem.h"
#include "client/sdk/hub/Updatable.h"

struct CombatLiveScoreReply;
namespace WorldShared {
class ContinentContext;
struct EntityData;
enum class ParticipantState : std::int32_t;
}  // namespace WorldShared

// Caches the current health of commanders in ongoing battles, for the battles that screens request. Main thread only.
class ParticipantStateManager : public Hux::Zentro::ReadySubSystem, public Hux::Zentro::Updatable {
 public:
  Hux::Action<> onParticipantStateChanged;

  void UpdateStates(const std::vector<std::string>& battleIds);  // requests the current health, in the next frame
  // Returns the entity's health in its current battle if that is known, otherwise its health on the continent.
  static float GetEntityHealth(const WorldShared::ContinentContext& context, WorldShared::EntityData& entity);
  static bool IsOut(WorldShared::ParticipantState state);  // whether defeated or exhausted

  void Update() override;

 private:
  static constexpr std::int64_t kMaxStateMS = 600'000;

  struct ParticipantState {
    std::string battleId;
    std::int64_t uid = 0;
    float health = 0;
    std::int64_t tsMS = 0;  // time when the health was first received
  };
  ParticipantState* Find(std::string_view battleId, std::int64_t uid);
  void OnLiveScore(const std::string& error, const std::shared_ptr<CombatLiveScoreReply>& reply);

  std::vector<ParticipantState> m_participantStates;
  std::vector<std::string> m_queries;  // battle ids
};
