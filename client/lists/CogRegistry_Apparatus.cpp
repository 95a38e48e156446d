/*
 * Lists the cogs that make up a running client and registers them with the manager it is given.
 * Each call names a type and the updates it asks for: none, ticks on the main thread, or
 * background ticks as well. Of the 45 cogs, 27 ask for main ticks and 18 for none. The
 * registrations run in the order written, and nothing here is conditional, so each client gets the
 * same set.
 */
#include "client/kernel/CogRegistry_Apparatus.h"

#include "client/combat/channel/PortalCombat.h"
#include "client/combat/scene/entity/SimEntityManager.h"
#include "client/combat/scene/EventManager.h"
#include "client/combat/scene/field/BattleLineManager.h"
#include "client/combat/session/CombatDesyncDetection.h"
#include "client/combat/session/CombatLordCog.h"
#include "client/combat/session/CombatStateManager.h"
#include "client/combat/session/DeployBarManager.h"
#include "client/combat/session/EntityDeployManager.h"
#include "client/combat/session/PlayerManager.h"
#include "client/combat/session/SimEventDispatcher.h"
#include "client/combat/session/SimulacrumAdmin.h"
#include "client/combat/session/TemplatePreloaderCog.h"
#include "client/combat/sim/FrameFables.h"
#include "client/combat/sim/PlayerManagerRelay.h"
#include "client/combat/sim/SimulacrumDepot.h"
#include "client/combat/sim/SimulacrumLogic.h"
#include "client/fx/AudioManager.h"
#include "client/kernel/AppFlowEvents.h"
#include "client/kernel/DrudgeManager.h"
#include "client/kernel/GameFlowEvents.h"
#include "client/kernel/LaborPoolCog.h"
#include "client/kernel/SceneFlowEvents.h"
#include "client/kernel/SceneStacker.h"
#include "client/modes-extra/vivu/FrayManager.h"
#include "client/modes/GameModeCog.h"
#include "client/modes/VisualTransitionCog.h"
#include "client/progression/events/AchievementManager.h"
#include "client/progression/quests/model/QuestManager.h"
#include "client/rules/RubricInfoTracker.h"
#include "client/session/AssetClientCog.h"
#include "client/session/ErrorReporterCog.h"
#include "client/session/MetricalsCog.h"
#include "client/session/NetZentroFusionCog.h"
#include "client/session/RemoteLogger.h"
#include "client/startup/DeviceNotifCog.h"
#include "client/startup/MovieCog.h"
#include "client/startup/ProgressCog.h"
#include "client/startup/ShaderVariantHelper.h"
#include "client/startup/StartupMetrics.h"
#include "client/startup/StartupSequencer.h"
#include "client/ui/UISurfaceQueueManager.h"
#include "client/world/data/SectorDataRequester.h"
#include "client/world/render/TerrainChunkManager.h"

