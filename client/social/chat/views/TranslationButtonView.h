#pragma once

#include <string>

#include "client/ui/view/ViewComponent.h"

// The icon that asks for a translation, or switches between one and the text itself.
struct TranslationIconView {
  static ReactiveViewLayer::ElementPtr Element(std::string id, bool isRequestTranslation, Hux::Action<> onClicked,
                                               float alpha = 1);
};

struct TranslationButtonProperties : ReactiveViewLayer::GameObjectProperties {
  std::string originalText, preferredLang;
  Hux::Action<const std::string&> updateText;  // hears the translation, once there is one; may be empty
  Hux::Action<> translationRequested;          // after each click
  bool animate = false;                        // the translation takes the place of the text letter by letter
};

// Has a text translated.
class TranslationButtonView : public ReactiveViewLayer::View<TranslationButtonProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;

 private:
  void OnClick();
  void OnTranslations();
  void OnUpdate();

  bool isTranslating_ = false, hasAsked_ = false;  // the latter: the player has, and was not answered yet
  std::string translatedText;  // that was told, or is being written
  int animationIndex = -1;     // so many letters are; -1: none is to be
};
