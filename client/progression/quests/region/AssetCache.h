#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "client/core/runtime/Action.h"
#include "engine/scene/SceneObject.h"

struct QuestGiversConfig;

// Lends the models of quest givers to screens. There is one instance of each: borrowing it takes it away from the
// previous borrower.
//
//   AssetCache::Instance().GetQuestGiver(&*Container, config, {this, &Popup::OnGiver});
//   AssetCache::Instance().ReturnQuestGiverToPool(giver);
class AssetCache : public engine::Component {
 public:
  using Model = engine::Ref<engine::SceneObject>;

  static AssetCache& Instance();
  static void Init();  // called for each session; preloads the givers of the player's faction

  // `cb` receives null if the model can't be loaded. Without a callback, the model is only preloaded.
  void GetQuestGiver(const Model& parent, const QuestGiversConfig* config, const Hux::Action<engine::SceneObject*>& cb);
  void ReturnQuestGiverToPool(const Model& giverPrefab);

 protected:
  void OnStart() override;

 private:
  void Reload();
  engine::Routine Preload(std::vector<const QuestGiversConfig*> givers);
  void OnLoaded(const QuestGiversConfig& config, engine::SceneObject* source, const Model& parent,
                const Hux::Action<engine::SceneObject*>& cb);

  Model questGiverPrefabPool;                                  // inactive parent of the models that nobody borrows
  std::map<std::string, Model, std::less<>> questGiverLookup;  // by template
  engine::RoutineHandle preload_;
};
