#include "client/progression/campaign/CharacterBox.h"

#include "client/assets/Assets.h"
#include "client/core/runtime/Util.h"
#include "client/core/text/Localizer.h"
#include "client/fx/AudioClick.h"
#include "client/progression/campaign/CampaignUtils.h"
#include "client/ui/kit/UIModels.h"
#include "client/ui/widgets/UIUtils.h"
#include "client/world/render/PerformanceManager.h"
#include "toolkit/text/TypewriterEffect.h"

REGISTER_CLASS(CharacterBox, engine::Component);

using engine::SceneObject;

CharacterBox* CharacterBox::Open(SceneObject& parent, const std::string& title, const std::string& text,
                                 const Hux::Action<>& closed) {
  SceneObject* object =
      Hux::Util::AddChild(&parent, Hux::Assets::Load<SceneObject>("UI/SharedComponents/nue_charDialogLeft_01_pre"));
  auto* box = object->Get<CharacterBox>();
  box->closed_ = closed;
  box->LabelSubhead->SetText(title);
  box->LabelBody->SetText(Hux::Localizer::GetString(text));
  box->LabelBody->Owner().GetOrAdd<toolkit::TypewriterEffect>().ResetToBeginning();
  box->ShowCharacter();
  return box;
}

void CharacterBox::ShowCharacter() {
  const bool isFlat = PerformanceManager::Instance().EnvironmentInfo().campaignQuestGiver == eCAMPAIGN_QUEST_GIVER::Low;
  if (isFlat) return ShowPicture();
  CampaignUtils::Add3DCharacter(Character, engine::Vector3(0), engine::Quaternion(1, 0, 0, 0), 1,
                                [box = engine::Ref<CharacterBox>(this)](const engine::Ref<SceneObject>& character) {
                                  if (!box) return;
                                  if (!character) return box->ShowPicture();
                                  Hux::UIUtils::SetChildrenShadersToUIMode(*character, true);
                                  box->queue_ = -1;
                                });
}

void CharacterBox::OnUpdate() { Hux::UIUtils::DrawInFrontOf(*Character, *Background, queue_); }

void CharacterBox::ShowPicture() {
  TextureCharacter->SetBaseTexturePath(std::string(CampaignUtils::CharacterURL()));
  TextureCharacter->SetRendering(true);
}

void CharacterBox::HandleClick() {
  auto& typing = *LabelBody->Owner().Get<toolkit::TypewriterEffect>();
  if (typing.IsTyping()) return typing.Finish();
  AudioClick::Play();
  engine::DestroyNow(&Owner());
  closed_();
}
