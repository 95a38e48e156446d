#pragma once

#include "client/startup/cinematics/CinematicStore.h"
#include "client/startup/cinematics/SkipOverlay.h"

// What the tutorial shows above all modes.
struct NUEHUD : ReactiveViewLayer::View<> {
  ReactiveViewLayer::ElementPtr Render() override {
    auto root = GetComponentRoot();
    if (cinematics_->isPlaying) root->Add(Element<WylApp::SkipOverlay>("SkipButton"));
    return root;
  }

 private:
  ReactiveViewLayer::FromStore<WylApp::CinematicStore> cinematics_{this};
};
