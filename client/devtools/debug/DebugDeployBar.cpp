/*
 * Gives developers a bar of units beside the local player's cards, from which a unit is dragged
 * onto the battlefield. A hook on the set-up of the cards adds the bar, lets DebugDeployDecks fill
 * it with buttons and then hides it until DebugDeployToggle shows it. On a button, OnPress stores
 * the resting position and scale, OnDrag records the touch, and OnDragEnd turns the last touch
 * into a point on the ground for SimEntityManager. Menu entries for battle and tutorial are also
 * set up here.
 */
#include "client/devtools/debug/DebugDeployBar.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "client/assets/Assets.h"
#include "client/combat/hud/deploy/CombatDeployBar.h"
#include "client/combat/scene/CombatUIManager.h"
#include "client/combat/scene/entity/SimEntityManager.h"
#include "client/combat/scene/EntityConfigManager.h"
#include "client/combat/session/CombatLordContext.h"
#include "client/combat/session/PlayerManager.h"
#include "client/combat/sim/SimContextKnob.h"
#include "client/core/runtime/Util.h"
#include "client/devtools/combat-loader/CombatLoaderUtils.h"
#include "client/progression/tutorial/reactions/NUEActions.h"
#include "client/rules/CombatConfigManager.h"
#include "client/rules/data/EntityRows.h"
#include "client/rules/data/Rules.h"
#include "client/rules/data/RulesFacade.h"
#include "client/rules/Factions.h"
#include "client/ui/view/Dispatcher.h"
#include "client/world/render/DeveloperSettings.h"
#include "engine/core/Class.h"
#include "engine/core/Entry.h"
#include "engine/gui/DevMenu.h"
#include "engine/input/Input.h"
#include "engine/scene/Layers.h"
#include "engine/scene/World.h"
#include "toolkit/input/Touch.h"

REGISTER_CLASS(DebugDeployBar, Hux::Window);
REGISTER_CLASS(DebugDeployButton, engine::Component);
REGISTER_CLASS(DebugDeployDecks, engine::Component);
REGISTER_CLASS(DebugDeployToggle, engine::Component);

using engine::SceneObject;
using engine::Vector2;
using engine::Vector3;
using WylCombatSim::SimContextKnob;
using WylGameplay::SimEntityManager;

static const engine::DevMenu deployAnything("Battle/Deploy anything", &DebugDeployToggle::Toggle);
// Outside a battle there is no context, and the menu entry does nothing.
static void KillBuilding(bool isOwnSide) {
  if (const auto battle = WylGameplay::CombatLordContext::CurrentCombatContext()) battle->KillBuilding(isOwnSide);
}
static const engine::DevMenu killTheirs("Battle/Fell a building of theirs", [] { KillBuilding(false); });
static const engine::DevMenu killOwn("Battle/Fell a building of ours", [] { KillBuilding(true); });
static const engine::DevMenu forceContinue("Tutorial/Go on",
                                           [] { ReactiveViewLayer::Dispatcher::Dispatch(DebugForceContinueAction()); });

// ---- One unit

void DebugDeployButton::Init(SimContextKnob&, SimEntityManager& entityMgr, engine::Ref<engine::Camera> gameCamera,
                             std::int32_t playerIdx, const std::string& entityName) {
  // ShowDeck calls this again on the same button when the deck changes. The current position and
  // scale are taken as those at rest, so it must not run while the button is enlarged by a press.
  m_entityMgr = &entityMgr;
  m_gameCamera = gameCamera;
  m_playerIdx = playerIdx;
  m_entityName = entityName;
  m_originalPos = Owner().Position();
  m_scaleX = Owner().LocalScale().x;
  m_scaleY = Owner().LocalScale().y;
  m_maxScale = 5;
  SetIcon();
  Owner().SetActive(true);
}

void DebugDeployButton::SetIcon() {
  const EntityConfig& entity = EntityConfigManager::Instance().GetEntityConfigByName(m_entityName);
  const auto* setup = RulesFacade::Instance().rules->EntitySetupConfigs.Find(entity.id);
  m_unitIcon->SetEnabled(true);
  m_unitIcon->SetBaseTexturePath(setup ? "Bundles/UITextures/" + setup->PortraitUrl : "");
}

