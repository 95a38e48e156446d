#pragma once

#include <map>
#include <string>
#include <vector>

#include "client/core/runtime/Action.h"
#include "engine/scene/SceneObject.h"

struct QuestGiversConfig;

// Lends screens the models of those who give quests: one of each. Who borrows the same one later takes it away.
//
//   AssetCache::Instance().GetQuestGiver(&*Container, config, {this, &Popup::OnGiver});
//   AssetCache::Instance().ReturnQuestGiverToPool(giver);
class AssetCache : public engine::Component {
 public:
  using Model = engine::Ref<engine::SceneObject>;

  static AssetCache& Instance();
  static void Init();  // with each session: for the player's faction

  // The callback may get null. Without one the model is only loaded.
  void GetQuestGiver(const Model& parent, const QuestGiversConfig* config, const Hux::Action<engine::SceneObject*>& cb);
  void ReturnQuestGiverToPool(const Model& giverPrefab);

 protected:
  void OnStart() override;

 private:
  void Reload();
  engine::Routine Preload(std::vector<const QuestGiversConfig*> givers);
  void OnLoaded(const QuestGiversConfig& config, engine::SceneObject* source, const Model& parent,
                const Hux::Action<engine::SceneObject*>& cb);

  Model questGiverPrefabPool;  // hides those that nobody has
  std::map<std::string, Model, std::less<>> questGiverLookup;  // by template
  engine::RoutineHandle preload_;
};
