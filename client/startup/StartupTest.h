#pragma once

#include <memory>
#include <string>
#include <utility>

#include "client/kernel/WylApparatus.h"
#include "client/startup/StartupMetrics.h"
#include "client/startup/StartupSequencer.h"
#include "client/ui/text/TextSetup.h"
#include "client/ui/view/Dispatcher.h"
#include "client/ui/window/WindowTest.h"
#include "engine/core/LogForTest.h"
#include "engine/core/Time.h"

namespace WylApp {

// For tests of single steps of the startup: a running client whose startup has only the steps that a test names.
struct StartupTest : Hux::WindowTest {
  StartupTest() {
    Hux::SetUpTexts(Hux::Language::English);
    engine::SceneObject::Create("WylAppCogs");
    engine::SceneObject::Create("Root")->Add<WylApparatus>();
    Begin<>();
    Settle();
  }

  template <class... Fragments>
  void Begin() {
    WylCommon::CogManager& cogs = WylApparatus::Apparatus()->GetCogManager();
    StartupMetrics& metrics = *StartupMetrics::GetInstance();
    metrics.Cog_Finish(cogs);  // it still listens to the previous sequencer
    cogs.CogMgr_UnregisterCog(*StartupSequencer::GetInstance());
    const auto addFragments = []([[maybe_unused]] StartupSequencer& start) {
      (start.RegisterFragment(std::make_unique<Fragments>()), ...);
    };
    cogs.CogMgr_RegisterCog(std::make_shared<StartupSequencer>(addFragments), WylCommon::WANT_MainUpdates);
    metrics.Cog_Prepare(cogs);
    game.RunFrames(1);
  }
  bool HasCompleted() {
    return Until([] { return !StartupSequencer::GetInstance()->IsSequenceRunning(); });
  }

  template <class T>
  static void Dispatch(T action) {
    ReactiveViewLayer::Dispatcher::Dispatch(std::move(action));
  }
  // Returns a screen that is shown without the window manager, or null.
  static engine::SceneObject* Shown(const std::string& name) {
    return engine::World::Instance().Find(name + "(Clone)");
  }

  const engine::LogForTest log;
  const engine::time::FixedStep step{0.05f};  // so that seconds pass quickly
};

}  // namespace WylApp
