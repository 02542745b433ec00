/*
 * Fills the window from one leaderboard, or from null when there is nothing to show because the
 * device is offline. ShowLeaderboard() picks one of three states (offline, too few players, or
 * podium with rows) and passes the first players to the podium and the others to ShowRows(). Rows
 * are created from a template on demand, then kept and reused, so each call to Show() has to set
 * everything that differs between two players. Colours are read from the current theme while an
 * entry is drawn, so a new theme only becomes visible with the next redraw.
 */
#include "features/puzzle_of_the_day/screens/leaderboard_view.h"

#include "core/services/project_context.h"
#include "engine/canvas/groups.h"
#include "engine/scene/fields.h"
#include "features/puzzle_of_the_day/screens/texts.h"
#include "ui/themes/game_theme_manager.h"

namespace puzzle_of_the_day {

using core::ProjectContext;

namespace {

// ShowRows() applies these two as negative offsets from the top edge, which moves the rows down:
// by 9 normally, or by 25 to make room for the gap icon.
constexpr float StandardTopOffset = 9;
constexpr float TopOffsetBelowGapIcon = 25;
constexpr float SpaceAfterPlace = 40;  // space between the widest place number and the names

const ui::ColorsData::SudokuOfTheDay& LeaderboardColours() {
  return ProjectContext::Get<ui::GameThemeManager>().CurrentThemePalette().SudokuOfTheDay;
}

void ShowNameAndTime(const LeaderboardPlayerData& entry, ui::LocalizedText& name, ui::LocalizedText& time) {
  // The player's own entry shows a translated word instead of a name. The key is set for other
  // players too, because a reused row may still have the player's key.
  name.SetKey(entry.IsPlayer ? "sd_leaderboard_me" : "");
  if (!entry.IsPlayer) name.SetText(entry.Name);
  time.SetText(FormatLocalizedTime(ProjectContext::Get<ui::LocalizationController>(), entry.Time));
}

}  // namespace

// --- podium

void LeaderboardPlayerTopEntryView::Describe(engine::Fields& fields) {
  fields("background", _background);
  fields("name", _playerName);
  fields("score", _score);
  fields("border", _border);
  fields("filler", _placeholder);
}

// Without an entry, the placeholder replaces both texts, and the background and border are those
// of any other player.
void LeaderboardPlayerTopEntryView::Show(const LeaderboardPlayerData* entry) {
  const bool isPlayer = entry && entry->IsPlayer;
  _background->SetColour(isPlayer ? LeaderboardColours().LeaderboardTopMyEntryBackground
                                  : LeaderboardColours().LeaderboardTopEntryBackground);
  _border->SetActive(isPlayer);
  _placeholder->SetActive(!entry);
  _playerName->node().SetActive(entry != nullptr);
  _score->node().SetActive(entry != nullptr);
  if (entry) ShowNameAndTime(*entry, *_playerName, *_score);
}

// --- row

void LeaderboardPlayerEntryView::Describe(engine::Fields& fields) {
  fields("place", _place);
  fields("name", _playerName);
  fields("score", _score);
  fields("highlight", _highlight);
  fields("divider", _divider);
}

void LeaderboardPlayerEntryView::Show(const LeaderboardPlayerData& entry, LeaderboardType type, bool isLast) {
  _highlight->SetActive(entry.IsPlayer);
  // The player's row has a highlight instead of a divider, and the last row has nothing below it
  // to be divided from.
  _divider->SetActive(!entry.IsPlayer && !isLast);
  for (const auto& text : {_place, _playerName, _score}) {
    // Set the font before measuring: PlaceWidth() depends on both the font and the text of the
    // place.
    text->SetFontStyle(entry.IsPlayer ? ui::ProjectFontStyle::BodyBlack : ui::ProjectFontStyle::BodyDefault);
    text->SetColour(entry.IsPlayer ? LeaderboardColours().LeaderboardTextPlayer
                                   : LeaderboardColours().LeaderboardText);
  }
  // The same player can have a different place in the world and in the country, so the type of the
  // leaderboard selects which one is shown.
  _place->SetText(FormatPlace(ProjectContext::Get<ui::LocalizationController>(), entry.GetPlace(type).Place));
  ShowNameAndTime(entry, *_playerName, *_score);
}

// Moves the left edge of the name and the divider, and keeps their vertical offset. All rows must
// get the same width, or the names won't line up.
void LeaderboardPlayerEntryView::SetPlaceColumnWidth(float width) {
  for (engine::Node* column : {&_playerName->node(), _divider.Get()})
    column->SetLowerLeftOffset({width, column->LowerLeftOffset().y});
}

// --- window

void SudokuOfTheDayLeaderboardView::Describe(engine::Fields& fields) {
  BaseWindowView::Describe(fields);
  fields("back", BackButton);
  fields("info", InfoButton);
  fields("date", DateText);
  fields("tabs", Tabs);
  fields("connection", Connection);
  fields("top", _podium);
  fields("list", _listBelowPodium);
  fields("rows", _playersContainer);
  fields("row", _rowTemplate);
  fields("filler", _gapIcon);
  fields("empty", _emptyMessage);
}

void SudokuOfTheDayLeaderboardView::ShowLeaderboard(const LeaderboardData* leaderboard) {
  const bool isOffline = !leaderboard;
  // A leaderboard with fewer players than the podium has entries counts as empty. With three
  // entries and two players, the window shows the empty message and three placeholders. This check
  // also keeps the index below within `Players`.
  const bool hasEntries = leaderboard && leaderboard->Players.size() >= _podium.size();
  const bool hasGapBelowPodium = hasEntries && !leaderboard->IsTopFour();
  Connection->SetActive(isOffline);
  _emptyMessage->SetActive(!isOffline && !hasEntries);
  _listBelowPodium->SetActive(hasEntries);
  _gapIcon->SetActive(hasGapBelowPodium);
  for (std::size_t i = 0; i < _podium.size(); ++i)
    _podium[i]->Show(hasEntries ? &leaderboard->Players[i] : nullptr);
  // ShowRows() relies on the check above, because it subtracts `TopSpots` from an unsigned size,
  // which would wrap around to a huge number if there were fewer players.
  if (hasEntries) ShowRows(*leaderboard);
}

void SudokuOfTheDayLeaderboardView::ShowRows(const LeaderboardData& leaderboard) {
  const bool hasGapBelowPodium = !leaderboard.IsTopFour();
  // Set the offset before counting the rows, because CreateRowsThatFit() measures this container.
  _playersContainer->SetUpperRightOffset(
      {0, hasGapBelowPodium ? -TopOffsetBelowGapIcon : -StandardTopOffset});
  const std::size_t rowCount = CreateRowsThatFit(leaderboard.Players.size() - TopSpots);
  float placeWidth = 0;
  for (std::size_t i = 0; i < _rows.size(); ++i) {
    const bool isUsed = i < rowCount;
    // There may be more rows than needed, for example after a rotation to a lower layout. They are
    // hidden and kept for later.
    _rows[i]->node().SetActive(isUsed);
    if (!isUsed) continue;
    const bool isLast = i + 1 == rowCount;
    // The podium shows the players before index `TopSpots`, so the first row continues with the
    // player at that index.
    _rows[i]->Show(leaderboard.Players[TopSpots + i], leaderboard.Type, isLast);
    placeWidth = std::max(placeWidth, _rows[i]->PlaceWidth());
  }
  // The widest place is only known after the loop. If the places are 20, 31 and 28 wide, the names
  // in all rows start at 31 + 40 = 71.
  for (const auto& row : _rows) row->SetPlaceColumnWidth(placeWidth + SpaceAfterPlace);
}

// Always creates the first row, because its height determines how many rows fit.
std::size_t SudokuOfTheDayLeaderboardView::CreateRowsThatFit(std::size_t maxCount) {
  const auto addRow = [this] {
    _rows.emplace_back(&_rowTemplate.Make<LeaderboardPlayerEntryView>(*_playersContainer));
    _rows.back()->node().SetName("row_" + std::to_string(_rows.size()));
  };
  if (_rows.empty()) addRow();
  // Must be greater than zero, because the height of the container is divided by it.
  const float rowHeight = _rows.front()->node().Get<engine::LayoutElement>()->Minimum().y;
  // Rounds down, so no row is cut off: a height of 500 and rows of 64 give 7.8, so 7 rows. A
  // negative height counts as 0, because converting a negative number to an unsigned type would be
  // undefined.
  const auto fittingCount = static_cast<std::size_t>(std::max(_playersContainer->Size().y, 0.f) / rowHeight);
  const std::size_t count = std::min(fittingCount, maxCount);
  while (_rows.size() < count) addRow();
  // Can be smaller than the number of existing rows, even 0 when only the measured row exists. The
  // caller hides the surplus.
  return count;
}

}  // namespace puzzle_of_the_day
