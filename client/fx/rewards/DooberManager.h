#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "client/fx/rewards/CollectMotionController.h"
#include "client/fx/rewards/DooberAnchorsContainer.h"
#include "client/rules/data/RedeemerObject.h"
#include "client/sdk/goods/RedeemerItem.h"
#include "client/ui/window/Window.h"
#include "toolkit/text/Label.h"

// Makes rewards fly from where the player got them to their counters:
//
//   DooberManager::SpawnDoobersUI(ClaimCountdown::SpawnPoint(button), rewards);
//
// Queued windows wait until the last reward has landed, for 3 seconds at most. Nothing flies while the DooberManager's
// own window is not open.
class DooberManager : public Hux::Window {
 public:
  using SceneObject = engine::SceneObject;
  using Vector3 = engine::Vector3;
  using Target = CollectMotionController::Target;
  using LandingCallback = Hux::Action<CollectMotionController*>;

  enum class PrefabType { Standard, Texture, Sprite };  // a card with an amount, or only a picture, which is cheaper
  enum class DooberMotionFlavor { Default, Region };
  enum class DooberTrail { None, Trail };

  static constexpr const char* LAYER = "DooberCostButton";
  static constexpr float kRandomDelay = -1;  // a random delay of 0.75 to 0.95 seconds

  struct Appearance {
    std::string itemId;
    std::int32_t count = 1;  // amount shown on a card
    bool hideBackground = false;
    PrefabType prefab = PrefabType::Standard;
  };
  struct Flight {
    Target target;
    float angleRange = 0, angleOffset = 0;  // see CollectMotionController::Motion
    float delay = kRandomDelay;             // seconds until it leaves for its target
    DooberMotionFlavor motion = DooberMotionFlavor::Default;
    DooberTrail trail = DooberTrail::None;
  };

  // Where the player last tapped the scene, in world space of the UI. Rewards start there.
  static inline Vector3 LastTappedWorldUiPos{0};
  static inline DooberAnchorsContainer DooberAnchors;

  static void Initialize();          // opens the window if it is not open yet
  static DooberManager* Instance();  // null while the window is not open

  // Creates one flying reward. `position`: in local space of the container, or in world space with `useWorldPos`. The
  // reward is removed when it lands, unless `autoDestruct` is false.
  SceneObject* SpawnDoober(const Vector3& position, SceneObject& uiContainer, const Appearance& appearance,
                           const Flight& flight, bool autoDestruct = true, bool useWorldPos = false);
  SceneObject* SpawnDoober(const Vector3& position, SceneObject& uiContainer, const Target& target,
                           const std::string& iconPath, const std::string& message, float angleRange = 0,
                           float angleOffset = 0, bool useWorldPos = false);
  // Makes all rewards that can be displayed fly to the HUD. `start`: in local space of this window, relative to the
  // center of the screen.
  static void SpawnDoobersUI(const Vector3& start, const std::vector<RedeemerObject>& rewards);
  static void SpawnDoobersUI(const Vector3& start, const std::vector<Hux::Zentro::RedeemerItem>& rewards);

  // Makes any object fly like a reward.
  CollectMotionController& AddMotionControllerForUI(SceneObject& object, const Flight& flight,
                                                    const LandingCallback& onLanded);
  // Makes an object that was harvested fly to `target`.
  CollectMotionController& AddMotionControllerForBackyardHarvest(SceneObject& object, SceneObject& target,
                                                                 const LandingCallback& onLanded);
  // Returns the position of the counter for "xp", to which goods without a counter of their own fly, too. Sets
  // `container` to the object in whose local space the position is.
  static Vector3 GetTarget(SceneObject*& container);

  // ---- Icon pool
  SceneObject* GetChipInstance(const std::string& id, SceneObject& uiContainer);
  bool ReturnChipToPool(const std::string& id, SceneObject* chip);
  static void DestroyChipPool();
  static bool HasSprite(std::string_view id);  // whether the atlas shared by all screens has that sprite
  const std::vector<std::string>& SharedSprites() const { return SharedUiAtlasSpriteIds; }
  static std::string GetCollectionSpriteName(std::string_view itemId);

  struct Amounts {
    int dc = 0, ds = 0, dg = 0;  // number of small, medium and large rewards
    bool operator==(const Amounts&) const = default;
  };
  static Amounts GetDooberAmounts(std::int32_t amount);  // how many rewards represent an amount

  // ---- Debugging
  void ActivateDebugLabelForTouchInput();  // shows which widgets are under a finger
  void DeactivateDebugLabelForTouchInput();
  static void TestGetDooberAmounts();  // logs the numbers for several amounts

  void SetupWindow() override;

  static void describe(auto& type) {
    Fields<&DooberManager::DooberLitePrefab, &DooberManager::DooberTexturePrefab, &DooberManager::DoobeSpritePrefab,
           &DooberManager::DooberTarget, &DooberManager::SharedUiAtlasSpriteIds, &DooberManager::DebugLabel>(type);
  }

 private:
  static void ShowItem(SceneObject& card, const Appearance& appearance);
  SceneObject* AddCard(SceneObject& container, const Vector3& position, bool useWorldPos);
  SceneObject* CreateChip(const std::string& id, SceneObject& container) const;
  void BeginFlight(CollectMotionController& controller, const Target& target,
                   const CollectMotionController::Motion& motion, const LandingCallback& onLanded);
  void Mc_OnDestinationReached(CollectMotionController* controller);
  bool ReturnedToPool(const CollectMotionController& controller);
  void AddFlyingDooberNum();
  void ReduceFlyingDooberNum(CollectMotionController*);
  void FinishPause();
  engine::Routine ReleaseQueueSoon();
  static engine::Routine PlayCreationSounds(float delay);
  void ShowTouchedWidgets(engine::Vector2 point);

  engine::Held<SceneObject> DooberLitePrefab, DooberTexturePrefab, DoobeSpritePrefab;
  engine::Ref<SceneObject> DooberTarget;
  engine::Ref<toolkit::Label> DebugLabel;
  std::vector<std::string> SharedUiAtlasSpriteIds;
  int m_flyingDooberNum = 0;
  int m_animationId = 0;  // pause of the window queue during flights; 0: none
  std::map<std::string, std::vector<engine::Ref<SceneObject>>, std::less<>> m_chipPool;
  engine::Ref<SceneObject> m_chipPoolContainer;
};
