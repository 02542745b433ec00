// Starts a new ordinary level when the player taps a button of a popup.
#pragma once

#include <string_view>

#include "base/terms/game_terms.h"

namespace menu {

// `screenId` is the id of the screen below the popup. For analytics, the level's previous screen consists of
// both ids.
void StartLevelFromPopup(std::string_view popupId, std::string_view screenId,
                         base::LevelDifficulty difficulty);

}  // namespace menu