void DebugDeployButton::OnPress(bool isDown) {
  const Vector3 scale = Owner().LocalScale();
  if (isDown) {
    m_originalPos = Owner().Position();  // the layout may have moved the button since the last press
    m_scaleX = scale.x;
    m_scaleY = scale.y;
  }
  // A resting scale of 0.8 becomes 4 on the press. The release goes back to the stored scale,
  // because the current one is still enlarged.
  const float factor = isDown ? m_maxScale : 1;
  Owner().SetLocalScale({m_scaleX * factor, m_scaleY * factor, scale.z});
}

// The button follows the finger, and shrinks on its way to the battlefield.
void DebugDeployButton::OnDrag(Vector2) {
  constexpr float kMaxShrinking = 0.9f;
  // Stored before the camera check, because the deployment aims with this point and not with the
  // position of the button.
  m_touchPos = toolkit::CurrentTouch()->position;
  const engine::Camera* camera = toolkit::CurrentCamera();
  if (!camera) return;
  const Vector3 worldPosition = camera->ScreenToWorld({m_touchPos.x, m_touchPos.y, 0});
  Owner().SetPosition({worldPosition.x, worldPosition.y, m_originalPos.z});
  // The distance is in world units and capped at 0.9, so a tenth of the pressed scale remains.
  // With a resting scale of 1, the button has scale 2.5 at distance 0.5, and 0.5 from distance 0.9
  // onwards.
  const float shrinkage = std::clamp(glm::distance(Owner().Position(), m_originalPos), 0.0f, kMaxShrinking);
  const float scale = (1 - shrinkage) * m_scaleY * m_maxScale;
  Owner().SetLocalScale({scale, scale, Owner().LocalScale().z});
}

void DebugDeployButton::OnDragEnd() {
  Owner().SetPosition(m_originalPos);
  DebugDeploy();
  Owner().SetLocalScale({m_scaleX, m_scaleY, Owner().LocalScale().z});
}

void DebugDeployButton::DebugDeploy() {
  Vector3 hitPos{0};
  CastRayFromUITouchToWorld(hitPos);
  m_entityMgr->DebugDeploy(hitPos, m_playerIdx, WylCommon::HashUtils::sGenHash(m_entityName));
}

// Follows a ray from the last touch through the battle camera to UpPlane. hitPos is written in any
// case and is zero when the result is false.
bool DebugDeployButton::CastRayFromUITouchToWorld(Vector3& hitPos) const {
  hitPos = Vector3(0);
  if (!m_gameCamera) return false;
  const engine::Ray ray = m_gameCamera->ScreenToRay(m_touchPos);
  const auto intersection = CombatUIManager::UpPlane.Intersect(ray);
  if (!intersection.hit) return false;
  hitPos = ray.At(intersection.distance);
  const auto& settings = config::CombatConfigManager::Instance()->Data;
  const float snap = settings ? settings->DeploySnapSize : 0;
  // A snap of 0, also used when there are no settings, keeps the exact point; the division below
  // needs another value.
  if (snap == 0) return true;
  // Rounds to the nearest multiple of snap: with 0.5, x = 3.3 gives 6.6, rounded to 7, hence 3.5.
  // The height y stays as it is.
  hitPos.x = snap * std::nearbyint(hitPos.x / snap);
  hitPos.z = snap * std::nearbyint(hitPos.z / snap);
  return true;
}

// ---- The bar

void DebugDeployBar::Init(SimContextKnob&, SimEntityManager&, engine::Ref<engine::Camera>, std::int32_t) {
  Owner().SetActive(false);
}

static constexpr std::array kDecks{Factions::Tehlani, Factions::Kovant, "Deck1", "Deck2", "Deck3", "Deck4", "Deck5"};

void DebugDeployDecks::Init(SimContextKnob& simKnob, SimEntityManager& entityMgr,
                            engine::Ref<engine::Camera> gameCamera, std::int32_t playerIdx) {
  // Held weakly, so the bar doesn't prolong the life of the knob; once that is gone, ShowDeck
  // changes nothing. The knob has to be owned by a shared_ptr, or this pointer is empty from the
  // start.
  m_simKnob = simKnob.weak_from_this();
  m_entityMgr = &entityMgr;
  m_gameCamera = gameCamera;
  m_playerIdx = playerIdx;
  ShowDeck();
}

