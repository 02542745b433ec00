// The player's switches as the first versions had them.
#pragma once

#include <string>
#include <utility>
#include <vector>

#include "base/terms/settings.h"

namespace core {

struct OldSettings {
  bool Score = false;
  bool Sound = false;
  bool Timer = false;
  bool CellZoom = false;
  bool HighlightAreas = false;
  bool NumberFirstInput = false;
  bool HighlightIdenticalNumbers = false;
  bool MistakesLimit = false;
  bool AutoCheckMistakes = false;
  bool HighlightDuplicates = false;
  bool DisableUsedNumbers = false;
  bool AutoRemoveNotes = false;
  bool KakuroCombinations = false;

  // Each with "True" or "False", as the preferences of later versions hold them.
  std::vector<std::pair<base::SettingsItemType, std::string>> ConvertToDictionary() const;
};

}  // namespace core
