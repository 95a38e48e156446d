/*
 * Registers the StyleGuideConfig asset class and finds its instance through Settings.
 */
#include "client/ui/kit/StyleGuideConfig.h"

#include "client/assets/Settings.h"

REGISTER_CLASS(StyleGuideConfig, engine::Asset);

const StyleGuideConfig* StyleGuideConfig::Instance() { return Settings::Find<StyleGuideConfig>(); }
