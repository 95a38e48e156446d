/*
 * Shows a button that fetches a translation of a chat text and passes the text to display to its
 * owner through updateText. A click while translatedText is empty asks TranslationStore for the
 * translation, and the store's onChanged signal then leads to OnTranslations, which keeps the
 * result. From there the text goes out at once or, with animate, OnUpdate blends it in frame by
 * frame, using animationIndex as its progress.
 */
#include "client/social/chat/views/TranslationButtonView.h"

#include <algorithm>
#include <utility>

#include "client/fx/AudioClick.h"
#include "client/session/NoxTimeManager.h"
#include "client/social/chat/TranslationStore.h"
#include "engine/input/TextEdit.h"

using ReactiveViewLayer::ElementPtr;
using ReactiveViewLayer::ViewContext;

ElementPtr TranslationIconView::Element(std::string id, bool isRequestTranslation, Hux::Action<> onClicked) {
  const auto click = [onClicked = std::move(onClicked)] {
    AudioClick::Play();
    onClicked();
  };
  auto icon = ViewContext::Prefab(std::move(id), "UI/SharedComponents/TranslateButton",
                                  ViewContext::GOP().SetOnClick(click), ViewContext::Flags::PooledUI);
  icon->Add(ViewContext::Bind("RequestTranslate", ViewContext::GOP().SetActive(isRequestTranslation)));
  icon->Add(ViewContext::Bind("SwitchTranslation", ViewContext::GOP().SetActive(!isRequestTranslation)));
  return icon;
}

ElementPtr TranslationButtonView::Render() {
  auto root = GetComponentRoot();
  root->Add(TranslationIconView::Element("TranslationIconView", /*isRequestTranslation=*/true,
                                         {this, &TranslationButtonView::OnClick}));
  return root;
}

void TranslationButtonView::ComponentDidMount() {
  Listen(TranslationStore::Instance().onChanged, &TranslationButtonView::OnTranslations);
  if (props->animate) Listen(NoxTimeManager::Instance().OnUpdate, &TranslationButtonView::OnUpdate);
  // The translation may already be in the store, so look once without waiting for a signal. If
  // there is none, both strings are empty and OnTranslations returns early.
  OnTranslations();
}

void TranslationButtonView::OnClick() {
  if (translatedText.empty()) {
    TranslationStore::Instance().RequestTranslation(props->originalText, props->preferredLang);
  } else if (props->updateText) {
    props->updateText(translatedText);
  }
  if (props->translationRequested) props->translationRequested();
}

void TranslationButtonView::OnTranslations() {
  std::string translation = TranslationStore::Instance().GetTranslation(props->originalText, props->preferredLang);
  // The signal doesn't say which text has changed. Without this comparison, a change to another
  // text would restart the animation.
  if (translation == translatedText) return;
  translatedText = std::move(translation);
  if (props->animate) {
    animationIndex = 0;
  } else if (props->updateText) {
    props->updateText(translatedText);
  }
}

// Replaces one more character in each frame. If the translation is shorter, spaces replace the rest of the text.
void TranslationButtonView::OnUpdate() {
  if (animationIndex == -1) return;
  const std::vector<std::size_t> originalOffsets = engine::GraphemeOffsets(props->originalText);
  const std::vector<std::size_t> translatedOffsets = engine::GraphemeOffsets(translatedText);
  // The offsets include the end of the text, hence the - 1. Cutting at them keeps multi-byte
  // characters whole.
  const std::size_t originalLength = originalOffsets.size() - 1;
  const std::size_t translatedLength = translatedOffsets.size() - 1;
  if (static_cast<std::size_t>(animationIndex) == std::max(originalLength, translatedLength)) {
    animationIndex = -1;
    return props->updateText(translatedText);
  }
  const auto shownLength = static_cast<std::size_t>(++animationIndex);
  // From "Hello" to "Hi", the frames show "Hello", "Hillo", "Hi lo", "Hi  o" and "Hi   "; the
  // sixth ends the animation with plain "Hi".
  std::string text = translatedText.substr(0, translatedOffsets[std::min(shownLength, translatedLength)]);
  if (shownLength > translatedLength) text.append(shownLength - translatedLength, ' ');
  if (shownLength < originalLength) text += props->originalText.substr(originalOffsets[shownLength]);
  props->updateText(text);
}
