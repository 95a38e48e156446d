/*
 * Moves a texture by a fixed step per frame with a three-state machine that starts over whenever
 * the component is enabled.
 */
#include "client/economy/techtree/TextureTwirl.h"

#include "engine/scene/SceneObject.h"

REGISTER_CLASS(TextureTwirl, engine::Component);
REGISTER_CLASS(CS_TechTreePulse, TextureTwirl);

static engine::Material* ScrolledMaterial(const engine::Component& component) {
  auto* renderer = component.Owner().Get<engine::Renderer>();
  return renderer ? renderer->OwnMaterial() : nullptr;
}

void TextureTwirl::OnEnable() {
  // Keeps the material's horizontal offset; the first update sets the vertical one to 0.
  if (const engine::Material* material = ScrolledMaterial(*this)) ScrollOffset = material->GetTextureOffset("_MainTex");
  currentstate = State::twirlStart;
}

void TextureTwirl::OnUpdate() {
  constexpr float kStep = 0.02f, kEnd = 2;
  switch (currentstate) {
    case State::twirlStart:
      ScrollOffset.y = 0;
      currentstate = State::TwirlContinue;
      break;
    case State::TwirlContinue:
      // The step is per frame, not per second. Going from 0 past 2 takes about a hundred updates,
      // or some 1.7 seconds at 60 frames per second.
      ScrollOffset.y += kStep;
      if (ScrollOffset.y > kEnd) currentstate = State::Finish;
      if (engine::Material* material = ScrolledMaterial(*this)) material->SetTextureOffset("_MainTex", ScrollOffset);
      break;
    case State::Finish: Owner().SetActive(false); break;
  }
}