void DebugDeployDecks::ShowDeck() {
  const auto simKnob = m_simKnob.lock();
  if (!simKnob) return;
  DeckName->SetText(kDecks[m_deck]);
  const auto units = CombatLoaderUtils::GetEntities(kDecks[m_deck]);
  // Reuses buttons before adding new ones. If a deck of 8 units follows one of 5, three buttons
  // are added; back at 5, the last three are hidden and kept for later.
  for (std::size_t i = 0; i < std::max(units.size(), Units->ChildCount()); ++i) {
    SceneObject* button = i < Units->ChildCount() ? Units->Child(i) : Hux::Util::AddChild(Units, UnitTemplate);
    if (i < units.size()) {
      button->SetName(units[i]);
      button->Get<DebugDeployButton>()->Init(*simKnob, *m_entityMgr, m_gameCamera, PlayerIdx(), units[i]);
    } else {
      button->SetActive(false);
    }
  }
}

void DebugDeployDecks::OnNextDeck() {
  m_deck = (m_deck + 1) % kDecks.size();
  ShowDeck();
}

void DebugDeployDecks::OnOtherSide() {
  m_isForOpponent = !m_isForOpponent;
  SideName->SetText(m_isForOpponent ? "For the opponent" : "For this side");
  // Each button holds its own player index, so the existing ones are updated here, hidden ones
  // included. Later calls of ShowDeck pass the chosen side through PlayerIdx().
  for (const auto& button : Units->Children()) button->Get<DebugDeployButton>()->SetPlayer(PlayerIdx());
}

// In developer mode, adds a debug bar to the local player's cards.
static const engine::AtStart addDebugBars([] {
  CombatDeployBar::OnSetUp += [](CombatDeployBar& cards, const CombatDeployBar::DeployInitInfo& info) {
    const auto* players = WylGameplay::PlayerManager::GetInstance();
    if (!DeveloperSettings::Instance().isOn || info.playerIdx != players->UnsafeLocalPlayerIndex()) return;
    const auto* source = Hux::Assets::Load<SceneObject>("UI/SharedComponents/DebugDeployBar");
    auto* entities = SimEntityManager::GetInstance();
    if (!source || !entities) return;
    SceneObject* bar = Hux::Util::AddChild(&cards.Owner(), const_cast<SceneObject*>(source));
    // Toggle finds the bar by this name.
    bar->SetName(DebugDeployBar::kName);
    bar->Get<DebugDeployDecks>()->Init(*info.simKnob, *entities, info.camera, info.playerIdx);
    bar->Get<DebugDeployBar>()->Init(*info.simKnob, *entities, info.camera, info.playerIdx);
  };
});

// ---- Toggle

void DebugDeployToggle::Toggle() {
  for (CombatDeployBar* cards : engine::World::Instance().FindComponents<CombatDeployBar>()) {
    SceneObject* bar = cards->Owner().Find(DebugDeployBar::kName);
    // Cards have no debug bar if they are the opponent's or were set up outside developer mode.
    if (!bar) continue;
    bar->SetActive(!bar->IsActive());
    Hux::Util::SetLayerRecursive(bar, engine::layers::Find("PropsPrimary"));
  }
}

void DebugDeployToggle::OnUpdate() {
  constexpr float kSpeed = 0.0025f, kFarthest = 6;
  const bool isPanning = engine::input::IsHeld(engine::Key::Mouse1) || engine::input::Touches().size() == 2;
  SceneObject* camera = isPanning ? engine::World::Instance().Find("DeployCamera") : nullptr;
  if (!isPanning) m_pan = false;
  if (!camera) return;
  const Vector2 pointer = engine::input::PointerPosition();
  // On the first frame of a drag the pointer itself becomes the reference, so the difference is 0
  // and the camera doesn't jump.
  if (!std::exchange(m_pan, true)) m_mousePos = Vector3(pointer, 0);
  // Previous minus current, so the camera moves against the pointer: 400 pixels to the left give
  // 400 * 0.0025 = 1 unit towards positive x, as far as the limit of 6 allows.
  const float delta = m_mousePos.x - pointer.x;
  m_mousePos = Vector3(pointer, 0);
  Vector3 cameraPosition = camera->Position();
  cameraPosition.x = std::clamp(cameraPosition.x + delta * kSpeed, -kFarthest, kFarthest);
  camera->SetPosition(cameraPosition);
}