namespace WylApp {

using namespace WylCommon;

// The client test expects exactly 45 cogs after start, so adding or removing a line here means
// changing that number too. The type is a template argument, which is why the header of each cog
// is included above.
void CogRegistry_Apparatus::Registry_RegisterCogs(CogManager& mgrCogs) {
  mgrCogs.CogMgr_RegisterCog<WylLoggerGooeyFront>(WANT_None);
  // WANT_None turns off ticks, not access: listeners still get this cog through GetCog or
  // GetInstance and attach themselves to it.
  mgrCogs.CogMgr_RegisterCog<AppFlowEvents>(WANT_None);
  mgrCogs.CogMgr_RegisterCog<GameFlowEvents>(WANT_None);
  mgrCogs.CogMgr_RegisterCog<SceneFlowEvents>(WANT_None);
  mgrCogs.CogMgr_RegisterCog<RemoteLogger>(WANT_MainUpdates);
  // Listeners attached here are told when threading starts and ends, which happens at each resume
  // and pause and not by ticks.
  mgrCogs.CogMgr_RegisterCog<DrudgeManager>(WANT_None);
  mgrCogs.CogMgr_RegisterCog<LaborPoolCog>(WANT_MainUpdates);
  mgrCogs.CogMgr_RegisterCog<ErrorReporterCog>(WANT_MainUpdates);
  mgrCogs.CogMgr_RegisterCog<MovieCog>(WANT_MainUpdates);
  mgrCogs.CogMgr_RegisterCog<ProgressCog>(WANT_MainUpdates);
  mgrCogs.CogMgr_RegisterCog<MetricalsCog>(WANT_MainUpdates);
  mgrCogs.CogMgr_RegisterCog<StartupMetrics>(WANT_MainUpdates);
  // The only cog here that asks for both kinds of updates. The flags are bits joined with |, and
  // its two update methods may run on different threads, so state they share needs protection.
  mgrCogs.CogMgr_RegisterCog<StartupSequencer>(WANT_MainUpdates | WANT_BackmanUpdates);
  // Asks for no ticks although it loads queued scenes; callers reach it through GetInstance to
  // queue a scene or to attach a listener.
  mgrCogs.CogMgr_RegisterCog<SceneStacker>(WANT_None);
  mgrCogs.CogMgr_RegisterCog<FrameFables>(WANT_MainUpdates);
  mgrCogs.CogMgr_RegisterCog<AssetClientCog>(WANT_None);
  mgrCogs.CogMgr_RegisterCog<NetZentroFusionCog>(WANT_MainUpdates);
  mgrCogs.CogMgr_RegisterCog<DeviceNotifCog>(WANT_MainUpdates);
  mgrCogs.CogMgr_RegisterCog<CombatDesyncDetection>(WANT_MainUpdates);
  // Names from WylCommon and WylApp can stand alone; cogs from other namespaces, like this one,
  // are written with theirs.
  mgrCogs.CogMgr_RegisterCog<Wyl::RubricInfoTracker>(WANT_None);
  mgrCogs.CogMgr_RegisterCog<SimulacrumAdmin>(WANT_MainUpdates);
  // Arguments after the flags are extra ones for this cog. It receives the hooks of the apparatus
  // from the manager, so it need not look up the root object itself.
  mgrCogs.CogMgr_RegisterCog<WylCombatSim::SimulacrumLogic>(WANT_MainUpdates, mgrCogs.GetApparatusHooks());
  mgrCogs.CogMgr_RegisterCog<WylCombatSim::SimulacrumDepot>(WANT_None);
  mgrCogs.CogMgr_RegisterCog<WylGameplay::VisualTransitionCog>(WANT_MainUpdates);
  mgrCogs.CogMgr_RegisterCog<WylGameplay::CombatStateManager>(WANT_None);
  mgrCogs.CogMgr_RegisterCog<WylGameplay::DeployBarManager>(WANT_MainUpdates);
  mgrCogs.CogMgr_RegisterCog<WylGameplay::SimEntityManager>(WANT_None);
  mgrCogs.CogMgr_RegisterCog<WylGameplay::EntityDeployManager>(WANT_None);
  mgrCogs.CogMgr_RegisterCog<WylGameplay::SimEventDispatcher>(WANT_MainUpdates);
  // The second and last cog to be given the apparatus hooks; the others are registered with flags
  // alone.
  mgrCogs.CogMgr_RegisterCog<WylGameplay::GameModeCog>(WANT_MainUpdates, mgrCogs.GetApparatusHooks());
  mgrCogs.CogMgr_RegisterCog<WylGameplay::CombatLordCog>(WANT_MainUpdates);
  mgrCogs.CogMgr_RegisterCog<WylGameplay::AudioManager>(WANT_MainUpdates);
  mgrCogs.CogMgr_RegisterCog<WylGameplay::PlayerManager>(WANT_None);
  mgrCogs.CogMgr_RegisterCog<WylGameplay::EventManager>(WANT_None);
  mgrCogs.CogMgr_RegisterCog<QuestManager>(WANT_MainUpdates);
  mgrCogs.CogMgr_RegisterCog<Wyl::Shared::Managers::AchievementManager>(WANT_None);
  mgrCogs.CogMgr_RegisterCog<UISurfaceQueueManager>(WANT_MainUpdates);
  mgrCogs.CogMgr_RegisterCog<SectorDataRequester>(WANT_MainUpdates);
  mgrCogs.CogMgr_RegisterCog<TerrainChunkManager>(WANT_MainUpdates);
  mgrCogs.CogMgr_RegisterCog<BattleLineManager>(WANT_MainUpdates);
  mgrCogs.CogMgr_RegisterCog<WylGameplay::TemplatePreloaderCog>(WANT_None);
  mgrCogs.CogMgr_RegisterCog<WylCombatSim::PlayerManagerRelay>(WANT_None);
  mgrCogs.CogMgr_RegisterCog<ShaderVariantHelper>(WANT_None);
  mgrCogs.CogMgr_RegisterCog<WylGameplay::PortalCombat>(WANT_MainUpdates);
  // The end of the common set, not a limit: a class derived from the root can register more cogs
  // once the base OnCreate has run, as the test's WitnessedRoot does with its Witness.
  mgrCogs.CogMgr_RegisterCog<Vivu::FrayManager>(WANT_MainUpdates);
}

}  // namespace WylApp
