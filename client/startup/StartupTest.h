#pragma once

#include "client/kernel/WylApparatus.h"
#include "client/startup/StartupMetrics.h"
#include "client/startup/StartupSequencer.h"
#include "client/ui/text/TextSetup.h"
#include "client/ui/view/Dispatcher.h"
#include "client/ui/window/WindowTest.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"

namespace WylApp {

// For tests of single steps of the start: a running client whose start has no steps but those that a test names.
struct StartupTest : Hux::WindowTest {
  StartupTest() {
    engine::log::ToConsole(false);           // steps tell which others they miss
    engine::time::SetFixedStep(0.05f);       // so that what comes after seconds comes soon
    Hux::SetUpTexts(Hux::Language::English);
    engine::SceneObject::Create("WylAppCogs");
    engine::SceneObject::Create("Root")->Add<WylApparatus>();
    Begin<>();
    Settle();
  }
  ~StartupTest() override {
    engine::time::SetFixedStep(0);
    engine::log::ToConsole(true);
  }

  template <class... Fragments>
  void Begin() {
    WylCommon::CogManager& cogs = WylApparatus::Apparatus()->GetCogManager();
    StartupMetrics& metrics = *StartupMetrics::GetInstance();
    metrics.Cog_Finish(cogs);  // it listens to the start that there was
    cogs.CogMgr_UnregisterCog(*StartupSequencer::GetInstance());
    const auto addFragments = []([[maybe_unused]] StartupSequencer& start) {
      (start.RegisterFragment(std::make_unique<Fragments>()), ...);
    };
    cogs.CogMgr_RegisterCog(std::make_shared<StartupSequencer>(addFragments), WylCommon::WANT_MainUpdates);
    metrics.Cog_Prepare(cogs);
    game.Frames(1);
  }
  bool HasCompleted() {
    return Until([] { return !StartupSequencer::GetInstance()->IsSequenceRunning(); });
  }

  template <class T>
  static void Tell(T action) {
    ReactiveViewLayer::Dispatcher::Dispatch(std::move(action));
  }
  void Seconds(float seconds) {
    for (const float end = engine::time::Game() + seconds; engine::time::Game() < end;) game.Frames(1);
  }
  // A screen that needs no window manager; null when it does not show.
  static engine::SceneObject* Shown(const std::string& name) {
    return engine::World::Instance().Find(name + "(Clone)");
  }
};

}  // namespace WylApp
