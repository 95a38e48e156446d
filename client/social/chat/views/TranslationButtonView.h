#pragma once

#include <string>

#include "client/ui/view/ViewComponent.h"

// The icon that requests a translation, or switches between a translation and the original.
struct TranslationIconView {
  static ReactiveViewLayer::ElementPtr Element(std::string id, bool isRequestTranslation, Hux::Action<> onClicked);
};

struct TranslationButtonProperties : ReactiveViewLayer::GameObjectProperties {
  std::string originalText, preferredLang;
  Hux::Action<const std::string&> updateText;  // receives the text to show; optional unless `animate` is true
  Hux::Action<> translationRequested;          // called after each click
  bool animate = false;                        // the translation replaces the text character by character
};

class TranslationButtonView : public ReactiveViewLayer::View<TranslationButtonProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;

 private:
  void OnClick();
  void OnTranslations();
  void OnUpdate();

  std::string translatedText;  // "" until it has arrived
  int animationIndex = -1;     // number of characters replaced so far; -1: not animating
};
