#include "core/settings/settings_config.h"

#include <algorithm>

namespace core {

const SettingsConfigItem* SettingsConfig::GetSettingsConfigItem(base::SettingsItemType type) const {
  const auto item = std::ranges::find(items, type, &decltype(items)::value_type::first);
  return item == items.end() ? nullptr : &item->second;
}

// Whatever helps a beginner is on.
const SettingsConfig& DefaultSettingsConfig() {
  using enum base::SettingsItemType;
  using enum SettingsViewItemState;
  using base::GameType;
  static const std::vector Puzzle{GameType::MathPuzzle};
  static const std::vector PuzzleAndEvents{GameType::MathPuzzle, GameType::LiveOps, GameType::EventsLimited};

  // Columns: title, description, start value, hidden, hidden on tablets, without description, place, locked
  // in.
  static const SettingsConfig Config{{
      {Sound, {"settings_sounds", "", true, false, false, true, GroupStart}},
      {Timer, {"settings_timer", "", true, false, false, true, GroupMiddle, Puzzle}},
      {Score, {"settings_score", "", true, false, false, true, GroupEnd, Puzzle}},
      {MistakesLimit, {"settings_mistakes_limit", "", true, false, false, true, GroupStart, PuzzleAndEvents}},
      {AutoCheckMistakes,
       {"settings_check_mistakes", "settings_mistakes_description", true, false, false, false, GroupEnd,
        PuzzleAndEvents}},
      {HighlightDuplicates,
       {"settings_highlight_duplicates", "", true, false, false, true, GroupStart, Puzzle}},
      {HighlightAreas, {"settings_highlight_areas", "", true, false, false, true, GroupMiddle, Puzzle}},
      {HighlightIdenticalNumbers,
       {"settings_highlight_identical", "settings_highlight_description", true, false, false, false, GroupEnd,
        Puzzle}},
      {AutoRemoveNotes, {"settings_remove_notes", "", true, false, false, true, GroupStart, Puzzle}},
      {Autocomplete, {"settings_autocomplete", "", true, false, false, true, GroupMiddle, Puzzle}},
      {DisableUsedNumbers, {"settings_dim_used_numbers", "", true, false, false, true, GroupMiddle, Puzzle}},
      {NumberFirstInput,
       {"settings_number_first", "settings_number_first_description", false, false, false, false, GroupEnd,
        Puzzle}},
      {SmartHint,
       {"settings_smart_hints", "settings_smart_hints_description", true, false, false, false, Single,
        Puzzle}},
      {StartMessage, {"settings_start_message", "", true, false, false, true, GroupStart, Puzzle}},
      {ScreenAutoLock,
       {"settings_auto_lock", "settings_auto_lock_description", true, false, false, false, GroupEnd}},
      {Vibration, {"settings_vibration", "", true, true}},
      {CellZoom, {"settings_cell_zoom", "", false, true}},
      {KakuroCombinations, {"settings_kakuro_combinations", "", false, true}},
  }};
  return Config;
}

}  // namespace core
