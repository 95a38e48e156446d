#pragma once

#include "engine/assets/Resources.h"

// The settings of a class that has one file of them: content/data/Config/ScriptableObjects/CLASS.json. They are read when
// first asked for, and stay.
struct Settings {
  template <class T>
  static const T* Find() {  // null without that file
    return Load<T>().Get();
  }
  template <class T>
  static const T& Of() {  // the usual ones without it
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
