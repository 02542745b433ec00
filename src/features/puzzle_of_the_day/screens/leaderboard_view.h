// The view of the leaderboard window: a podium for the first three places, and as many rows below it as fit.
#pragma once

#include "engine/draw/image.h"
#include "engine/scene/layout.h"
#include "features/puzzle_of_the_day/leaderboard/leaderboard_data.h"
#include "features/puzzle_of_the_day/screens/connection_view.h"
#include "ui/controls/segmented_controls.h"
#include "ui/texts/localized_text.h"
#include "ui/windows/base_window_view.h"

namespace puzzle_of_the_day {

class LeaderboardPlayerTopEntryView final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: background, name, score, border, filler
  void Show(const LeaderboardPlayerData* entry);   // null shows grey bars instead of the texts

 private:
  base::Ref<engine::Image> _background;
  base::Ref<ui::LocalizedText> _playerName;
  base::Ref<ui::LocalizedText> _score;
  base::Ref<engine::Node> _border;
  base::Ref<engine::Node> _placeholder;
};

class LeaderboardPlayerEntryView final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: place, name, score, highlight, divider
  void Show(const LeaderboardPlayerData& entry, LeaderboardType type, bool isLast);
  float PlaceWidth() const { return _place->PreferredWidth(); }
  void SetPlaceColumnWidth(float width);

 private:
  base::Ref<ui::LocalizedText> _place;
  base::Ref<ui::LocalizedText> _playerName;
  base::Ref<ui::LocalizedText> _score;
  base::Ref<engine::Node> _highlight;
  base::Ref<engine::Node> _divider;
};

class SudokuOfTheDayLeaderboardView final : public ui::BaseWindowView {
 public:
  // Fields, in addition to those of the base class:
  //
  //   back, info, date, tabs, connection, list, rows, filler, empty
  //   top: the three entries of the podium
  //   row: a template
  void Describe(engine::Fields& fields) override;

  void ShowLeaderboard(const LeaderboardData* leaderboard);  // null if the device is offline

  base::Ref<ui::VardButton> BackButton;
  base::Ref<ui::VardButton> InfoButton;
  base::Ref<ui::LocalizedText> DateText;
  base::Ref<ui::SegmentedControls> Tabs;
  base::Ref<ConnectionView> Connection;

 private:
  void ShowRows(const LeaderboardData& leaderboard);
  std::size_t CreateRowsThatFit(std::size_t maxCount);

  std::vector<base::Ref<LeaderboardPlayerTopEntryView>> _podium;
  base::Ref<engine::Node> _listBelowPodium;
  base::Ref<engine::Node> _playersContainer;
  base::Ref<engine::Node> _gapIcon;  // visible if there are places between the podium and the first row
  base::Ref<engine::Node> _emptyMessage;
  engine::Template _rowTemplate;
  std::vector<base::Ref<LeaderboardPlayerEntryView>> _rows;
};

}  // namespace puzzle_of_the_day
