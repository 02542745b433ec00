// Stores which font the player has chosen for the digits on the board. Players can only choose a font in
// classic Sudoku on phones, and only if the remote configuration allows it.
#pragma once

#include <functional>

#include "base/terms/game_terms.h"
#include "core/saves/save_file.h"
#include "core/settings/config_controller.h"
#include "serialization/record.h"

namespace ui {

// "style.dat": the font of the digits on the board, and which hints about this setting the player has already
// seen: a badge, a speech bubble and an animated finger.
struct StyleData {
  int StyleIndex = 0;
  bool IsBadgeShown = false;
  bool IsBubbleShown = false;
  bool IsTutorShown = false;

  bool operator==(const StyleData&) const = default;
};

}  // namespace ui

template <>
struct serialization::Record<ui::StyleData> {
  using Data = ui::StyleData;
  static constexpr RecordInfo Info{.name = "StyleData", .classId = 1, .payloadType = 28};
  static constexpr std::tuple Fields{Field{1, &Data::StyleIndex}, Field{2, &Data::IsBadgeShown},
                                     Field{3, &Data::IsBubbleShown}, Field{4, &Data::IsTutorShown}};
};

namespace ui {

class StylesController {
 public:
  // `nextMode` returns the mode of the level that is running or about to start.
  StylesController(const core::IConfigController& config, base::Path file, bool isTablet,
                   std::function<base::GameMode()> nextMode);

  bool Enabled() const { return _isEnabled; }  // decided at startup
  bool IsGameModeSupported() const { return _nextMode() == base::GameMode::Classic; }

  int StyleIndex() const { return _isEnabled ? _file.Get().StyleIndex : 0; }  // 0 to 2
  void SetStyleIndex(int index) { Set(&StyleData::StyleIndex, index); }
  bool IsBadgeShown() const { return _file.Get().IsBadgeShown; }
  void MarkBadgeAsSeen() { Set(&StyleData::IsBadgeShown, true); }
  bool IsBubbleShown() const { return _file.Get().IsBubbleShown; }
  void MarkBubbleAsSeen() { Set(&StyleData::IsBubbleShown, true); }
  bool IsTutorShown() const { return _file.Get().IsTutorShown; }
  void MarkTutorialAsSeen() { Set(&StyleData::IsTutorShown, true); }

 private:
  template <class Value>
  void Set(Value StyleData::*field, Value value) {
    if (_file.Get().*field == value) return;
    _file.Change([&](StyleData& data) { data.*field = value; });
  }

  core::SaveFile<StyleData> _file;
  std::function<base::GameMode()> _nextMode;
  bool _isEnabled;
};

}  // namespace ui
