#pragma once

#include <functional>
#include <map>
#include <set>
#include <string>
#include <string_view>

#include "client/ui/view/Store.h"
#include "client/world/data/WorldActions.h"
#include "engine/core/Json.h"

struct TranslationState {
  static constexpr int kValidForSeconds = 604800;

  std::set<std::string, std::less<>> Translating;             // texts with a pending request
  std::set<std::string, std::less<>> Untranslated;            // texts for which the backend had no translation
  engine::Json Cache = engine::Json::Table();                 // by the text's key: {"ts": seconds, "de": "..."}
  std::map<std::string, std::string, std::less<>> HashCache;  // keys of the texts looked up so far
};

// Has texts translated by the backend, and caches the translations for a week:
//
//   TranslationStore::Instance().RequestTranslation(item.filtered, "de");
//
// The store changes once a translation has arrived. Translations from the chat server are in ChatItem instead.
class TranslationStore : public ReactiveViewLayer::Store<TranslationStore, TranslationState> {
 public:
  TranslationStore();

  std::string GetTranslation(std::string_view text, std::string_view toLang);  // "" while there is none
  void RequestTranslation(const std::string& text, const std::string& toLang);
  bool IsTranslating(std::string_view text) const { return GetState()->Translating.contains(text); }
  // Whether the backend has already been unable to translate the text. The player can still ask again.
  bool HasNoTranslation(std::string_view text) const { return GetState()->Untranslated.contains(text); }
  void DropCache();

 private:
  void OnContinentContextChanged(const ContinentContextChanged&);
  const std::string& KeyOf(std::string_view text);
  engine::Json FindOrAddEntry(std::string_view text);  // returns the text's entry in the cache
  void OnTranslated(const std::string& text, const std::string& toLang, const engine::Json& translations);
  void Save();
};
