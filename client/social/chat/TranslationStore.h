#pragma once

#include <map>
#include <set>
#include <string>
#include <string_view>

#include "client/ui/view/Store.h"
#include "client/world/data/WorldActions.h"
#include "engine/core/Json.h"

struct TranslationState {
  static constexpr int kValidForSeconds = 604800;

  std::set<std::string, std::less<>> Translating;             // that have been asked for
  engine::Json Cache = engine::Json::Table();                 // by the texts' keys: {"ts": when, "de": "..."}
  std::map<std::string, std::string, std::less<>> HashCache;  // the keys of the texts that were looked up
};

// Has texts translated by the backend, and keeps what came for a week:
//
//   TranslationStore::Instance().RequestTranslation(item.filtered, "de");
//
// It changes once there is something. In ChatItem are the translations that the chat server has sent.
class TranslationStore : public ReactiveViewLayer::Store<TranslationStore, TranslationState> {
 public:
  TranslationStore();

  std::string GetTranslation(std::string_view text, std::string_view toLang);  // "" while there is none
  void RequestTranslation(const std::string& text, const std::string& toLang);
  bool IsTranslating(std::string_view text) const { return GetState()->Translating.contains(text); }
  void DropCache();

 private:
  void OnContinentContextChanged(const ContinentContextChanged&);
  const std::string& KeyOf(std::string_view text);
  void OnTranslated(const std::string& text, const engine::Json& translations);
  void Save();
};
