/*
 * Hides the bundle of sticks on a gatherer's model when its clip throws it, then tells the
 * listeners which gatherer threw. OnCreate looks the bundle up once by its exact name; if that
 * fails, throws are still announced and just the hiding is skipped.
 */
#include "client/region/harvest/TehlaniGathererAnimationEventHandler.h"

#include "client/core/runtime/Util.h"
#include "client/region/harvest/BaseGatherer.h"
#include "engine/core/TellAll.h"

REGISTER_CLASS(TehlaniGathererAnimationEventHandler, engine::Component);

void TehlaniGathererAnimationEventHandler::OnCreate() {
  m_stickBundle = Hux::Util::GetObjectBreadthFirstExactMatch(&Owner(), "model:joint_bundleA");
  if (m_stickBundle) return;
  engine::log::Warning(
      "m_stickBundle is null in TehlaniGathererAnimationEventHandler. Could not find 'model:joint_bundleA' which is "
      "required for the animation to work.");
}

void TehlaniGathererAnimationEventHandler::AnimationEventThrowObject() {
  HideSticks();
  // Without a Gatherer the sticks still vanish, but nobody is told.
  if (Gatherer) engine::TellAll("a listener to gatherers", EventThrowObject, *Gatherer);
}

void TehlaniGathererAnimationEventHandler::HideSticks() {
  if (m_stickBundle) m_stickBundle->SetActive(false);
}
