#include "core/legacy/old_settings.h"

#include "core/saves/data_provider.h"

namespace core {

std::vector<std::pair<base::SettingsItemType, std::string>> OldSettings::ConvertToDictionary() const {
  using Type = base::SettingsItemType;
  return {
      {Type::Score, ToStoredText(Score)},
      {Type::Sound, ToStoredText(Sound)},
      {Type::Timer, ToStoredText(Timer)},
      {Type::CellZoom, ToStoredText(CellZoom)},
      {Type::HighlightAreas, ToStoredText(HighlightAreas)},
      {Type::NumberFirstInput, ToStoredText(NumberFirstInput)},
      {Type::HighlightIdenticalNumbers, ToStoredText(HighlightIdenticalNumbers)},
      {Type::MistakesLimit, ToStoredText(MistakesLimit)},
      {Type::AutoCheckMistakes, ToStoredText(AutoCheckMistakes)},
      {Type::HighlightDuplicates, ToStoredText(HighlightDuplicates)},
      {Type::DisableUsedNumbers, ToStoredText(DisableUsedNumbers)},
      {Type::AutoRemoveNotes, ToStoredText(AutoRemoveNotes)},
      {Type::KakuroCombinations, ToStoredText(KakuroCombinations)},
  };
}

}  // namespace core
