#pragma once

#include "engine/assets/Resources.h"

// The settings of a class, from its file content/data/Config/ScriptableObjects/CLASS.json. Loaded once, on first use.
struct Settings {
  template <class T>
  static const T* Find() {  // null if the file does not exist
    return Load<T>().Get();
  }
  template <class T>
  static const T& Of() {  // default values if the file does not exist
    engine::Held<T>& settings = Load<T>();
    if (!settings) settings = engine::MakeAsset<T>();
    return *settings;
  }

 private:
  template <class T>
  static engine::Held<T>& Load() {
    static engine::Held<T> settings;
    if (!settings) settings = engine::resources::Load<T>("Config/ScriptableObjects/" + engine::Class::Of<T>()->Name());
    return settings;
  }
};
