// Registers the components for localization, so that layouts can use them.
#pragma once

#include "engine/scene/types.h"
#include "ui/texts/localized_text.h"
#include "ui/texts/right_to_left.h"

namespace ui {

inline void RegisterTextTypes(engine::Types& types) {
  types.Add<LocalizedText, engine::Text>("LocalizedText");
  types.Add<LocalizedNode>("LocalizedNode");
  types.Add<LocalizedImage>("LocalizedImage");
}

}  // namespace ui
